/*
 * Ties each admin screen id to the component that draws it and, where there is one, to the loader
 * that fetches its code. ScreenProps gives the props for each id, and the type of adminScreens
 * checks every entry against it. Most components appear at the top only as type imports, which
 * vanish on compilation; a value import of one would pull its code into the dashboard's bundle.
 * The loaders for useIdlePrefetch are derived from the same table, so a screen is registered in
 * one place.
 */
import { type ComponentType, createElement, type ReactElement } from 'react';
import type { BuzonErpProps } from '@/accounting/mailbox/BuzonErp';
import type { AccountingViewProps } from '@/accounting/screen/shell/accountingScreen';
import type { AdminInicioViewProps } from '@/admin/home/AdminInicioView';
import { AdminInicioView } from '@/admin/home/AdminInicioView';
import { ManualKpiEntryForm } from '@/admin/indicators/ManualKpiEntryForm';
import type { ReportesHubProps } from '@/admin/reports/ReportesHub';
import type { ClientVisitsPanelProps } from '@/admin/visits/ClientVisitsPanel';
import { ClientVisitsPanel } from '@/admin/visits/ClientVisitsPanel';
import type { ClientEditorFormProps } from '@/clients/editor/ClientEditorForm';
import type { ClientesImportProps } from '@/clients/import/ClientesImport';
import type { InteligenciaClientesProps } from '@/clients/intelligence/InteligenciaClientes';
import type { ClientInvoiceHistoryProps } from '@/clients/invoices/ClientInvoiceHistory';
import type { ClientesListProps } from '@/clients/list/ClientesList';
import type { ClienteComentariosProps } from '@/clients/log/ClienteComentarios';
import { fetchedScreen as fetched, type ScreenLoader } from '@/controls/fetchedScreen';
import type { KnownScreenId, ScreenId } from '@/controls/navigation/screenIds';
import type { EntregasProps } from '@/dispatch/control-tower/Entregas';
import type { GeneralExpensesViewProps } from '@/finance/expenses/list/GeneralExpensesView';
import type { ExpenseTerminalViewProps } from '@/finance/expenses/terminal/ExpenseTerminalView';
import type { CashFlowViewProps } from '@/finance/profitability/CashFlowView';
import type { FinancialSummaryViewProps } from '@/finance/profitability/FinancialSummaryView';
import type { SaludInventarioProps } from '@/intelligence/inventory-health/inventoryHealthContext';
import type { HistorialProductosProps } from '@/intelligence/product-intelligence/HistorialProductos';
import type { KpiChartsProps } from '@/kpi/dashboard/charts-screen/KpiCharts';
import { KpiDashboard, type KpiDashboardProps } from '@/kpi/dashboard/grid/KpiDashboard';
import type { KpiViewProps } from '@/kpi/dashboard/kpi-view/KpiView';
import type { IncentivesPayrollViewProps } from '@/kpi/dashboard/payroll/IncentivesPayrollView';
import type { SalesKpiViewProps } from '@/kpi/dashboard/sales-view/SalesKpiView';
import type { ActionPlansViewProps } from '@/offers/screen/ActionPlansView';
import type { AdminOrderEditorProps } from '@/orders/admin-editor/AdminOrderEditor';
import type { OrderImportViewProps } from '@/orders/import/OrderImportView';
import type { PedidosListProps } from '@/orders/list/PedidosList';
import type { CargueDiarioProps } from '@/orders/loading/CargueDiario';
import type { ProductCatalogViewProps } from '@/products/catalogue/ProductCatalogView';
import type { InventarioListProps } from '@/products/inventory/InventarioList';
import type { ProfitabilityViewProps } from '@/products/margins/ProfitabilityView';
import type { MercanciaCargaProps } from '@/purchasing/screens/invoice-form/MercanciaCarga';
import type { PurchaseInvoicesReportProps } from '@/purchasing/screens/invoices-report/PurchaseInvoicesReport';
import type { RouteCreatorProps } from '@/routes/creator/data/useRouteCreator';
import type { GestorRutasProps } from '@/routes/manager/routeManagerRecords';
import type { AjustesProps } from '@/settings/hub/ajustesProps';
import type { AyudaSoporteProps } from '@/settings/support/help/AyudaSoporte';
import type { UsersManagementViewProps } from '@/settings/users/UsersManagementView';
import type { CrmViewProps } from '@/supervision/crm/CrmView';

