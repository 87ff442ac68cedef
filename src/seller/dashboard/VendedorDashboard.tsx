/*
 * Draws the seller's start page: a grid of tiles that lead to the other screens, and below it the
 * Pareto analysis of the route. The tiles come from a fixed table, and a tap passes the tile's
 * screen id to onNavigate. The analysis stands in its own error boundary, so a failure while it
 * renders leaves the tiles usable. Two measures save work: the last prepared sales are kept while
 * new ones are missing, and a hidden dashboard isn't drawn again.
 */
import {
  CalendarDays,
  ChartBarDecreasing,
  ChartColumn,
  Clock,
  DollarSign,
  FileText,
  MapPin,
  ShoppingBag,
  Star,
  Tag,
  TriangleAlert,
  Users,
} from 'lucide-react';
import { memo, useState } from 'react';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { SellerScreenId } from '@/seller/controller/sellerController';
import type { ParetoDaySale } from '@/seller/index/vendorDataIndex';
import type { RouteRowWithStatus } from '@/seller/indicators/routeRows';
import { RouteParetoAnalysis } from '@/seller/route-panels/RouteParetoAnalysis';
import styles from './VendedorDashboard.module.css';

export interface VendedorDashboardProps {
  /**
   * The lists are only handed on to the Pareto analysis; the tiles don't depend on them.
   */
  clientes: readonly Cliente[];
  allPedidos: readonly Pedido[];
  catalogo: readonly Producto[];
  displayedRoute: readonly RouteRowWithStatus[];
  /** While there are none, the last ones given stay in use. */
  preparedParetoSales?: readonly ParetoDaySale[];
  /**
   * The analysis is also shown as loading until the first prepared sales have come, whatever this
   * says.
   */
  isLoadingRoute: boolean;
  /** False while the dashboard is hidden: it then does no work. */
  isActive: boolean;
  /**
   * Called with the screen id of the tapped tile; permissions aren't checked here.
   */
  onNavigate(screen: SellerScreenId): void;
}

/** The colours are deep enough for small white words. */
const TILES = [
  { screen: 'KPI', label: 'KPI', Icon: Clock, colour: '#1d4ed8' },
  { screen: 'REGISTRAR_VENTA', label: 'FACTURAR', Icon: ShoppingBag, colour: '#c2410c' },
  { screen: 'RUTA', label: 'RUTA HOY', Icon: MapPin, colour: '#047857' },
  { screen: 'RUTA_KPI', label: 'AVANCE', Icon: ChartColumn, colour: '#0e7490' },
  { screen: 'FACTURAS_ANTERIORES', label: 'MIS PEDIDOS', Icon: CalendarDays, colour: '#4338ca' },
  { screen: 'OFERTAS', label: 'OFERTAS', Icon: Tag, colour: '#7e22ce' },
  { screen: 'SIN_STOCK', label: 'SIN STOCK', Icon: TriangleAlert, colour: '#b91c1c' },
  { screen: 'PARETO_VIEW', label: 'PARETO', Icon: ChartBarDecreasing, colour: '#0369a1' },
  { screen: 'INCENTIVOS_VIEW', label: 'INCENTIVOS', Icon: Star, colour: '#a16207' },
  { screen: 'COMISIONES_VIEW', label: 'COMISIONES', Icon: DollarSign, colour: '#3f6212' },
  { screen: 'RESUMEN', label: 'RESUMEN', Icon: FileText, colour: '#475569' },
  { screen: 'CRM_VIEW', label: 'CRM', Icon: Users, colour: '#be185d' },
] as const;

function Dashboard(props: VendedorDashboardProps) {
  const { preparedParetoSales, onNavigate } = props;
  // Holds the last sales that were given. If the prop goes from A to undefined to B, the analysis
  // sees A, A, B and doesn't fall back to its loading state in between.
  const [sales, setSales] = useState(preparedParetoSales);
  // Setting state while rendering makes React render again at once with the new value, before the
  // children are drawn. The comparison with the held sales is what ends this; without it the
  // render would repeat without end. A new array with equal contents counts as new sales.
  if (preparedParetoSales && preparedParetoSales !== sales) setSales(preparedParetoSales);

  return (
    <div className="layout-page">
      <nav className={styles.tiles} aria-label="Inicio del vendedor">
        {TILES.map(({ screen, label, Icon, colour }) => (
          <button
            key={screen}
            className="dashboard-btn"
            type="button"
            style={{ '--tile': colour }}
            onClick={() => onNavigate(screen)}
          >
            <Icon aria-hidden="true" />
            {label}
          </button>
        ))}
      </nav>
      <SectionErrorBoundary name="Pareto">
        <RouteParetoAnalysis
          displayedRoute={props.displayedRoute}
          historialPedidos={props.allPedidos}
          catalogo={props.catalogo}
          clientes={props.clientes}
          preparedSales={sales}
          isLoading={props.isLoadingRoute || !sales}
          progressiveRender
        />
      </SectionErrorBoundary>
    </div>
  );
}

/**
 * True from this function means that the render is skipped. A hidden dashboard therefore keeps its
 * old props, and the change to active draws it with the current ones. While it is active, each
 * render of the parent goes through, since the props themselves aren't compared.
 */
export const VendedorDashboard = memo(Dashboard, (_before, next) => !next.isActive);
