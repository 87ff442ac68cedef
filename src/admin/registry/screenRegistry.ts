import { type ComponentType, createElement, type ReactElement } from 'react';
import type { BuzonErpProps } from '@/accounting/mailbox/BuzonErp';
import type { AccountingViewProps } from '@/accounting/screen/shell/accountingScreen';
import type { AdminInicioViewProps } from '@/admin/home/AdminInicioView';
import { fetchedScreen, type ScreenLoader } from '@/admin/registry/fetchedScreen';
import type { ReportesHubProps } from '@/admin/reports/ReportesHub';
import type { ClientVisitsPanelProps } from '@/admin/visits/ClientVisitsPanel';
import type { ClientEditorFormProps } from '@/clients/editor/ClientEditorForm';
import type { ClientesImportProps } from '@/clients/import/ClientesImport';
import type { InteligenciaClientesProps } from '@/clients/intelligence/InteligenciaClientes';
import type { ClientInvoiceHistoryProps } from '@/clients/invoices/ClientInvoiceHistory';
import type { ClientesListProps } from '@/clients/list/ClientesList';
import type { ClienteComentariosProps } from '@/clients/log/ClienteComentarios';
import type { EntregasProps } from '@/dispatch/control-tower/Entregas';
import type { GeneralExpensesViewProps } from '@/finance/expenses/list/GeneralExpensesView';
import type { ExpenseTerminalViewProps } from '@/finance/expenses/terminal/ExpenseTerminalView';
import type { CashFlowViewProps } from '@/finance/profitability/CashFlowView';
import type { FinancialSummaryViewProps } from '@/finance/profitability/FinancialSummaryView';
import type { SaludInventarioProps } from '@/intelligence/inventory-health/inventoryHealthContext';
import type { HistorialProductosProps } from '@/intelligence/product-intelligence/HistorialProductos';
import type { KpiChartsProps } from '@/kpi/dashboard/charts-screen/KpiCharts';
import type { KpiDashboardProps } from '@/kpi/dashboard/grid/KpiDashboard';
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
import type { GestorRutasProps } from '@/routes/manager/useRouteManager';
import type { AjustesProps } from '@/settings/hub/Ajustes';
import type { AyudaSoporteProps } from '@/settings/support/help/AyudaSoporte';
import type { UsersManagementViewProps } from '@/settings/users/UsersManagementView';
import type { KnownScreenId, ScreenId } from '@/shell/navigation/screenIds';
import type { CrmViewProps } from '@/supervision/crm/CrmView';

export type { ScreenLoader };

