/*
 * Lets the seller's home show views of other subjects whose code is fetched on demand. Each entry
 * pairs a caption with a dynamic import, so the import paths must stay inside the functions; a
 * static import would bring the code along with the home. A second table leads from a screen's
 * name to its view, and the preload function uses it to start the fetch before the view is drawn.
 */
import { onDemandView } from '@/controls/onDemandView';

/** The views of other subjects that the seller's home shows. None of their code comes with the home. */
export const SELLER_VIEWS = {
  KpiDashboard: onDemandView(
    'KPI',
    async () => (await import('@/kpi/dashboard/grid/KpiDashboard')).KpiDashboard,
  ),
  CompensationSimulationModal: onDemandView(
    'Comisiones',
    async () =>
      (await import('@/kpi/dashboard/payroll/CompensationSimulationModal'))
        .CompensationSimulationModal,
  ),
  ActiveOffersCatalog: onDemandView(
    'Ofertas',
    async () => (await import('@/fieldwork/ActiveOffersCatalog')).ActiveOffersCatalog,
  ),
  DailySummaryForm: onDemandView(
    'Resumen',
    async () => (await import('@/fieldwork/DailySummaryForm')).DailySummaryForm,
  ),
  InventoryAlertsPanel: onDemandView(
    'Sin stock',
    async () => (await import('@/fieldwork/InventoryAlertsPanel')).InventoryAlertsPanel,
  ),
  MyIncentivesView: onDemandView(
    'Incentivos',
    async () => (await import('@/fieldwork/MyIncentivesView')).MyIncentivesView,
  ),
  CrmView: onDemandView('CRM', async () => (await import('@/supervision/crm/CrmView')).CrmView),
  OfferDetailModal: onDemandView(
    'Oferta',
    async () => (await import('@/offers/list/OfferDetailModal')).OfferDetailModal,
  ),
  MapModal: onDemandView('Mapa', async () => (await import('@/maps/MapModal')).MapModal),
};

/**
 * Two screens share KpiDashboard. OfferDetailModal and MapModal belong to no screen here, so
 * preloading by screen doesn't reach them.
 */
const VIEW_OF_SCREEN = new Map<string, keyof typeof SELLER_VIEWS>([
  ['KPI', 'KpiDashboard'],
  ['CLIENTE_KPI_FACTURACION', 'KpiDashboard'],
  ['OFERTAS', 'ActiveOffersCatalog'],
  ['RESUMEN', 'DailySummaryForm'],
  ['INCENTIVOS_VIEW', 'MyIncentivesView'],
  ['COMISIONES_VIEW', 'CompensationSimulationModal'],
  ['SIN_STOCK', 'InventoryAlertsPanel'],
  ['CRM_VIEW', 'CrmView'],
]);

/** The pending load of a screen's view, which never rejects; undefined when there is nothing to load. */
export function preloadSellerSubview(screen: string): Promise<unknown> | undefined {
  const name = VIEW_OF_SCREEN.get(screen);
  // A view that has arrived gives undefined, as an unknown screen does, so a caller has nothing to
  // wait for.
  return name && !SELLER_VIEWS[name].arrived() ? SELLER_VIEWS[name].load() : undefined;
}
