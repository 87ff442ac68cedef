/*
 * Maps each screen id to the component that draws it. Each small component takes the shared `home`
 * object, picks from it the records that its panel needs, and adds the options that fix the panel
 * to this merchandiser or to the chosen client. Nothing here holds state: going back runs through
 * `home.navigation.navigate`, so the permission checks and the clearing of the selection there
 * apply here too. The screens that need a chosen client show a placeholder without one. The map
 * has no entry for the dashboard or the desk views, so a lookup of those gives undefined and the
 * caller has to handle it.
 */
import type { ComponentType } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import { OnDemand, onDemandView } from '@/controls/onDemandView';
import { DEFAULT_PAYROLL_RULE } from '@/core/records/remuneracionRule';
import { keepVendedorSummary } from '@/core/services/dailySummaries';
import { distinctTexts } from '@/core/text/trimmedText';
import { ActiveOffersCatalog } from '@/fieldwork/ActiveOffersCatalog';
import { DailySummaryForm } from '@/fieldwork/DailySummaryForm';
import { InventoryAlertsPanel } from '@/fieldwork/InventoryAlertsPanel';
import { MyIncentivesView } from '@/fieldwork/MyIncentivesView';
import { resolvePayrollCycle } from '@/kpi/dashboard/payroll/payrollCycle';
import { findOwnRule } from '@/merchandiser/progress/cycleFigures';
import { RouteProgressScreen } from '@/merchandiser/progress/RouteProgressScreen';
import { MerchandiserVisitScreen } from '@/merchandiser/visits/MerchandiserVisitScreen';
import { offersInForce } from '@/offers/record/offersInForce';
import { SELLER_VIEWS } from '@/seller/screens/sellerSubviews';
import { ClientRequiredPlaceholder } from './ClientRequiredPlaceholder';
import { ClientScreen } from './ClientScreen';
import type { MerchandiserHomeProps } from './MerchandiserHome';
import type { MerchandiserScreenProps } from './useMerchandiserHome';

/**
 * The dynamic import lets the bundler load the analysis apart from this module, when it is first
 * wanted. The view is made once at module level; made inside the component, it would be a new
 * object on each render.
 */
const PARETO = onDemandView(
  'Pareto',
  async () => (await import('@/seller/route-panels/RouteParetoAnalysis')).RouteParetoAnalysis,
);

/**
 * Both KPI views spread this, so they calculate from the same lists. `adminUsers` is left out
 * because the two callers differ: one puts the own profile first, the other passes the list as it
 * is.
 */
function indicatorSources(props: MerchandiserHomeProps) {
  const { allPedidos, allVisitas, clientes, kpis, catalogo, remuneracionRules } = props;
  return {
    allPedidos,
    allVisitas,
    clientes,
    kpis,
    catalogo,
    remuneracionRules,
  };
}

/**
 * The dashboard is fixed to one user, and the own profile goes to the front of the users. The
 * filter drops its second copy: with profile 7 and users 3, 7, 9 the list becomes 7, 3, 9. Without
 * a profile nothing is put in front and the users stay as they are.
 */
function MyIndicatorView({ home }: MerchandiserScreenProps) {
  const { props, profile, user, navigation } = home;
  return (
    <OnDemand
      view={SELLER_VIEWS.KpiDashboard}
      props={{
        ...indicatorSources(props),
        // Colleagues too: an order that the office gave to one of them is no sale of hers.
        adminUsers: [
          ...(profile ? [profile] : []),
          ...props.adminUsers.filter(({ id }) => id !== profile?.id),
        ],
        setKpis: props.setKpis,
        // Going to the dashboard also clears the chosen clients and the form mode.
        onBack: () => navigation.navigate('DASHBOARD'),
        forcedContextType: 'USER',
        forcedContextId: user.id,
        forcedContextName: user.username || 'Mi Indicador',
        hideHeader: true,
      }}
    />
  );
}

function ClientIndicators({ home }: MerchandiserScreenProps) {
  const { props, navigation } = home;
  // Looked up by code on each render, so it turns null when the client leaves the list while this
  // screen is open; the placeholder covers that case too.
  const client = navigation.indicatorClient;
  if (!client)
    return (
      <ClientRequiredPlaceholder
        title="KPI Cliente"
        hint="No se encontró el cliente seleccionado."
      />
    );
  return (
    <OnDemand
      view={SELLER_VIEWS.KpiDashboard}
      props={{
        ...indicatorSources(props),
        adminUsers: props.adminUsers,
        allComentarios: props.allComentarios,
        // Back to the visits, not to the dashboard. `navigate` clears the selection on the way, so
        // this client is no longer the measured one afterwards.
        onBack: () => navigation.navigate('VISITA'),
        forcedContextType: 'CLIENT',
        forcedContextId: client.codigo,
        forcedContextName: client.nombre_negocio || client.nombre,
        useExternalLayout: false,
      }}
    />
  );
}

/**
 * Draws the same component as VISITA, but mounts it here only with a visited client. That client
 * goes missing when it was never chosen or when its visit is no longer on today's route.
 */
function VisitHistoryScreen({ home }: MerchandiserScreenProps) {
  if (home.navigation.visitClient) return <MerchandiserVisitScreen home={home} />;
  return (
    <ClientRequiredPlaceholder
      title="Historial de Visitas"
      hint="Seleccione primero un cliente en la pestaña VISITA para consultar su historial de visitas asignadas."
    />
  );
}

/**
 * Gives the same answer for each offer, since this catalogue has no order under way whose lines
 * could be judged.
 */
