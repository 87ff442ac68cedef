/*
 * Puts together the deliverer's home and picks the one screen that is visible. The record from
 * `useDelivererHome` feeds the hooks for checkout, route start and day close, and is handed with
 * their results to the screens. A checkout view covers the chosen tab; otherwise the tab itself is
 * shown. The load state chooses between placeholder rows, a failure with a retry and the screen,
 * while the tab bar stays in place throughout.
 */
import { lazy, type ReactNode, Suspense, useEffect, useRef } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { Cliente } from '@/core/records/cliente';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Sesion } from '@/core/users/sessionRecord';
import { CheckoutView } from '@/deliverer/checkout/CheckoutView';
import { ServiceRatingView } from '@/deliverer/checkout/ServiceRatingView';
import { useDeliveryCheckout } from '@/deliverer/checkout/useDeliveryCheckout';
import { DeliveryProgressTab } from '@/deliverer/day/DeliveryProgressTab';
import { computeDeliveryDayStats } from '@/deliverer/day/deliveryDayStats';
import { useDayClose } from '@/deliverer/day/useDayClose';
import styles from '@/deliverer/home/DelivererHome.module.css';
import { DelivererTabBar } from '@/deliverer/home/DelivererTabBar';
import type { DelivererTab, DelivererView } from '@/deliverer/home/delivererHome';
import { LOAD_FAILURE } from '@/deliverer/home/delivererPanel';
import { useDelivererHome } from '@/deliverer/home/useDelivererHome';
import { AssignedManifestsTab } from '@/deliverer/route/AssignedManifestsTab';
import { DeliveryRouteTab } from '@/deliverer/route/DeliveryRouteTab';
import { useRouteStart } from '@/deliverer/route/useRouteStart';
import { DelivererClientTab } from '@/deliverer/tabs/DelivererClientTab';
import { DelivererIncentivesTab } from '@/deliverer/tabs/DelivererIncentivesTab';

export interface EntregadorProps {
  session: Sesion;
  allPedidos: Pedido[];
  /** The order as the App's store holds it. */
  obtenerPedidoPorIdLocal(id: string): Pedido | undefined;
  clientes: Cliente[];
  formasDePago: MaestroItem[];
  segmentos: MaestroItem[];
  listasDePrecios: ListaPrecios[];
  canales: MaestroItem[];
  adminUsers: AdminUser[];
}

/**
 * `MANIFIESTO_VIEW` is left out because it is no screen of its own: it means that the current tab
 * shows. The record of screens below must therefore have an entry for each tab and each remaining
 * view.
 */
type Screen = DelivererTab | Exclude<DelivererView, 'MANIFIESTO_VIEW'>;

/**
 * Loaded when a map is first opened; until it arrives, the `Suspense` around it shows nothing.
 */
const MapModal = lazy(() => import('@/maps/MapModal'));

/** The deliverer's home. Another user starts with nothing of the one before. */
export function Entregador(props: EntregadorProps) {
  // A key resets only the component that carries it, so the hooks with the user's state have to
  // live in this inner component and not here.
  return <DelivererScreens key={props.session.user} {...props} />;
}

function DelivererScreens(props: EntregadorProps) {
  const home = useDelivererHome(props);
  // One calculation for the route, the progress, the incentives and the day close, so that they
  // work with the same figures.
  const stats = computeDeliveryDayStats(home.stops, home.activeManifest);
  // These outlive a change of tab, so that nothing is sent twice.
  const checkout = useDeliveryCheckout(home);
  const start = useRouteStart(home);
  const close = useDayClose(home, stats);
  // With the tab `ENTREGA` and the view `CHECKOUT_ITEMS` the checkout shows; once the view is
  // `MANIFIESTO_VIEW` again, the tab `ENTREGA` returns.
  const screen: Screen = home.view === 'MANIFIESTO_VIEW' ? home.tab : home.view;

  const frame = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each screen begins at its top
  useEffect(() => {
    // Either the landing element around this one or the window may be what scrolls, so both are
    // set back; without such an element the first call is skipped.
    frame.current?.closest('.authenticated-mobile-landing')?.scrollTo(0, 0);
    window.scrollTo(0, 0);
  }, [screen]);

  // Elements are made for all screens, but only the selected one is mounted. The error boundary is
  // keyed by the screen, so a change of screen clears an earlier failure and drops state kept
  // inside the old screen.
  const screens: Record<Screen, ReactNode> = {
    INICIO: <AssignedManifestsTab home={home} start={start} />,
    ENTREGA: (
      <DeliveryRouteTab home={home} stats={stats} close={close} onDeliver={checkout.openCheckout} />
    ),
    AVANCE: <DeliveryProgressTab home={home} stats={stats} />,
    CLIENTE: <DelivererClientTab home={home} lists={props} />,
    INCENTIVOS: <DelivererIncentivesTab home={home} stats={stats} />,
    CHECKOUT_ITEMS: <CheckoutView home={home} checkout={checkout} />,
    ENCUESTA_NPS: <ServiceRatingView home={home} checkout={checkout} />,
  };

  return (
    <div ref={frame} className={styles.home}>
      {home.loadState === 'loading' && <LoadingRows />}
      {home.loadState === 'failed' && (
        <LoadFailure message={LOAD_FAILURE} onRetry={home.loadDelivererPanel} />
      )}
      {home.loadState === 'loaded' && (
        <SectionErrorBoundary key={screen} name={home.tab}>
          {screens[screen]}
          {home.mapClient && (
            <Suspense>
              <MapModal
                mode="view"
                client={home.mapClient}
                onClose={() => home.setMapClient(null)}
              />
            </Suspense>
          )}
        </SectionErrorBoundary>
      )}
      <DelivererTabBar
        tab={home.tab}
        onOpen={(tab) => {
          // The map is drawn beside the screen and the incident is kept in the checkout hook, so
          // neither goes away merely because another tab opens.
          checkout.closeIncident();
          home.setMapClient(null);
          home.openTab(tab);
        }}
      />
    </div>
  );
}
