import type { ComponentType, ReactElement } from 'react';
import type { ReportesHubProps } from '@/admin/reports/ReportesHub';
import type { ReportViewId } from '@/admin/reports/reportCards';
import type { ReportNavigation } from '@/admin/reports/useReportNavigation';
import { fetchedScreen } from '@/controls/fetchedScreen';
import type { RegistroAuditoria } from '@/core/records/auditRecord';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import type { AdminUser } from '@/core/users/adminUsers';
import { monthlyGoalOf } from '@/core/users/monthlyGoal';
import type { ListsState } from '@/supervision/reports/ListsPending';

/** What the props of every report are taken from. */
export interface ReportSources {
  hub: ReportesHubProps;
  currentUser: AdminUser;
  navigation: ReportNavigation;
  summaries: ResumenDiario[];
  audits: RegistroAuditoria[];
  /** Of `summaries` and `audits`. */
  listsState: ListsState;
}

type DrawReport = (sources: ReportSources) => ReactElement;

/** A report's code comes when it is first opened. */
function report<Props extends object>(
  fetchComponent: () => Promise<ComponentType<Props>>,
  toProps: (sources: ReportSources) => NoInfer<Props>,
): DrawReport {
  const { draw } = fetchedScreen(fetchComponent);
  return (sources) => draw(toProps(sources));
}

export const reportScreens: Readonly<Record<ReportViewId, DrawReport>> = {
  RENTABILIDAD_GLOBAL: report(
    async () => (await import('@/finance/profitability/FinancialSummaryView')).FinancialSummaryView,
    ({ hub, currentUser }) => ({
      catalogo: hub.catalogo,
      allPedidos: hub.allPedidos,
      currentUser,
      nit: hub.nit,
    }),
  ),
  FLUJO_DE_CAJA: report(
    async () => (await import('@/finance/profitability/CashFlowView')).CashFlowView,
    ({ hub }) => ({
      allPedidos: hub.allPedidos,
      catalogo: hub.catalogo,
    }),
  ),
  SALUD_INVENTARIO: report(
    async () => (await import('@/intelligence/inventory-health/SaludInventario')).SaludInventario,
    ({ hub, navigation }) => ({
      catalogo: hub.catalogo,
      allPedidos: hub.allPedidos,
      clientes: hub.clientes,
      monthlyGoal: monthlyGoalOf(hub.adminUsers),
      initialModule: navigation.inventoryTab,
      onSelectProduct: navigation.onOpenProduct,
      kpis: hub.kpis,
      onNavigateToOffers: navigation.onOpenOffers,
      allFacturasCompra: hub.allFacturasCompra,
      listasDePrecios: hub.listasDePrecios,
    }),
  ),
  AUDITORIA: report(
    async () => (await import('@/intelligence/audit-log/AuditLogView')).AuditLogView,
    ({ hub }) => ({
      allPedidos: hub.allPedidos,
      allFacturasCompra: hub.allFacturasCompra,
      catalogo: hub.catalogo,
      adminUsers: hub.adminUsers,
    }),
  ),
  AUDITORIA_COSTOS: report(
    async () => (await import('@/products/cost-audit/CostAuditView')).CostAuditView,
    ({ hub, currentUser }) => ({
      catalogo: hub.catalogo,
      allFacturasCompra: hub.allFacturasCompra,
      setCatalogo: hub.setCatalogo,
      currentUser,
    }),
  ),
  COMPRAS: report(
    async () =>
      (await import('@/purchasing/screens/invoices-report/PurchaseInvoicesReport'))
        .PurchaseInvoicesReport,
    ({ hub }) => ({
      allFacturasCompra: hub.allFacturasCompra,
      onViewFactura: hub.onViewFacturaCompra,
      onEditFactura: hub.onEditFacturaCompra,
      onDeleteFactura: hub.onDeleteFacturaCompra,
    }),
  ),
  HISTORIAL_PRODUCTOS: report(
    async () =>
      (await import('@/intelligence/product-intelligence/HistorialProductos')).HistorialProductos,
    ({ hub }) => ({
      allFacturasCompra: hub.allFacturasCompra,
      allPedidos: hub.allPedidos,
      catalogo: hub.catalogo,
      clientes: hub.clientes,
    }),
  ),
  INTELIGENCIA_CLIENTES: report(
    async () => (await import('@/clients/intelligence/InteligenciaClientes')).InteligenciaClientes,
    ({ hub }) => ({
      clientes: hub.clientes,
      allPedidos: hub.allPedidos,
      catalogo: hub.catalogo,
    }),
  ),
  ROTACION_RAPIDA: report(
    async () => (await import('@/intelligence/rotation/RotationAssistant')).RotationAssistant,
    ({ hub, navigation }) => ({
      catalogo: hub.catalogo,
      clientes: hub.clientes,
      allPedidos: hub.allPedidos,
      ofertas: hub.ofertas,
      onOpenClient: navigation.onOpenClient,
      onOpenProduct: navigation.onOpenProduct,
      onOpenOffers: navigation.onOpenOffers,
      onOpenOrderDraft: navigation.onOpenOrderDraft,
    }),
  ),
  REPORTES_DIARIOS: report(
    async () =>
      (await import('@/supervision/reports/DailyActivityReportsView')).DailyActivityReportsView,
    ({ hub, summaries, listsState }) => ({
      listsState,
      allResumenesDiarios: summaries,
      adminUsers: hub.adminUsers,
    }),
  ),
  ANALISIS_DEVOLUCIONES: report(
    async () => (await import('@/deliverer/reports/incidents/AnalisisDev')).AnalisisDev,
    ({ hub, currentUser }) => ({
      clientes: hub.clientes,
      catalogo: hub.catalogo,
      allPedidos: hub.allPedidos,
      currentUser,
      users: hub.adminUsers,
    }),
  ),
  REPORTE_DESEMPENO: report(
    async () => (await import('@/supervision/reports/ReporteDesempeno')).ReporteDesempeno,
    ({ hub, currentUser }) => ({ adminUsers: hub.adminUsers, currentUser }),
  ),
  LOGISTICA_SATISFACCION: report(
    async () =>
      (await import('@/deliverer/reports/logistics/LogisticaSatisfaccion')).LogisticaSatisfaccion,
    ({ hub }) => ({ allPedidos: hub.allPedidos }),
  ),
  DESARROLLO_GESTION: report(
    async () => (await import('@/supervision/reports/SupervisorLogView')).SupervisorLogView,
    ({ hub, summaries, audits, listsState }) => ({
      listsState,
      allResumenesDiarios: summaries,
      allAuditoriasSupervisor: audits,
      adminUsers: hub.adminUsers,
    }),
  ),
  NO_VENTA_REGISTROS: report(
    async () => (await import('@/routes/no-sales/NoVentaRegistros')).NoVentaRegistros,
    ({ hub }) => ({ allVisitas: hub.allVisitas }),
  ),
  GESTION_COSTOS: report(
    async () => (await import('@/products/margins/ProfitabilityView')).ProfitabilityView,
    ({ hub }) => ({
      catalogo: hub.catalogo,
      setCatalogo: hub.setCatalogo,
      listasDePrecios: hub.listasDePrecios,
      setListasDePrecios: hub.setListasDePrecios,
      allFacturasCompra: hub.allFacturasCompra,
      allPedidos: hub.allPedidos,
    }),
  ),
};
