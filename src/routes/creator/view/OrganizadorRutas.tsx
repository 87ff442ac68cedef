/*
 * Assembles the route creator and chooses which of its views is on screen. `useRouteCreator` holds
 * the filters, the selection and the messages; route generation builds on that object, and the
 * cleanup reports through its `setMessage`. The no-sales records, the zone manager and the
 * processed route each replace the main page while their state is set. In the main page the
 * filters narrow the list, the user selects clients, and the process button starts the generation.
 */
import { lazy, Suspense } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { CloseViewButton } from '@/controls/CloseViewButton';
import { LoadingRows } from '@/controls/LoadingRows';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { ChannelRulesDialog } from '@/routes/creator/channel-rules/ChannelRulesDialog';
import { OrphanCleanupDialog } from '@/routes/creator/cleanup/OrphanCleanupDialog';
import { useOrphanCleanup } from '@/routes/creator/cleanup/useOrphanCleanup';
import { type RouteCreatorProps, useRouteCreator } from '@/routes/creator/data/useRouteCreator';
import { ZoneManagerGate } from '@/routes/creator/data/ZoneManagerGate';
import { ProcessedRoutePanel } from '@/routes/creator/generation/ProcessedRoutePanel';
import { useRouteGeneration } from '@/routes/creator/generation/useRouteGeneration';
import { ClientList } from '@/routes/creator/view/ClientList';
import { CreatorHeader } from '@/routes/creator/view/CreatorHeader';
import { FilterSteps } from '@/routes/creator/view/FilterSteps';
import { ListTools } from '@/routes/creator/view/ListTools';
import { MessageStrip } from '@/routes/creator/view/MessageStrip';
import { ParameterSteps } from '@/routes/creator/view/ParameterSteps';
import { TotalsStrip } from '@/routes/creator/view/TotalsStrip';
import styles from './Creator.module.css';

/**
 * Loaded when the view is first shown, which is why it needs the `Suspense` below. `lazy` expects
 * a default export, so the named one is wrapped as `default`.
 */
const NoVentaRegistros = lazy(async () => ({
  default: (await import('@/routes/no-sales/NoVentaRegistros')).NoVentaRegistros,
}));

/** The route creator: screens VISITAS and ORGANIZADOR_RUTAS. Its state outlives the sub-views that replace it. */
export function OrganizadorRutas(props: RouteCreatorProps) {
  const isMobile = useIsMobile();
  // Matters only while the list is empty: the totals then show as loading instead of as zero. Once
  // clients are listed, only the awaited figures do that.
  const awaitsClients = useIsAwaited('clients');
  const creator = useRouteCreator(props);
  const { permissions, subview, selection, setMessage } = creator;
  // Must come after `useRouteCreator`, whose result it takes.
  const generation = useRouteGeneration(creator, props);
  // Shares `setMessage` with the rest, so the outcome of a cleanup can appear in the same message
  // strip.
  const cleanup = useOrphanCleanup({ canEditClients: permissions.canEditClients, setMessage });

  // The early returns have to stay below all hooks, since React needs the same hooks in the same
  // order on each render. Their order sets the precedence: no-sales records cover an open zone
  // manager, and both cover a processed route.
  if (subview.noSaleClient) {
    return (
      <Suspense fallback={<LoadingRows />}>
        <CloseViewButton onClose={subview.closeNoSales} />
        <NoVentaRegistros cliente={subview.noSaleClient} allVisitas={props.allVisitas} />
      </Suspense>
    );
  }
  // Gets the clients of `creator.pool`, not the filtered `creator.listed`.
  if (subview.zoneManagerOpen) {
    return <ZoneManagerGate clientes={creator.pool} onBack={subview.closeZoneManager} />;
  }
  // The main page, with its list and dialogs, is unmounted while a processed route is shown, and
  // returns once `processed` is empty again. Filters and selection survive this because their
  // hooks run in this component.
  if (generation.processed) {
    return (
      <ProcessedRoutePanel
        generation={generation}
        sellerName={creator.parameters.seller?.nombre ?? null}
        canBuild={permissions.canBuild}
        isMobile={isMobile}
      />
    );
  }

  // Processing needs at least one selected client and figures that have arrived, so the button
  // stays disabled until both hold; without `canBuild` it isn't drawn at all. The two dialogs at
  // the end are mounted along with the page and open through their own state.
  return (
    <div className={`global-view-container layout-page ${styles.page}`}>
      <CreatorHeader creator={creator} cleanup={cleanup} isMobile={isMobile} />
      <MessageStrip message={creator.message} />
      <div className={`card ${styles.steps}`}>
        <FilterSteps creator={creator} />
        <ParameterSteps parameters={creator.parameters} />
        {permissions.canBuild ? (
          <button
            className={`btn ${styles.process}`}
            type="button"
            title="Procesar ruta con los clientes seleccionados"
            disabled={selection.size === 0 || creator.awaitsFigures}
            onClick={generation.process}
          >
            {selection.size > 0 ? `PROCESAR (${selection.size})` : 'PROCESAR '}
          </button>
        ) : null}
      </div>
      <TotalsStrip
        totals={creator.totals}
        listedCount={creator.listed.length}
        isLoading={creator.awaitsFigures || (awaitsClients && creator.listed.length === 0)}
        channel={creator.filters.channel}
        onChannel={(channel) => {
          // Picking a channel in the totals sets the same filter as the channel sheet. The new
          // list is then shown from its first page, as the page number chosen before belonged to
          // another list.
          creator.setFilter({ channel });
          creator.setPage(1);
        }}
      />
      {isMobile ? <ListTools creator={creator} isMobile /> : null}
      <ClientList
        creator={creator}
        isMobile={isMobile}
        onViewKpi={props.onViewClientKPI}
        onViewInvoices={props.onViewClientInvoices}
      />
      <ChannelRulesDialog state={creator.rules} />
      <OrphanCleanupDialog
        open={cleanup.dialogOpen}
        totalClients={props.clientes.length}
        onCancel={cleanup.closeDialog}
        onConfirm={cleanup.run}
      />
    </div>
  );
}
