/*
 * Puts the page of one product together, from the search and scope tools at the top down to the
 * analysis. The orders first pass through withSkuIndex, useSalesScope then applies the scope
 * choice to them, and ProductAnalysis receives that scope with the selected product. The products,
 * the orders and the route may each still be on their way, and the JSX decides what stands in for
 * them. Selection, scope choice and view state live up here, so they survive when the analysis
 * gives way to a loading or failure notice.
 */
import { Package } from 'lucide-react';
import type { ReactNode } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import { SalesHistoryLoading } from '@/intelligence/shared/SalesHistoryLoading';
import { ProductAnalysis } from './ProductAnalysis';
import { ProductCard } from './ProductSummary';
import { ProductToolbar } from './ProductToolbar';
import { ScopeBanner } from './scope/ScopeTools';
import { withSkuIndex } from './scope/salesOrders';
import { useSalesScope, useScopeChoice } from './scope/useSalesScope';
import { useProductSelection } from './useProductSelection';
import { useProductViewState } from './useProductViewState';

export interface ProductIntelligenceProps {
  catalogo: Producto[];
  allFacturasCompra: FacturaCompra[];
  allPedidos: Pedido[];
  clientes: Cliente[];
  /** For screens that embed it. */
  hideHeader?: boolean;
  /**
   * The button for it belongs to the compact toolbar, so the full header on a wide screen has
   * none.
   */
  onNavigateToClientKardex?(): void;
  onViewClienteFacturas?(clientId: string): void;
  /** Drawn while there is no product to select. */
  withoutProduct?(select: (sku: string) => void): ReactNode;
}

/**
 * One constant array, so that useSalesScope gets the same reference on each render while the
 * orders are missing, not a new empty list.
 */
const NO_ORDERS: readonly Pedido[] = [];

/** One product's kardex, forecast, buyers and companions. It opens on the SKU under `PRODUCT_INTELLIGENCE_KEY`. */
export function ProductIntelligence(props: ProductIntelligenceProps) {
  const { catalogo, clientes, allPedidos } = props;
  const awaitsOrders = useIsAwaited('orders');
  const awaitsProducts = useIsAwaited('products');
  // null means that the orders aren't ready, while an empty list is a proper result. A business
  // without orders thus gets its analysis instead of a loading notice that never ends.
  const orders = useSlicedResult(async (signal) =>
    awaitsOrders ? null : withSkuIndex(allPedidos, signal),
  );
  const isReady = orders !== null;

  const { selectedSku, selectSku, product } = useProductSelection(catalogo);
  const choice = useScopeChoice();
  const { route } = choice;
  // Hooks have to run on every render, so the scope is also worked out while the orders are
  // missing. Its banner can then stand already, but showsCounts keeps it from giving numbers drawn
  // from the empty list.
  const scope = useSalesScope(choice, clientes, orders ?? NO_ORDERS);
  const view = useProductViewState(choice);
  // product may be undefined at this point, and its stock may be absent; the card and the analysis
  // both need a plain number, and the same one.
  const stock = toFiniteNumber(product?.stock_disponible);

  // A route failure takes the place of the analysis only when there is no route data; data from
  // before stays on the page. The analysis needs the orders, and a route that either has data or
  // isn't loading. With data null and isLoading false it is drawn, with data null and isLoading
  // true the loading notice is, and with older data a reload doesn't hide it.
  return (
    <div className="layout-page">
      <ProductToolbar
        catalogo={catalogo}
        onPick={selectSku}
        choice={choice}
        isEmbedded={props.hideHeader ?? false}
        onClientKardex={props.onNavigateToClientKardex}
      />
      {scope.banner ? (
        <ScopeBanner
          banner={scope.banner}
          showsCounts={isReady}
          onClear={() => choice.select('')}
        />
      ) : null}
      {selectedSku === null && !awaitsProducts ? props.withoutProduct?.(selectSku) : null}
      {product ? (
        <>
          <ProductCard product={product} stock={stock} scopeLabel={scope.label} />
          {route.failure && !route.data ? (
            <LoadFailure message={route.failure} onRetry={route.retry} />
          ) : isReady && (route.data || !route.isLoading) ? (
            <ProductAnalysis
              sku={product.sku}
              stock={stock}
              scope={scope}
              invoices={props.allFacturasCompra}
              clientes={clientes}
              catalogo={catalogo}
              view={view}
              onSelect={selectSku}
              onViewClienteFacturas={props.onViewClienteFacturas}
            />
          ) : (
            <SalesHistoryLoading />
          )}
        </>
      ) : awaitsProducts ? (
        <LoadingRows />
      ) : (
        <div className="card">
          <EmptyState
            list="products"
            icon={<Package aria-hidden="true" />}
            message="Sin productos"
            hint="Agrega productos al catalogo"
          />
        </div>
      )}
    </div>
  );
}
