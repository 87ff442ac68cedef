/*
 * Lays out the merchandiser's home: top tabs, a scrolling body and a bottom bar around the current
 * screen. `useMerchandiserHome` turns the props into the navigation and policy that the screens
 * share through `home`. Desk views are drawn by `DeskScreen`, other screens by a lookup in
 * `SCREEN_VIEWS`. The desk can stay mounted but hidden behind the client form, which is how an
 * unfinished order survives a look at the client.
 */
import type { Dispatch, SetStateAction } from 'react';
import { useEffect, useRef } from 'react';
import type { SaveCliente } from '@/controls/app/handlerTypes';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { ShowSavedOrder } from '@/core/history/useOrdersStore';
import type { Cliente } from '@/core/records/cliente';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { Incentivo } from '@/core/records/incentivo';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import type { Numeracion } from '@/core/records/numeracion';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Sesion } from '@/core/users/sessionRecord';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { MerchandiserScreenId } from '@/merchandiser/home/merchandiserScreens';
import type { CompleteVisit } from '@/merchandiser/visits/visitHandlers';
import type { Oferta } from '@/offers/record/oferta';
import { SELLER_SCROLL_CLASS } from '@/orders/card/searchHostMarkers';
import { DeskScreen } from './DeskScreen';
import { MerchandiserBottomNav, MerchandiserTopTabs } from './MerchandiserBars';
import { MerchandiserDashboardTiles } from './MerchandiserDashboardTiles';
import styles from './MerchandiserHome.module.css';
import { isDeskView } from './merchandiserScreens';
import { SCREEN_VIEWS } from './screenViews';
import { useMerchandiserHome } from './useMerchandiserHome';

export interface MerchandiserHomeProps {
  session: Sesion;
  adminUsers: AdminUser[];
  clientes: Cliente[];
  catalogo: Producto[];
  ofertas: Oferta[];

  allVisitas: VisitaCliente[];
  allPedidos: Pedido[];
  /**
   * Called by the desk after each successful save with the stored order and its version.
   */
  onPedidoGuardado: ShowSavedOrder;
  /** Newest first. */
  allComentarios: ClienteComentario[];

  formasDePago: MaestroItem[];
  segmentos: MaestroItem[];
  canales: MaestroItem[];
  motivosVisita: MaestroItem[];
  /**
   * The desk picks the price list that the chosen client's `lista_precios` points to.
   */
  listasDePrecios: ListaPrecios[];
  /** Names. */
  empaques: string[];
  /**
   * The desk previews the next invoice number from the first active entry.
   */
  numeraciones: Numeracion[];
  /** Memory only. */
  setNumeraciones: Dispatch<SetStateAction<Numeracion[]>>;

  kpis: SysKpiDefinition[];
  setKpis: (kpis: SysKpiDefinition[]) => void;
  remuneracionRules: RemuneracionRule[];
  achievements: Incentivo[];

  onCompleteVisit: CompleteVisit;
  onSaveCliente: SaveCliente;
  /** Told of the client whose indicators open. */
  onViewClientKpi: (clientCode: string) => void;

  /** Told of every change of screen. */
  setMercaderistaCurrentScreen: (screen: MerchandiserScreenId) => void;
  /** The screen shown; the App holds it, since the back gesture moves it too. */
  currentScreenExternal: string;
}

/**
 * These screens fill the page without tabs or bottom bar, so they need their own way out: the
 * dashboard has its tiles and the client form its close button.
 */
const WITHOUT_BARS = ['DASHBOARD', 'CLIENTE', 'CREAR_CLIENTE'];

/** Home of the role category "mercaderista". */
export function MerchandiserHome(props: MerchandiserHomeProps) {
  const home = useMerchandiserHome(props);
  const { screen, returnScreen, navigate } = home.navigation;
  const hasBars = !WITHOUT_BARS.includes(screen);
  // Null for desk views, which have their own branch below. The screen name is a free string from
  // outside, so one without an entry falls back to the dashboard tiles.
  const View = isDeskView(screen) ? null : (SCREEN_VIEWS.get(screen) ?? MerchandiserDashboardTiles);
  // The order under way waits behind the client's form.
  const deskView = screen === 'CLIENTE' ? returnScreen : screen;

  const body = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every screen opens at its top
  useEffect(() => {
    // All screens share this one scrolling element, so the previous screen's position would
    // otherwise carry over.
    body.current?.scrollTo(0, 0);
  }, [screen]);

  // On CLIENTE both branches may draw. Opened from FACTURAR, `returnScreen` is FACTURAR, so the
  // desk stays mounted in a hidden div while the form shows. The desk's error boundary has no key,
  // so going from SUGERIDO to FACTURAR keeps the same order. The other boundary is keyed by
  // screen, so an error on one screen is cleared on moving to the next.
  return (
    <div className={styles.home} data-screen={screen} data-bars={hasBars || undefined}>
      {hasBars && (
        <MerchandiserTopTabs
          screen={screen}
          onNavigate={navigate}
          canManageReturns={home.policy.canManageReturns}
        />
      )}
      <main ref={body} className={`${SELLER_SCROLL_CLASS} ${styles.body}`}>
        {isDeskView(deskView) && (
          <div hidden={screen === 'CLIENTE'}>
            <SectionErrorBoundary name="Pedido">
              <DeskScreen home={home} view={deskView} />
            </SectionErrorBoundary>
          </div>
        )}
        {View && (
          <SectionErrorBoundary key={screen} name={screen}>
            <View home={home} />
          </SectionErrorBoundary>
        )}
      </main>
      {hasBars && <MerchandiserBottomNav screen={screen} onNavigate={navigate} />}
    </div>
  );
}