/**
 * Passed on so that users of the registry can name the loader type without importing it from the
 * controls.
 */
export type { ScreenLoader };

/** What each screen's component takes. */
export interface ScreenProps {
  /**
   * Every id of KnownScreenId needs a key in this interface, because the type of adminScreens
   * looks up ScreenProps[Id] for each of them and fails to compile if one is absent.
   */
  DASHBOARD: AdminInicioViewProps;
  KPI_VIEW: KpiViewProps;
  /**
   * KPI_CONFIG, CLIENTE_KPI and PROVEEDOR_KPI are drawn by the same KpiDashboard, so a prop that
   * becomes mandatory for one has to be supplied for all three.
   */
  KPI_CONFIG: KpiDashboardProps;
  KPI_CHARTS: KpiChartsProps;
  CLIENTE_KPI: KpiDashboardProps;
  PROVEEDOR_KPI: KpiDashboardProps;
  /**
   * The form needs no props. `object` accepts an empty props object and also meets the `extends
   * object` bound of `shipped`.
   */
  DATA_ENTRY: object;
  CRM: CrmViewProps;
  OFERTAS: ActionPlansViewProps;
  /**
   * Drawn by SalesKpiView, which lives with the KPI dashboard and not with the orders.
   */
  VENTAS_LIST: SalesKpiViewProps;
  PEDIDOS_LIST: PedidosListProps;
  PEDIDOS_IMPORT: OrderImportViewProps;
  /**
   * Creating and editing share one editor. The registry doesn't tell a component under which id it
   * was opened, so the host has to express the difference through the props.
   */
  ADMIN_PEDIDO_CREATE: AdminOrderEditorProps;
  ADMIN_PEDIDO_EDIT: AdminOrderEditorProps;
  CARGUE_DIARIO: CargueDiarioProps;
  ENTREGAS: EntregasProps;
  CLIENTES_LIST: ClientesListProps;
  /**
   * Four ids lead to the same form, and their permission rules differ: 'clientes:crear',
   * 'clientes:editar', and 'clientes:ver_detalle' for both of the viewing ids.
   */
  CLIENTES_CREATE: ClientEditorFormProps;
  CLIENTES_EDIT: ClientEditorFormProps;
  CLIENTES_VIEW: ClientEditorFormProps;
  CLIENTES_VIEW_ONLY: ClientEditorFormProps;
  CLIENTES_IMPORT: ClientesImportProps;
  CLIENTE_FACTURAS: ClientInvoiceHistoryProps;
  CLIENTE_COMENTARIOS: ClienteComentariosProps;
  CLIENTE_VISITAS_LIST: ClientVisitsPanelProps;
  /**
   * The same component as INTELIGENCIA_CLIENTES under a stricter rule: this id needs two keys
   * together, the other any one of three. Both take the client code that handOverClient leaves in
   * storage.
   */
  CLIENTE_KARDEX: InteligenciaClientesProps;
  INTELIGENCIA_CLIENTES: InteligenciaClientesProps;
  /**
   * VISITAS and ORGANIZADOR_RUTAS both draw OrganizadorRutas; its props type is declared beside
   * the useRouteCreator hook, not beside the component.
   */
  VISITAS: RouteCreatorProps;
  ORGANIZADOR_RUTAS: RouteCreatorProps;
  GESTOR_RUTAS: GestorRutasProps;
  INVENTARIO_LIST: InventarioListProps;
  PRODUCTOS: ProductCatalogViewProps;
  /**
   * COSTOS and UTILIDAD open under the same rule, yet they are separate components with separate
   * props.
   */
  COSTOS: ProfitabilityViewProps;
  INCENTIVOS: IncentivesPayrollViewProps;
  REPORTES: ReportesHubProps;
  CONTABILIDAD: AccountingViewProps;
  UTILIDAD: FinancialSummaryViewProps;
  FLUJO_DE_CAJA: CashFlowViewProps;
  GASTOS_REGISTRO: ExpenseTerminalViewProps;
  GASTOS_GENERALES: GeneralExpensesViewProps;
  /**
   * The purchase form also serves FACTURA_COMPRA_VIEW. That id asks for 'compras:ver', while the
   * rule for this one depends on whether an existing invoice is being edited.
   */
  MERCANCIA_CARGA: MercanciaCargaProps;
  FACTURA_COMPRA_VIEW: MercanciaCargaProps;
  COMPRAS_REPORTES_LIST: PurchaseInvoicesReportProps;
  BUZON_ERP: BuzonErpProps;
  SALUD_INVENTARIO: SaludInventarioProps;
  HISTORIAL_PRODUCTOS: HistorialProductosProps;
  AYUDA_SOPORTE: AyudaSoporteProps;
  AJUSTES: AjustesProps;
  USUARIOS: UsersManagementViewProps;
}

