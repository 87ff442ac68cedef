/*
 * Puts together the client intelligence screen. A selected client code, kept by a hook and changed
 * through the search box, is looked up in the client list, and the result decides between a
 * loading card, the client's view and a hint to search. The client's view runs one analysis over
 * the orders and hands its parts to the cards, rhythm, product and history sections, with
 * suggestions supplied by a hook of their own. The toolbar adapts to narrow windows and to being
 * embedded in another screen.
 */
import { BrainCircuit, Download, Package } from 'lucide-react';
import type { ReactNode } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useAction } from '@/controls/useAction';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { ClientSearch } from './ClientSearch';
import { ClientCard, FigureCards } from './ClientSummaryCards';
import { analyseClient } from './clientAnalysis';
import { downloadClientStatus } from './clientStatusWorkbook';
import styles from './InteligenciaClientes.module.css';
import { FavouriteProducts, SuggestedProducts } from './ProductSections';
import { PurchaseHistory } from './PurchaseHistory';
import { RhythmSection } from './RhythmSection';
import { useSelectedClient } from './useSelectedClient';
import { useSuggestedProducts } from './useSuggestedProducts';

export interface InteligenciaClientesProps {
  clientes: Cliente[];
  allPedidos: Pedido[];
  catalogo: Producto[];
  /** Client shown first; without it the one left under `CLIENT_INTELLIGENCE_KEY`. */
  initialClientId?: string;
  /**
   * Leaving out a callback removes the button that would call it.
   */
  onViewClienteFacturas?(clientCode: string): void;
  onEditCliente?(clientCode: string): void;
  /** Embedded in another screen, without a header of its own. */
  hideHeader?: boolean;
  /**
   * Matters only together with `hideHeader`: it keeps the toolbar on wide windows and allows the
   * product kardex button.
   */
  showDesktopKpiToolbar?: boolean;
  onNavigateToProductKardex?(): void;
}

/** The style sheet counts 768 px as narrow. */
const NARROW_BELOW = 769;

/** One client's buying rhythm, alerts, favourites, suggestions and purchase history. */
export function InteligenciaClientes(props: InteligenciaClientesProps) {
  const { clientes, allPedidos: orders } = props;
  const [selected, select] = useSelectedClient(clientes, props.initialClientId);
  // The check on `selected` keeps an empty selection from matching a record whose own code is
  // empty. A code that isn't in the list gives undefined, which leads to the search hint once
  // loading is over.
  const client = clientes.find(({ codigo }) => selected && codigo === selected);
  // While this holds, neither the client view nor the search hint is mounted, so no analysis runs
  // on orders that haven't arrived and nobody is told to search too early.
  const isLoading = useIsAwaited('orders', 'clients');
  return (
    <div className="layout-page">
      <Toolbar
        embedded={props.hideHeader ?? false}
        withKpiTools={props.showDesktopKpiToolbar ?? false}
        search={<ClientSearch clientes={clientes} onPick={select} onClear={() => select('')} />}
        exportButton={<ExportButton clientes={clientes} orders={orders} />}
        onProductKardex={props.onNavigateToProductKardex}
      />
      {isLoading ? (
        <div className="card">
          <LoadingRows label="Cargando el historial de compras..." />
        </div>
      ) : null}
      {!isLoading && client ? (
        <ClientView
          client={client}
          orders={orders}
          catalogue={props.catalogo}
          onViewInvoices={props.onViewClienteFacturas}
          onEdit={props.onEditCliente}
        />
      ) : null}
      {!isLoading && !client ? (
        <div className="card">
          <EmptyState
            list="clients"
            message="Busca un cliente"
            hint="Usa el buscador para ver la inteligencia 360"
          />
        </div>
      ) : null}
    </div>
  );
}

interface ToolbarProps {
  embedded: boolean;
  withKpiTools: boolean;
  search: ReactNode;
  exportButton: ReactNode;
  onProductKardex?(): void;
}

/**
 * With a header of its own, the tools sit inside it on wide windows and below it on narrow ones.
 * Embedded, they are returned bare, or as null when there are none.
 */
function Toolbar({ embedded, withKpiTools, search, exportButton, onProductKardex }: ToolbarProps) {
  const isNarrow = useIsMobile(NARROW_BELOW);
  // Stays null unless the toolbar is embedded, KPI tools are on and a callback exists; that null
  // lets `??` below fall through to the export button. Narrow windows drop the visible text, so
  // `aria-label` has to carry the button's name.
  const productKardex =
    embedded && withKpiTools && onProductKardex ? (
      <button
        className="btn small"
        type="button"
        aria-label="Kardex Producto"
        title="Kardex Producto"
        onClick={() => onProductKardex()}
      >
        <Package aria-hidden="true" />
        {isNarrow ? null : 'Kardex Producto'}
      </button>
    ) : null;
  // An embedded toolbar on a wide window without KPI tools renders nothing, the search included.
  // With KPI tools but no kardex callback it shows the search alone, because the export needs a
  // narrow window or a header.
  const hasTools = isNarrow || !embedded || withKpiTools;
  const tools = hasTools ? (
    <div className={`layout-toolbar ${styles.tools}`}>
      {search}
      {productKardex ?? (isNarrow || !embedded ? exportButton : null)}
    </div>
  ) : null;
  if (embedded) return tools;
  return (
    <>
      <ScreenHeader
        icon={<BrainCircuit size={20} aria-hidden="true" />}
        title="Inteligencia de Clientes"
        subtitle="Kardex 360 · Predicción · Productos sugeridos"
      >
        {isNarrow ? null : tools}
      </ScreenHeader>
      {isNarrow ? tools : null}
    </>
  );
}

/**
 * Exports the whole client list with all orders, whichever client is selected. The button is
 * disabled while the hook reports that the action is busy, which keeps a second click from
 * starting another export.
 */
function ExportButton({ clientes, orders }: { clientes: Cliente[]; orders: Pedido[] }) {
  const { isBusy, run } = useAction();
  return (
    <button
      className="btn small"
      type="button"
      disabled={isBusy}
      onClick={() => void run(() => downloadClientStatus(clientes, orders))}
    >
      <Download aria-hidden="true" />
      Exportar
    </button>
  );
}

interface ClientViewProps {
  client: Cliente;
  orders: Pedido[];
  catalogue: Producto[];
  onViewInvoices?(clientCode: string): void;
  onEdit?(clientCode: string): void;
}

/**
 * Mounted only once a client is found, so the analysis and the suggestions hook can count on a
 * code. The suggestions get the orders of all clients, because they compare this client's
 * favourites with what others buy.
 */
function ClientView({ client, orders, catalogue, onViewInvoices, onEdit }: ClientViewProps) {
  const analysis = analyseClient(client.codigo, orders, catalogue, useWorkingMoment());
  // A client without orders has a null rhythm and no favourites, so those sections drop out, while
  // the figures show zeros and the history its empty state.
  const { summary, rhythm, favourites } = analysis;
  const suggestions = useSuggestedProducts(orders, client.codigo, favourites);
  return (
    <>
      <ClientCard
        client={client}
        summary={summary}
        onViewInvoices={onViewInvoices}
        onEdit={onEdit}
      />
      <FigureCards summary={summary} rhythm={rhythm} />
      {rhythm ? <RhythmSection rhythm={rhythm} lastPurchase={summary.ultimaCompra} /> : null}
      {suggestions.length ? <SuggestedProducts products={suggestions} /> : null}
      {favourites.length ? <FavouriteProducts products={favourites} /> : null}
      <PurchaseHistory orders={analysis.orders} />
    </>
  );
}
