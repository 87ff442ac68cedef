import {
  CalendarDays,
  Flag,
  List,
  Map as MapIcon,
  MapPin,
  Pencil,
  Plus,
  Trash2,
  TrendingUp,
  User,
  Users,
} from 'lucide-react';
import { lazy, type ReactNode, Suspense, useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { ViewIcon } from '@/controls/ViewIcon';
import { formatCOP } from '@/core/formatting/money';
import { usePermissions } from '@/core/permissions/usePermissions';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { RouteClients } from '@/routes/manager/detail/RouteClients';
import { RouteEditor } from '@/routes/manager/detail/RouteEditor';
import { RouteStatePill } from '@/routes/manager/detail/routeBadges';
import { AddClientsDialog } from '@/routes/manager/operations/AddClientsDialog';
import { DeleteRouteDialog } from '@/routes/manager/operations/DeleteRouteDialog';
import { routeFormOf } from '@/routes/manager/operations/routeDataPatches';
import type { RouteOperations } from '@/routes/manager/operations/useRouteOperations';
import { RouteSteps } from '@/routes/manager/RouteSteps';
import {
  type ClientIndex,
  enrichRouteClient,
  findLastPurchases,
} from '@/routes/manager/routeClientEnrichment';
import type { GestorRutasProps, RouteForm } from '@/routes/manager/routeManagerRecords';
import { capitalizeRouteName, routeDateText } from '@/routes/manager/routeTexts';
import type { OpenRoute } from '@/routes/manager/useOpenRoute';
import type { RutaOptimizada } from '@/routes/services/routeRecords';
import styles from './routeDetail.module.css';

const MapModal = lazy(() => import('@/maps/MapModal'));

export interface RouteDetailViewProps {
  host: GestorRutasProps;
  route: RutaOptimizada;
  color: string;
  clientIndex: ClientIndex;
  operations: RouteOperations;
  onOpenNoSales: OpenRoute['openNoSales'];
}

/** One route. Its host gives it a new key for each, so that nothing typed passes to the next. */
export function RouteDetailView({
  host,
  route,
  color,
  clientIndex,
  operations,
  onOpenNoSales,
}: RouteDetailViewProps) {
  const isMobile = useIsMobile();
  const today = useWorkingDate();
  const permissions = usePermissions();
  const [editing, setEditing] = useState(false);
  const [edits, setEdits] = useState<Partial<RouteForm>>({});
  const [dialog, setDialog] = useState<'map' | 'add' | 'delete' | null>(null);
  const closeDialog = () => setDialog(null);
  const { pedidos } = host;
  const lastPurchases = useSlicedResult((signal) => findLastPurchases(pedidos, signal));
  const clients = route.clientes_ordenados.map((entry) =>
    enrichRouteClient(entry, clientIndex, lastPurchases ?? undefined),
  );
  const mayEdit = permissions.has('visitas:editar');
  const isBusy = operations.busyText !== '';

  return (
    <div className="layout-page" style={{ '--route': color }}>
      <ScreenHeader
        className={styles.header}
        icon={<ViewIcon name="GESTOR_RUTAS" size={20} />}
        color={color}
        title={editing ? 'Editando Ruta' : capitalizeRouteName(route.nombre_ruta)}
        subtitle={
          <span className={styles.subtitle}>
            <span>
              <User size={14} aria-hidden="true" /> {route.vendedor_asignado || 'Sin asignar'}
            </span>
            <span>
              <CalendarDays size={14} aria-hidden="true" /> {routeDateText(route)}
            </span>
            {!isMobile && (
              <span>
                <RouteStatePill route={route} />
              </span>
            )}
          </span>
        }
      >
        <div className={`seg-nav ${styles.tools}`}>
          {mayEdit && (
            <Tool label="Editar" icon={<Pencil />} isActive onPress={() => setEditing(true)} />
          )}
          <Tool
            label="Mapa"
            icon={<MapIcon />}
            isActive={dialog === 'map'}
            onPress={() => setDialog('map')}
          />
        </div>
      </ScreenHeader>

      {editing ? (
        <RouteEditor
          form={{ ...routeFormOf(route, host.vendedores, today), ...edits }}
          sellers={host.vendedores}
          isBusy={isBusy}
          onChange={(fields) => setEdits({ ...edits, ...fields })}
          onCancel={() => setEditing(false)}
          onSave={() => operations.save(route, edits)}
        />
      ) : (
        <>
          <section className={`card ${styles.panel}`} aria-label="Cifras de la ruta">
            <RouteSteps
              steps={[
                {
                  Icon: Users,
                  label: 'Clientes',
                  value: route.metricas.total_clientes,
                  subtitle: 'Clientes en la ruta',
                },
                {
                  Icon: MapPin,
                  label: 'Distancia',
                  value: `${route.metricas.km_totales} km`,
                  subtitle: 'Recorrido estimado',
                },
                {
                  Icon: TrendingUp,
                  label: 'Venta proyectada',
                  value: formatCOP(route.venta_proyectada ?? 0),
                  subtitle: 'Monto esperado',
                },
                {
                  Icon: Flag,
                  label: 'En ruta',
                  value: clients.length,
                  subtitle: 'Paradas cargadas',
                },
              ]}
            />
          </section>
          <RouteClients
            route={route}
            clients={clients}
            actions={{
              ...host,
              isBusy,
              onOpenNoSales,
              onRemove: (client) => operations.removeClient(route, client),
            }}
          >
            <div className={`seg-nav ${styles.tools}`}>
              <Tool label="Lista" icon={<List />} isActive />
              {mayEdit && (
                <Tool
                  label="Agregar"
                  icon={<Plus />}
                  isActive={dialog === 'add'}
                  isOff={isBusy}
                  onPress={() => setDialog('add')}
                />
              )}
              {permissions.has('visitas:eliminar') && (
                <Tool
                  label="Ruta"
                  icon={<Trash2 />}
                  isActive={dialog === 'delete'}
                  isOff={isBusy}
                  onPress={() => setDialog('delete')}
                />
              )}
            </div>
          </RouteClients>
        </>
      )}

      {dialog === 'map' && (
        <Suspense>
          <MapModal
            mode="route"
            clients={clients}
            routeName={route.nombre_ruta}
            onClose={closeDialog}
          />
        </Suspense>
      )}
      {dialog === 'add' && (
        <AddClientsDialog
          route={route}
          clients={host.clientes}
          color={color}
          onAdd={(chosen) => operations.addClients(route, chosen)}
          onClose={closeDialog}
        />
      )}
      {dialog === 'delete' && (
        <DeleteRouteDialog
          name={route.nombre_ruta}
          onCancel={closeDialog}
          onConfirm={() => {
            closeDialog();
            operations.remove(route);
          }}
        />
      )}
    </div>
  );
}

interface ToolProps {
  label: string;
  icon: ReactNode;
  isActive: boolean;
  isOff?: boolean;
  onPress?(): void;
}

function Tool({ label, icon, isActive, isOff, onPress }: ToolProps) {
  return (
    <button
      type="button"
      className={isActive ? 'seg-nav-btn active' : 'seg-nav-btn'}
      aria-label={label}
      disabled={isOff}
      onClick={onPress}
    >
      {icon} <span>{label}</span>
    </button>
  );
}