const onlyAtTheDesk = () => ({
  disponible: false,
  requisitos: [],
  mensaje: 'Disponible desde Pedido o Facturar',
});

function ActiveOffers({ home }: MerchandiserScreenProps) {
  const { ofertas, catalogo } = home.props;
  // Pairs of sku and label for `Object.fromEntries`; where a sku occurs twice, the later product
  // gives the name. A product "A1" without a name but with presentation "500 g" is shown as "A1
  // 500 g"; the trim removes the trailing space when there is no presentation.
  const names = catalogo.map(({ sku, nombre, presentacion }) => [
    sku,
    `${nombre || sku} ${presentacion ?? ''}`.trim(),
  ]);
  return (
    <ActiveOffersCatalog
      ofertasActivas={offersInForce(ofertas, home.today)}
      productNameMap={Object.fromEntries(names)}
      catalogo={catalogo}
      currentListaPreciosId={home.navigation.activeClient?.lista_precios ?? ''}
      evaluateOffer={onlyAtTheDesk}
      isOrdenLocked
    />
  );
}

function OwnIncentives({ home: { props } }: MerchandiserScreenProps) {
  return (
    <MyIncentivesView
      sessionUserId={props.session.user}
      achievements={props.achievements}
      ofertas={props.ofertas}
    />
  );
}

function PaySimulation({ home }: MerchandiserScreenProps) {
  const { session, kpis, remuneracionRules, allPedidos, adminUsers, achievements } = home.props;
  // Stands in when no rule of the user's own is found, so the simulation still has one to work
  // with. The spread makes a copy, which keeps the user and role out of the shared default.
  const neutralRule = { ...DEFAULT_PAYROLL_RULE, userId: session.user, roleId: home.user.roleId };
  return (
    <OnDemand
      view={SELLER_VIEWS.CompensationSimulationModal}
      props={{
        rule: findOwnRule(remuneracionRules, session.user) ?? neutralRule,
        cycleConfig: resolvePayrollCycle(kpis, home.today),
        currentUser: home.user,
        onClose: () => home.navigation.navigate('DASHBOARD'),
        allPedidos,
        adminUsers,
        achievements,
      }}
    />
  );
}

function RoutePareto({ home }: MerchandiserScreenProps) {
  const { allPedidos, catalogo, clientes } = home.props;
  return (
    <OnDemand
      view={PARETO}
      props={{ displayedRoute: home.route, historialPedidos: allPedidos, catalogo, clientes }}
    />
  );
}

function StockAlerts({ home: { props } }: MerchandiserScreenProps) {
  return (
    <InventoryAlertsPanel
      catalogo={props.catalogo}
      allPedidos={props.allPedidos}
      showEmptyState
      fullPage
    />
  );
}

/**
 * The scope is built from today's route, so it would lack clients while the visits are still
 * awaited. `useIsAwaited` is a hook and has to run on each render, before the early return. A
 * client can have several visits, and `user.id` falls back to `session.user`, so both scope lists
 * may hold repeats; hence `distinctTexts`.
 */
function RouteCrm({ home }: MerchandiserScreenProps) {
  const { session, clientes, allPedidos, ofertas, catalogo } = home.props;
  const { route, user } = home;
  // The visits tell whose records these are.
  if (useIsAwaited('visits')) return <LoadingRows />;
  return (
    <OnDemand
      view={SELLER_VIEWS.CrmView}
      props={{
        clientes,
        pedidos: allPedidos,
        ofertas,
        catalogo,
        embedded: true,
        restrictToScope: true,
        scopeClientIds: distinctTexts(route.map((entry) => entry.cliente_id)),
        scopeUserIds: distinctTexts([user.id, session.user]),
        currentActorId: user.id,
        currentActorName: user.username,
        currentActorRole: session.role,
      }}
    />
  );
}

/**
 * The form's words differ from the record's: `observaciones` is kept as `comentarios` and `retos`
 * as `obstaculos`. `zona` and `nivelSatisfaccion` are constants here, as the callback takes just
 * four values from the form. The result of `keepVendedorSummary` is returned to the form.
 */
function DailySummary({ home }: MerchandiserScreenProps) {
  const { session } = home.props;
  return (
    <DailySummaryForm
      session={session}
      onBack={() => home.navigation.navigate('DASHBOARD')}
      onSummarySubmit={({ fecha, estadoAnimo, observaciones, retos }) =>
        keepVendedorSummary({
          vendedorId: session.user,
          usuarioNombre: home.user.username,
          rol: home.user.roleId,
          fecha,
          zona: '',
          estadoAnimo,
          comentarios: observaciones,
          obstaculos: retos,
          nivelSatisfaccion: 3,
        })
      }
    />
  );
}

/** Every screen but the dashboard and the desk's. */
export const SCREEN_VIEWS = new Map<string, ComponentType<MerchandiserScreenProps>>([
  ['KPI', MyIndicatorView],
  ['AVANCE', RouteProgressScreen],
  ['VISITA', MerchandiserVisitScreen],
  ['VISITA_HISTORIAL', VisitHistoryScreen],
  ['CLIENTE', ClientScreen],
  ['CREAR_CLIENTE', ClientScreen],
  ['CLIENTE_KPI', ClientIndicators],
  ['OFERTAS', ActiveOffers],
  ['INCENTIVOS_VIEW', OwnIncentives],
  ['COMISIONES_VIEW', PaySimulation],
  ['PARETO_VIEW', RoutePareto],
  ['SIN_STOCK', StockAlerts],
  ['CRM_VIEW', RouteCrm],
  ['RESUMEN', DailySummary],
]);