/**
 * The props type stays bound to the id: whoever picks adminScreens.CRM can call `draw` only with
 * CrmViewProps.
 */
export interface AdminScreen<Props> {
  /**
   * Makes the element without rendering it. For a fetched screen it belongs inside a Suspense
   * boundary, which shows the fallback until the code is there, and inside an error boundary that
   * can show a failed fetch.
   */
  draw(props: Props): ReactElement;
  /** Absent for a screen that ships with the dashboard. */
  load?: ScreenLoader;
}

/** A screen whose code comes with the dashboard's. */
function shipped<Props extends object>(Screen: ComponentType<Props>): AdminScreen<Props> {
  // Leaving `load` out is what marks the screen as shipped: screenModuleLoaders then has no entry
  // for it, and the idle prefetch passes over its id. createElement is used because a .ts file
  // can't hold JSX.
  return { draw: (props) => createElement(Screen, props) };
}

/**
 * One object for the three ids that show the KPI dashboard.
 */
const kpiDashboard: AdminScreen<KpiDashboardProps> = {
  ...shipped(KpiDashboard),
  // KpiDashboard is imported as a value above, so there is nothing to fetch. This loader resolves
  // at once, and unlike the other shipped screens these three ids do appear in
  // screenModuleLoaders.
  load: async () => {},
};
/**
 * Shared by ADMIN_PEDIDO_CREATE and ADMIN_PEDIDO_EDIT. Because both ids hold the same object, code
 * loaded for one is ready when the other is drawn.
 */
const orderEditor = fetched(
  async () => (await import('@/orders/admin-editor/AdminOrderEditor')).AdminOrderEditor,
);
/**
 * Made once here and not inside the table, where each of the four client ids would get a fetched
 * screen of its own with its own loading.
 */
const clientEditor = fetched(
  async () => (await import('@/clients/editor/ClientEditorForm')).ClientEditorForm,
);
/**
 * `fetched` expects a function that resolves to the component itself, so the named export is
 * picked from the module; no default export is needed.
 */
const clientIntelligence = fetched(
  async () => (await import('@/clients/intelligence/InteligenciaClientes')).InteligenciaClientes,
);
const routeCreator = fetched(
  async () => (await import('@/routes/creator/view/OrganizadorRutas')).OrganizadorRutas,
);
/**
 * For both the entry form and the view of a purchase invoice.
 */
const purchaseForm = fetched(
  async () => (await import('@/purchasing/screens/invoice-form/MercanciaCarga')).MercanciaCarga,
);

