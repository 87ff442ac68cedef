import type { ReactNode } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { ActiveFilters } from '@/orders/loading/ActiveFilters';
import { LoadingFilters } from '@/orders/loading/LoadingFilters';
import { LoadingBlocks, LoadingTable } from '@/orders/loading/LoadingTable';
import type { LoadingSummary } from '@/orders/loading/loadingList';
import { useDailyLoading } from '@/orders/loading/useDailyLoading';
import styles from './CargueDiario.module.css';

export interface CargueDiarioProps {
  allPedidos: Pedido[];
  catalogo: Producto[];
}

const NO_ORDERS: Pedido[] = [];

/** Adds up the orders of some days a product, for loading the vehicles. */
export function CargueDiario(props: CargueDiarioProps): ReactNode {
  // Without the products no line has its category, nor would an exported list.
  const allPedidos = useIsAwaited('products') ? NO_ORDERS : props.allPedidos;
  const loading = useDailyLoading({ ...props, allPedidos });
  const isByCategory = loading.filters.order === 'categoria';
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="CARGUE_DIARIO" />}
        color="#4d7c0f"
        title="Cargue"
        subtitle="Preparación y control de picking diario"
      />

      <SummaryCards summary={loading.summary} />
      <ActiveFilters loading={loading} />
      <LoadingFilters loading={loading} />

      {!loading.rows.length && (
        <EmptyState
          list={['orders', 'products']}
          message="Sin productos"
          hint="No hay pedidos para esta fecha/filtro."
        />
      )}
      {loading.rows.length > 0 && isByCategory && <LoadingBlocks loading={loading} />}
      {loading.rows.length > 0 && !isByCategory && (
        <div className="table-frame">
          <LoadingTable rows={loading.rows} loading={loading} />
        </div>
      )}
    </div>
  );
}

function SummaryCards({ summary }: { summary: LoadingSummary }) {
  const isAwaited = useIsAwaited('orders', 'products');
  const cards: [title: string, subtitle: string, value: string | number, tag: string][] = [
    ['Pedidos', 'Facturas del rango', summary.orders, 'Consolidado'],
    ['Referencias', 'SKUs consolidados', summary.rows, 'Catálogo'],
    ['Unidades', 'Cantidad total a cargar', summary.units, 'Volumen'],
    ['Listos', 'Items marcados', summary.marked, 'Estado'],
    ['Progreso', 'Avance del cargue diario', `${summary.progress}%`, 'Ratio'],
  ];
  return (
    <dl className={styles.cards}>
      {cards.map(([title, subtitle, value, tag]) => (
        <div key={title} className={`card ${styles.card}`}>
          <dt>
            {title}
            <small>{subtitle}</small>
          </dt>
          <dd>{isAwaited ? '…' : value}</dd>
          <dd className="badge">{tag}</dd>
        </div>
      ))}
    </dl>
  );
}
