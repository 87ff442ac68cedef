/*
 * Chooses what a merchandiser sees for the selected client: a hint without one, else the client's
 * figures above the history, the order card or the returns form. ClientDesk calls the desk hook
 * once and passes its result down, so the views work on the same order and switching between them
 * loses nothing that the hook holds.
 */
import type { Cliente } from '@/core/records/cliente';
import { DeskHistory } from '@/merchandiser/desk/DeskHistory';
import { DeskOrderCard } from '@/merchandiser/desk/DeskOrderCard';
import type { MerchandiserDeskInputs } from '@/merchandiser/desk/deskInputs';
import styles from '@/merchandiser/desk/MerchandiserOrderDesk.module.css';
import {
  type DeskViewProps,
  useMerchandiserOrderDesk,
} from '@/merchandiser/desk/useMerchandiserOrderDesk';
import { CambiosDevoluciones } from '@/orders/returns/CambiosDevoluciones';
import { ClienteKpiCard } from '@/seller/dashboard/ClienteKpiCard';

export type MerchandiserOrderDeskProps = MerchandiserDeskInputs;

/** Keep one instance mounted across the desk's views: it holds the lines of the order under way. */
export function MerchandiserOrderDesk(inputs: MerchandiserOrderDeskProps) {
  const client = inputs.selectedCliente;
  // A client with an empty code counts as none. ClientDesk is then unmounted, and the state of its
  // hook goes with it.
  if (client?.codigo) return <ClientDesk inputs={inputs} client={client} />;
  return (
    <p className="card card-content">
      Seleccione una visita pendiente de su ruta para ver el historial y realizar un pedido
      sugerido.
    </p>
  );
}

/**
 * The key on DeskView rebuilds the view for another client and so clears its local state, such as
 * an open offer image. The hook sits above that key and lives on.
 */
function ClientDesk({ inputs, client }: { inputs: MerchandiserDeskInputs; client: Cliente }) {
  const desk = useMerchandiserOrderDesk(inputs, client);
  return (
    <div className={styles.desk}>
      {inputs.viewMode !== 'HISTORIAL' && (
        <ClienteKpiCard
          cliente={client}
          allPedidos={inputs.allPedidos}
          motivosVisita={inputs.motivosVisita}
        />
      )}
      <DeskView key={client.codigo} desk={desk} inputs={inputs} client={client} />
    </div>
  );
}

function DeskView(props: DeskViewProps) {
  const { desk, inputs } = props;
  const { viewMode } = inputs;
  if (viewMode === 'SUGERIDO' || viewMode === 'HISTORIAL') return <DeskHistory {...props} />;
  // Without the right to manage returns, the returns view falls back to the order card, as does
  // each view mode not named here.
  if (viewMode !== 'CAMBIOS_DEVOLUCIONES' || !inputs.canManageReturns) {
    return <DeskOrderCard {...props} />;
  }
  return (
    <CambiosDevoluciones
      catalogo={inputs.catalogo}
      currentListaPrecios={desk.currentListaPrecios}
      currentListaPreciosId={desk.currentListaPreciosId}
      setOrdenActual={desk.setOrdenActual}
      totalFactura={desk.totalFinal}
      isOrdenLocked={desk.isOrdenLocked}
      sinRestriccionesCambioDevolucion={inputs.unlimitedReturnsAndExchanges}
      porcentajeMaximoCambioDevolucion={inputs.maxReturnExchangePercent}
      unidadesMaximasCambioDevolucion={inputs.maxReturnExchangeUnits}
    />
  );
}