/** The component of every screen. */
export const adminScreens: { readonly [Id in KnownScreenId]: AdminScreen<ScreenProps[Id]> } = {
  DASHBOARD: shipped(AdminInicioView),
  KPI_VIEW: fetched(async () => (await import('@/kpi/dashboard/kpi-view/KpiView')).KpiView),
  KPI_CONFIG: kpiDashboard,
  KPI_CHARTS: fetched(
    async () => (await import('@/kpi/dashboard/charts-screen/KpiCharts')).KpiCharts,
  ),
  CLIENTE_KPI: kpiDashboard,
  PROVEEDOR_KPI: kpiDashboard,
  DATA_ENTRY: shipped(ManualKpiEntryForm),
  CRM: fetched(async () => (await import('@/supervision/crm/CrmView')).CrmView),
  OFERTAS: fetched(async () => (await import('@/offers/screen/ActionPlansView')).ActionPlansView),
  VENTAS_LIST: fetched(
    async () => (await import('@/kpi/dashboard/sales-view/SalesKpiView')).SalesKpiView,
  ),
  PEDIDOS_LIST: fetched(async () => (await import('@/orders/list/PedidosList')).PedidosList),
  PEDIDOS_IMPORT: fetched(
    async () => (await import('@/orders/import/OrderImportView')).OrderImportView,
  ),
  ADMIN_PEDIDO_CREATE: orderEditor,
  ADMIN_PEDIDO_EDIT: orderEditor,
  CARGUE_DIARIO: fetched(async () => (await import('@/orders/loading/CargueDiario')).CargueDiario),
  ENTREGAS: fetched(async () => (await import('@/dispatch/control-tower/Entregas')).Entregas),
  CLIENTES_LIST: fetched(async () => (await import('@/clients/list/ClientesList')).ClientesList),
  CLIENTES_CREATE: clientEditor,
  CLIENTES_EDIT: clientEditor,
  CLIENTES_VIEW: clientEditor,
  CLIENTES_VIEW_ONLY: clientEditor,
  CLIENTES_IMPORT: fetched(
    async () => (await import('@/clients/import/ClientesImport')).ClientesImport,
  ),
  CLIENTE_FACTURAS: fetched(
    async () => (await import('@/clients/invoices/ClientInvoiceHistory')).ClientInvoiceHistory,
  ),
  CLIENTE_COMENTARIOS: fetched(
    async () => (await import('@/clients/log/ClienteComentarios')).ClienteComentarios,
  ),
  CLIENTE_VISITAS_LIST: shipped(ClientVisitsPanel),
  CLIENTE_KARDEX: clientIntelligence,
  INTELIGENCIA_CLIENTES: clientIntelligence,
  VISITAS: routeCreator,
  ORGANIZADOR_RUTAS: routeCreator,
  GESTOR_RUTAS: fetched(async () => (await import('@/routes/manager/GestorRutas')).GestorRutas),
  INVENTARIO_LIST: fetched(
    async () => (await import('@/products/inventory/InventarioList')).InventarioList,
  ),
  PRODUCTOS: fetched(
    async () => (await import('@/products/catalogue/ProductCatalogView')).ProductCatalogView,
  ),
  COSTOS: fetched(
    async () => (await import('@/products/margins/ProfitabilityView')).ProfitabilityView,
  ),
  INCENTIVOS: fetched(
    async () =>
      (await import('@/kpi/dashboard/payroll/IncentivesPayrollView')).IncentivesPayrollView,
  ),
  REPORTES: fetched(async () => (await import('@/admin/reports/ReportesHub')).ReportesHub),
  CONTABILIDAD: fetched(
    async () => (await import('@/accounting/screen/shell/AccountingView')).AccountingView,
  ),
  UTILIDAD: fetched(
    async () => (await import('@/finance/profitability/FinancialSummaryView')).FinancialSummaryView,
  ),
  FLUJO_DE_CAJA: fetched(
    async () => (await import('@/finance/profitability/CashFlowView')).CashFlowView,
  ),
  GASTOS_REGISTRO: fetched(
    async () =>
      (await import('@/finance/expenses/terminal/ExpenseTerminalView')).ExpenseTerminalView,
  ),
  GASTOS_GENERALES: fetched(
    async () => (await import('@/finance/expenses/list/GeneralExpensesView')).GeneralExpensesView,
  ),
  MERCANCIA_CARGA: purchaseForm,
  FACTURA_COMPRA_VIEW: purchaseForm,
  COMPRAS_REPORTES_LIST: fetched(
    async () =>
      (await import('@/purchasing/screens/invoices-report/PurchaseInvoicesReport'))
        .PurchaseInvoicesReport,
  ),
  BUZON_ERP: fetched(async () => (await import('@/accounting/mailbox/BuzonErp')).BuzonErp),
  SALUD_INVENTARIO: fetched(
    async () => (await import('@/intelligence/inventory-health/SaludInventario')).SaludInventario,
  ),
  HISTORIAL_PRODUCTOS: fetched(
    async () =>
      (await import('@/intelligence/product-intelligence/HistorialProductos')).HistorialProductos,
  ),
  AYUDA_SOPORTE: fetched(
    async () => (await import('@/settings/support/help/AyudaSoporte')).AyudaSoporte,
  ),
  AJUSTES: fetched(async () => (await import('@/settings/hub/Ajustes')).Ajustes),
  USUARIOS: fetched(
    async () => (await import('@/settings/users/UsersManagementView')).UsersManagementView,
  ),
};

/** A screen without a loader ships with the dashboard. */
export const screenModuleLoaders: Readonly<Partial<Record<ScreenId, ScreenLoader>>> =
  Object.fromEntries(
    Object.entries(adminScreens).flatMap(([id, { load }]) => (load ? [[id, load]] : [])),
  );
