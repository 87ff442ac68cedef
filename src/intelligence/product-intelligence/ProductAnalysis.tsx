/*
 * Works out what one product's history tells and lays it out below the product's card. The orders
 * of the scope and the purchase invoices become movements, which feed the forecast, the figures,
 * the timeline and the kardex; related products and buyers come straight from the orders. The
 * chosen tab, the foldings and the buyer limit arrive in the view state from the parent, so they
 * don't depend on the sections that come and go here.
 */
import { ChartBarDecreasing, History, Table2 } from 'lucide-react';
import { type Tab, TabMenu } from '@/controls/TabMenu';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import type { Cliente } from '@/core/records/cliente';
import type { Producto } from '@/core/records/producto';
import { ForecastPanel } from './forecast/ForecastPanel';
import { computeProductForecast } from './forecast/productForecast';
import { KardexTable } from './kardex/KardexTable';
import { ProductTimeline } from './kardex/ProductTimeline';
import { buildProductMovements, type ProductPurchaseInvoice } from './kardex/productMovements';
import { ProductFigures } from './ProductSummary';
import { BuyersSection } from './sales/BuyersSection';
import { ParetoTab } from './sales/ParetoTab';
import { buildProductBuyers } from './sales/productBuyers';
import { RelatedProductsSection } from './sales/RelatedProductsSection';
import { buildRelatedProducts } from './sales/relatedProducts';
import type { SalesScope } from './scope/salesScope';
import type { ProductTab, ProductViewState } from './useProductViewState';

export interface ProductAnalysisProps {
  sku: string;
  stock: number;
  scope: SalesScope;
  invoices: readonly ProductPurchaseInvoice[];
  clientes: readonly Cliente[];
  catalogo: readonly Producto[];
  view: ProductViewState;
  onSelect(sku: string): void;
  /**
   * Passed on to the buyers section; the analysis itself doesn't use it.
   */
  onViewClienteFacturas?(clientId: string): void;
}

/**
 * The ids have to match the comparisons with tab in the JSX, which draw one panel at a time.
 */
const TABS: readonly Tab<ProductTab>[] = [
  { id: 'timeline', label: 'Linea de Tiempo', icon: <History aria-hidden="true" /> },
  { id: 'kardex', label: 'Kardex Detallado', icon: <Table2 aria-hidden="true" /> },
  { id: 'pareto', label: 'Pareto', icon: <ChartBarDecreasing aria-hidden="true" /> },
];

function useProductSales({ sku, stock, scope, invoices, clientes }: ProductAnalysisProps) {
  // The forecast reads the time from this argument, in milliseconds, so it follows the app's
  // working moment.
  const now = useWorkingMoment().getTime();
  const { validOrders, route } = scope;
  // Has to come before the forecast, which takes the movements as input. Only the orders come from
  // the scope; the invoices go in as the caller passed them.
  const movements = buildProductMovements(sku, invoices, validOrders);
  // Computed for every tab, since the figures, the forecast and the buyers stand above the tabs
  // and need the results whichever one is open.
  return {
    movements,
    forecast: computeProductForecast({ sku, stock }, validOrders, movements, now),
    related: buildRelatedProducts(sku, validOrders),
    buyers: buildProductBuyers(sku, validOrders, clientes, route),
  };
}

/** All that the orders and purchases tell of one product. */
export function ProductAnalysis(props: ProductAnalysisProps) {
  const { sku, stock, scope, catalogo, view, onSelect, onViewClienteFacturas } = props;
  const { movements, forecast, related, buyers } = useProductSales(props);
  // The timeline and the kardex share movementFolding, so a list unfolded in one is unfolded in
  // the other too. The Pareto tab has a folding of its own.
  const { tab, setTab, movementFolding } = view;
  // The keys make React build a section anew, dropping the state inside it: the buyers, the
  // timeline and the kardex for another SKU, the Pareto tab for another scope. What should outlast
  // that belongs in view. Related products and buyers take no space when their lists are empty.
  return (
    <>
      <ProductFigures
        movements={movements}
        forecast={forecast}
        buyerCount={buyers.length}
        hasScope={scope.banner !== null}
      />
      <ForecastPanel forecast={forecast} />
      {related.length ? <RelatedProductsSection products={related} onSelect={onSelect} /> : null}
      {buyers.length ? (
        <BuyersSection
          key={`buyers of ${sku}`}
          buyers={buyers}
          limit={view.buyerLimit}
          onLimitChange={view.setBuyerLimit}
          onViewClienteFacturas={onViewClienteFacturas}
        />
      ) : null}
      <TabMenu tabs={TABS} active={tab} onSelect={setTab} label="Historial del producto" />
      {tab === 'timeline' ? (
        <ProductTimeline key={sku} movements={movements} {...movementFolding} />
      ) : null}
      {tab === 'kardex' ? (
        <KardexTable key={sku} movements={movements} stock={stock} {...movementFolding} />
      ) : null}
      {tab === 'pareto' ? (
        <ParetoTab
          key={scope.id}
          scope={scope}
          catalogo={catalogo}
          onSelect={(chosen) => {
            // Both updates happen in one event, so React draws the new product and its kardex
            // together.
            onSelect(chosen);
            // Choosing a product in the ranking therefore leaves the Pareto tab and takes it off
            // the page.
            setTab('kardex');
          }}
          {...view.paretoFolding}
        />
      ) : null}
    </>
  );
}
