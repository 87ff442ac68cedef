import type { Dispatch, SetStateAction } from 'react';
import { useEffect, useRef } from 'react';
import type { ClienteComentario } from '@/clients/log/clienteComentario';
import type { Cliente } from '@/clients/record/cliente';
import type { SetAllPedidos } from '@/core/history/useOrdersStore';
import type { AdminUser } from '@/core/users/adminUsers';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { Incentivo } from '@/kpi/dashboard/payroll/incentivo';
import type { RemuneracionRule } from '@/kpi/dashboard/payroll/remuneracionRule';
import type { MerchandiserScreenId } from '@/merchandiser/home/merchandiserScreens';
import type { CompleteVisit } from '@/merchandiser/visits/visitHandlers';
import type { Oferta } from '@/offers/record/oferta';
import { SELLER_SCROLL_CLASS } from '@/orders/card/searchHostMarkers';
import type { Pedido } from '@/orders/record/orderRecord';
import type { Producto } from '@/products/record/producto';
import type { VisitaCliente } from '@/routes/services/visitRecords';
import type { ListaPrecios, MaestroItem } from '@/settings/lists/maestroItem';
import type { Numeracion } from '@/settings/numbering/numeracion';
import { SectionErrorBoundary } from '@/shell/controls/SectionErrorBoundary';
import type { SaveCliente } from '@/shell/handlers/useClientHandlers';
import type { Sesion } from '@/shell/session/sessionRecord';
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
  setAllPedidos: SetAllPedidos;
  /** Newest first. */
  allComentarios: ClienteComentario[];
  /** False while the history is still being loaded. */
  historicalDataReady: boolean;

  formasDePago: MaestroItem[];
  segmentos: MaestroItem[];
  canales: MaestroItem[];
  motivosVisita: MaestroItem[];
  listasDePrecios: ListaPrecios[];
  /** Names. */
  empaques: string[];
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

const WITHOUT_BARS = ['DASHBOARD', 'CLIENTE', 'CREAR_CLIENTE'];

/** Home of the role category "mercaderista". */
export function MerchandiserHome(props: MerchandiserHomeProps) {
  const home = useMerchandiserHome(props);
  const { screen, returnScreen, navigate } = home.navigation;
  const hasBars = !WITHOUT_BARS.includes(screen);
  const View = isDeskView(screen) ? null : (SCREEN_VIEWS.get(screen) ?? MerchandiserDashboardTiles);
  // The order under way waits behind the client's form.
  const deskView = screen === 'CLIENTE' ? returnScreen : screen;

  const body = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every screen opens at its top
  useEffect(() => {
    body.current?.scrollTo(0, 0);
  }, [screen]);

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