/** What each screen's component takes. */
export interface ScreenProps {
  DASHBOARD: AdminInicioViewProps;
  KPI_VIEW: KpiViewProps;
  KPI_CONFIG: KpiDashboardProps;
  KPI_CHARTS: KpiChartsProps;
  CLIENTE_KPI: KpiDashboardProps;
  PROVEEDOR_KPI: KpiDashboardProps;
  DATA_ENTRY: object;
  CRM: CrmViewProps;
  OFERTAS: ActionPlansViewProps;
  VENTAS_LIST: SalesKpiViewProps;
  PEDIDOS_LIST: PedidosListProps;
  PEDIDOS_IMPORT: OrderImportViewProps;
  ADMIN_PEDIDO_CREATE: AdminOrderEditorProps;
  ADMIN_PEDIDO_EDIT: AdminOrderEditorProps;
  CARGUE_DIARIO: CargueDiarioProps;
  ENTREGAS: EntregasProps;
  CLIENTES_LIST: ClientesListProps;
  CLIENTES_CREATE: ClientEditorFormProps;
  CLIENTES_EDIT: ClientEditorFormProps;
  CLIENTES_VIEW: ClientEditorFormProps;
  CLIENTES_VIEW_ONLY: ClientEditorFormProps;
  CLIENTES_IMPORT: ClientesImportProps;
  CLIENTE_FACTURAS: ClientInvoiceHistoryProps;
  CLIENTE_COMENTARIOS: ClienteComentariosProps;
  CLIENTE_VISITAS_LIST: ClientVisitsPanelProps;
  CLIENTE_KARDEX: InteligenciaClientesProps;
  INTELIGENCIA_CLIENTES: InteligenciaClientesProps;
  VISITAS: RouteCreatorProps;
  ORGANIZADOR_RUTAS: RouteCreatorProps;
  GESTOR_RUTAS: GestorRutasProps;
  INVENTARIO_LIST: InventarioListProps;
  PRODUCTOS: ProductCatalogViewProps;
  COSTOS: ProfitabilityViewProps;
  INCENTIVOS: IncentivesPayrollViewProps;
  REPORTES: ReportesHubProps;
  CONTABILIDAD: AccountingViewProps;
  UTILIDAD: FinancialSummaryViewProps;
  FLUJO_DE_CAJA: CashFlowViewProps;
  GASTOS_REGISTRO: ExpenseTerminalViewProps;
  GASTOS_GENERALES: GeneralExpensesViewProps;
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

export interface AdminScreen<Props> {
  /** Null while the application has no such screen. */
  draw: ((props: Props) => ReactElement) | null;
  /** Absent for a screen that ships with the dashboard. */
  load?: ScreenLoader;
}

type ScreenModule = Record<string, ComponentType<never>>;

/** Component by component name, which is also the name of its file. */
function byComponentName<T>(files: Record<string, T>): Map<string, T> {
  return new Map(
    Object.entries(files).map(([path, file]) => [
      path.slice(path.lastIndexOf('/') + 1, -'.tsx'.length),
      file,
    ]),
  );
}

const shippedFiles = byComponentName(
  import.meta.glob<ScreenModule>(
    [
      '/src/admin/home/AdminInicioView.tsx',
      '/src/admin/indicators/ManualKpiEntryForm.tsx',
      '/src/admin/visits/ClientVisitsPanel.tsx',
      '/src/kpi/dashboard/grid/KpiDashboard.tsx',
    ],
    { eager: true },
  ),
);

const fetchedFiles = byComponentName(
  import.meta.glob<ScreenModule>([
    '/src/accounting/mailbox/BuzonErp.tsx',
    '/src/accounting/screen/shell/AccountingView.tsx',
    '/src/admin/reports/ReportesHub.tsx',
    '/src/clients/editor/ClientEditorForm.tsx',
    '/src/clients/import/ClientesImport.tsx',
    '/src/clients/intelligence/InteligenciaClientes.tsx',
    '/src/clients/invoices/ClientInvoiceHistory.tsx',
    '/src/clients/list/ClientesList.tsx',
    '/src/clients/log/ClienteComentarios.tsx',
    '/src/dispatch/control-tower/Entregas.tsx',
    '/src/finance/expenses/list/GeneralExpensesView.tsx',
    '/src/finance/expenses/terminal/ExpenseTerminalView.tsx',
    '/src/finance/profitability/CashFlowView.tsx',
    '/src/finance/profitability/FinancialSummaryView.tsx',
    '/src/intelligence/inventory-health/SaludInventario.tsx',
    '/src/intelligence/product-intelligence/HistorialProductos.tsx',
    '/src/kpi/dashboard/charts-screen/KpiCharts.tsx',
    '/src/kpi/dashboard/kpi-view/KpiView.tsx',
    '/src/kpi/dashboard/payroll/IncentivesPayrollView.tsx',
    '/src/kpi/dashboard/sales-view/SalesKpiView.tsx',
    '/src/offers/screen/ActionPlansView.tsx',
    '/src/orders/admin-editor/AdminOrderEditor.tsx',
    '/src/orders/card/OrderInvoiceCard.tsx',
    '/src/orders/import/OrderImportView.tsx',
    '/src/orders/list/PedidosList.tsx',
    '/src/orders/loading/CargueDiario.tsx',
    '/src/orders/returns/CambiosDevoluciones.tsx',
    '/src/products/catalogue/ProductCatalogView.tsx',
    '/src/products/inventory/InventarioList.tsx',
    '/src/products/margins/ProfitabilityView.tsx',
    '/src/purchasing/screens/invoice-form/MercanciaCarga.tsx',
    '/src/purchasing/screens/invoices-report/PurchaseInvoicesReport.tsx',
    '/src/routes/creator/view/OrganizadorRutas.tsx',
    '/src/routes/manager/GestorRutas.tsx',
    '/src/settings/hub/Ajustes.tsx',
    '/src/settings/support/help/AyudaSoporte.tsx',
    '/src/settings/users/UsersManagementView.tsx',
    '/src/supervision/crm/CrmView.tsx',
  ]),
);

function shipped<Props extends object>(name: string): AdminScreen<Props> {
  const Component = shippedFiles.get(name)?.[name] as ComponentType<Props> | undefined;
  return { draw: Component ? (props) => createElement(Component, props) : null };
}

/** `parts` names components that the screen draws and that come in files of their own. */
function fetched<Props extends object>(name: string, ...parts: string[]): AdminScreen<Props> {
  const fetchFile = fetchedFiles.get(name);
  if (!fetchFile) return { draw: null };
  return fetchedScreen(async () => {
    const [module] = await Promise.all([
      fetchFile(),
      ...parts.map((part) => fetchedFiles.get(part)?.()),
    ]);
    return module[name] as ComponentType<Props>;
  });
}

const kpiDashboard: AdminScreen<KpiDashboardProps> = {
  ...shipped<KpiDashboardProps>('KpiDashboard'),
  load: async () => {},
};
const orderEditor = fetched<AdminOrderEditorProps>(
  'AdminOrderEditor',
  'OrderInvoiceCard',
  'CambiosDevoluciones',
);
const clientEditor = fetched<ClientEditorFormProps>('ClientEditorForm');
const clientIntelligence = fetched<InteligenciaClientesProps>('InteligenciaClientes');
const routeCreator = fetched<RouteCreatorProps>('OrganizadorRutas');
const purchaseForm = fetched<MercanciaCargaProps>('MercanciaCarga');

/** The component of every screen. A screen is there as soon as its file is. */
export const adminScreens: { readonly [Id in KnownScreenId]: AdminScreen<ScreenProps[Id]> } = {
  DASHBOARD: shipped('AdminInicioView'),
  KPI_VIEW: fetched('KpiView'),
  KPI_CONFIG: kpiDashboard,
  KPI_CHARTS: fetched('KpiCharts'),
  CLIENTE_KPI: kpiDashboard,
  PROVEEDOR_KPI: kpiDashboard,
  DATA_ENTRY: shipped('ManualKpiEntryForm'),
  CRM: fetched('CrmView'),
  OFERTAS: fetched('ActionPlansView'),
  VENTAS_LIST: fetched('SalesKpiView'),
  PEDIDOS_LIST: fetched('PedidosList'),
  PEDIDOS_IMPORT: fetched('OrderImportView'),
  ADMIN_PEDIDO_CREATE: orderEditor,
  ADMIN_PEDIDO_EDIT: orderEditor,
  CARGUE_DIARIO: fetched('CargueDiario'),
  ENTREGAS: fetched('Entregas'),
  CLIENTES_LIST: fetched('ClientesList'),
  CLIENTES_CREATE: clientEditor,
  CLIENTES_EDIT: clientEditor,
  CLIENTES_VIEW: clientEditor,
  CLIENTES_VIEW_ONLY: clientEditor,
  CLIENTES_IMPORT: fetched('ClientesImport'),
  CLIENTE_FACTURAS: fetched('ClientInvoiceHistory'),
  CLIENTE_COMENTARIOS: fetched('ClienteComentarios'),
  CLIENTE_VISITAS_LIST: shipped('ClientVisitsPanel'),
  CLIENTE_KARDEX: clientIntelligence,
  INTELIGENCIA_CLIENTES: clientIntelligence,
  VISITAS: routeCreator,
  ORGANIZADOR_RUTAS: routeCreator,
  GESTOR_RUTAS: fetched('GestorRutas'),
  INVENTARIO_LIST: fetched('InventarioList'),
  PRODUCTOS: fetched('ProductCatalogView'),
  COSTOS: fetched('ProfitabilityView'),
  INCENTIVOS: fetched('IncentivesPayrollView'),
  REPORTES: fetched('ReportesHub'),
  CONTABILIDAD: fetched('AccountingView'),
  UTILIDAD: fetched('FinancialSummaryView'),
  FLUJO_DE_CAJA: fetched('CashFlowView'),
  GASTOS_REGISTRO: fetched('ExpenseTerminalView'),
  GASTOS_GENERALES: fetched('GeneralExpensesView'),
  MERCANCIA_CARGA: purchaseForm,
  FACTURA_COMPRA_VIEW: purchaseForm,
  COMPRAS_REPORTES_LIST: fetched('PurchaseInvoicesReport'),
  BUZON_ERP: fetched('BuzonErp'),
  SALUD_INVENTARIO: fetched('SaludInventario'),
  HISTORIAL_PRODUCTOS: fetched('HistorialProductos'),
  AYUDA_SOPORTE: fetched('AyudaSoporte'),
  AJUSTES: fetched('Ajustes'),
  USUARIOS: fetched('UsersManagementView'),
};

/** A screen without a loader ships with the dashboard. */
export const screenModuleLoaders: Readonly<Partial<Record<ScreenId, ScreenLoader>>> =
  Object.fromEntries(
    Object.entries(adminScreens).flatMap(([id, { load }]) => (load ? [[id, load]] : [])),
  );
