import { ChartNoAxesColumn, ClipboardX, FileText, Pencil, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { usePermissions } from '@/core/permissions/usePermissions';
import { firstFilledText } from '@/core/text/trimmedText';
import { ChannelBadge, InactivityBadge } from '@/routes/manager/detail/routeBadges';
import type { EnrichedRouteClient, GestorRutasProps } from '@/routes/manager/routeManagerRecords';
import type { OpenRoute } from '@/routes/manager/useOpenRoute';
import styles from './routeDetail.module.css';

export interface ClientRowActions
  extends Pick<GestorRutasProps, 'onViewClientKPI' | 'onViewClientInvoices' | 'onEditClient'> {
  isBusy: boolean;
  onOpenNoSales: OpenRoute['openNoSales'];
  onRemove(client: EnrichedRouteClient): void;
}

export interface RouteClientRowProps {
  client: EnrichedRouteClient;
  position: number;
  actions: ClientRowActions;
}

export function RouteClientRow({ client, position, actions }: RouteClientRowProps) {
  const { has, hasAll } = usePermissions();
  const { nombre, nombre_negocio } = client;
  const codigo = firstFilledText(client.codigo, client.id);
  const link = (title: string, icon: ReactNode, open: (code: string) => void) => (
    <button
      type="button"
      className="icon-btn"
      title={title}
      disabled={!codigo}
      onClick={() => open(codigo)}
    >
      {icon}
    </button>
  );

  return (
    <>
      <b className={styles.number}>{position}</b>
      <div className={styles.identity}>
        <b className="cut">{nombre || 'Cliente sin nombre'}</b>
        {nombre_negocio && nombre_negocio !== nombre && (
          <small className="cut">{nombre_negocio}</small>
        )}
        <small className="cut">{client.barrio || 'Sin barrio'}</small>
      </div>
      <ChannelBadge client={client} />
      <InactivityBadge client={client} />
      <div className={styles.actions}>
        {hasAll(['clientes:ver_kpi', 'kpi:ver_cliente']) &&
          link('KPI Cliente', <ChartNoAxesColumn />, actions.onViewClientKPI)}
        {has('clientes:ver_seguimiento') &&
          link('Historial No Ventas', <ClipboardX />, () =>
            actions.onOpenNoSales({ codigo, nombre, nombre_negocio }),
          )}
        {has('clientes:ver_facturas') &&
          link('Facturas', <FileText />, actions.onViewClientInvoices)}
        {has('clientes:editar') && link('Editar Cliente', <Pencil />, actions.onEditClient)}
        {has('visitas:editar') && (
          <button
            type="button"
            className={`icon-btn ${styles.remove}`}
            title="Quitar cliente de la ruta"
            aria-label={`Quitar ${nombre || nombre_negocio || 'cliente'} de la ruta`}
            disabled={actions.isBusy}
            // The next row moves under the second press of a double press.
            onClick={({ detail }) => detail < 2 && actions.onRemove(client)}
          >
            <X aria-hidden="true" />
          </button>
        )}
      </div>
    </>
  );
}
