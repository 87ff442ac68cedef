import { ChartColumnDecreasing } from 'lucide-react';
import { memo, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { formatCOP } from '@/core/formatting/money';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { ParetoDaySale } from '@/seller/index/vendorDataIndex';
import { ParetoFigures } from '@/seller/route-panels/ParetoFigures';
import { ParetoRanking } from '@/seller/route-panels/ParetoRanking';
import styles from '@/seller/route-panels/RouteParetoAnalysis.module.css';
import {
  computeRoutePareto,
  type ResumenParetoRuta,
  type RouteRowLike,
} from '@/seller/route-panels/routePareto';
import { useRouteOrders } from '@/seller/route-panels/useRouteOrders';

export interface RouteParetoAnalysisProps {
  displayedRoute: readonly RouteRowLike[];
  historialPedidos: readonly Pedido[];
  catalogo: readonly Producto[];
  clientes?: readonly Cliente[];
  /** `YYYY-MM-DD`; both optional. */
  startDate?: string;
  endDate?: string;
  /** Sales of the commercial index; orders and products are not read then. */
  preparedSales?: readonly ParetoDaySale[];
  /** The route or its sales are on their way. */
  isLoading?: boolean;
  /** Also reads the route clients' orders from the database. */
  loadRemoteRouteHistory?: boolean;
  /** The small card. */
  compact?: boolean;
  /** The small card's way to the full view. */
  onOpenFull?(): void;
  /** Draws long lists in slices. */
  progressiveRender?: boolean;
}

const NO_CLIENTS: readonly Cliente[] = [];
const BEST_ON_CARD = 5;

/** Which products and clients carry the sales of a route. */
export const RouteParetoAnalysis = memo(function RouteParetoAnalysis({
  displayedRoute: route,
  historialPedidos,
  catalogo,
  clientes = NO_CLIENTS,
  startDate,
  endDate,
  preparedSales,
  isLoading = false,
  loadRemoteRouteHistory = false,
  compact,
  onOpenFull,
  progressiveRender = false,
}: RouteParetoAnalysisProps) {
  const today = useWorkingDate();
  const isAwaited = useIsAwaited('orders', 'clients', 'products');
  const isWaiting = isLoading || (isAwaited && !preparedSales);
  const orders = useRouteOrders(historialPedidos, route, clientes, loadRemoteRouteHistory);
  const summary = computeRoutePareto({
    route,
    clientes,
    orders,
    catalogo,
    preparedSales,
    startDate,
    endDate,
    today,
  });
  return compact ? (
    <CompactCard summary={isWaiting ? null : summary} onOpenFull={onOpenFull} />
  ) : (
    <FullView summary={isWaiting ? null : summary} inSlices={progressiveRender} />
  );
});

interface SummaryProps {
  /** Null while the sales are on their way. */
  summary: ResumenParetoRuta | null;
}

function FullView({ summary, inSlices }: SummaryProps & { inSlices: boolean }) {
  const [showsClients, setShowsClients] = useState(false);
  const subject = showsClients ? 'clients' : 'products';
  return (
    <section className="card" aria-label="Análisis Pareto">
      <header className={styles.header}>
        <ChartColumnDecreasing aria-hidden="true" />
        <div>
          <h2 className="card-title">Análisis Pareto</h2>
          <p>Historico de ruta por cliente y producto</p>
        </div>
        <button
          className="btn small secondary"
          type="button"
          onClick={() => setShowsClients(!showsClients)}
        >
          {showsClients ? 'Productos' : 'Cliente'}
        </button>
      </header>
      {summary ? (
        <>
          <ParetoFigures summary={summary} />
          <ParetoRanking key={subject} subject={subject} summary={summary} inSlices={inSlices} />
        </>
      ) : (
        <LoadingRows />
      )}
    </section>
  );
}

function CompactCard(props: SummaryProps & { onOpenFull?(): void }) {
  const { summary, onOpenFull } = props;
  const best = summary?.paretoProducts.slice(0, BEST_ON_CARD) ?? [];
  return (
    <section className="card" aria-label="Pareto de la ruta">
      <header className={styles.header}>
        <div>
          <h2 className="card-title">Pareto de la ruta</h2>
          <p>Productos que concentran las ventas</p>
        </div>
        <b className="num">{summary ? formatCOP(summary.totalVentasRuta) : '…'}</b>
      </header>
      {!summary && <LoadingRows />}
      {summary && best.length === 0 && (
        <p className={styles.none}>Aún no hay ventas para calcular Pareto.</p>
      )}
      <ol className={styles.rows}>
        {best.map(({ sku, nombre, totalVentaHistorica }, place) => (
          <li className={styles.briefRow} key={sku}>
            <span className={styles.rank}>{place + 1}</span>
            <span className="cut">{nombre}</span>
            <b className="num">{formatCOP(totalVentaHistorica)}</b>
          </li>
        ))}
      </ol>
      {onOpenFull && (
        <div className="card-content">
          <button className="btn small whole" type="button" onClick={() => onOpenFull()}>
            Ver análisis completo
          </button>
        </div>
      )}
    </section>
  );
}
