/*
 * Draws the start screen's tiles from one constant table, and pressing a tile navigates to its
 * screen. The component holds no state and checks no rights.
 */
import {
  CalendarCheck,
  ChartBarDecreasing,
  ChartColumn,
  DollarSign,
  FileText,
  Gauge,
  ListChecks,
  ShoppingBag,
  Star,
  Tag,
  TriangleAlert,
  Users,
} from 'lucide-react';
import styles from '@/seller/dashboard/VendedorDashboard.module.css';
import type { MerchandiserScreenProps } from './useMerchandiserHome';

/**
 * Each row holds label, screen, icon and colour, in that order. Label and screen can differ:
 * "PEDIDO" opens SUGERIDO. The screen is also the React key, so it must not occur twice. `as
 * const` keeps the screen names as literal types, which lets the compiler check them against
 * `navigate`.
 */
const TILES = [
  ['KPI', 'KPI', Gauge, '#1d4ed8'],
  ['VISITA', 'VISITA', CalendarCheck, '#047857'],
  ['PEDIDO', 'SUGERIDO', ListChecks, '#4338ca'],
  ['SIN STOCK', 'SIN_STOCK', TriangleAlert, '#b91c1c'],
  ['FACTURAR', 'FACTURAR', ShoppingBag, '#c2410c'],
  ['AVANCE', 'AVANCE', ChartColumn, '#0e7490'],
  ['OFERTAS', 'OFERTAS', Tag, '#7e22ce'],
  ['INCENTIVOS', 'INCENTIVOS_VIEW', Star, '#a16207'],
  ['COMISIONES', 'COMISIONES_VIEW', DollarSign, '#3f6212'],
  ['RESUMEN', 'RESUMEN', FileText, '#475569'],
  ['CRM', 'CRM_VIEW', Users, '#be185d'],
  ['PARETO', 'PARETO_VIEW', ChartBarDecreasing, '#0369a1'],
] as const;

/**
 * The colour reaches the stylesheet as the custom property `--tile`, so one class can serve tiles
 * of different colours.
 */
export function MerchandiserDashboardTiles({ home }: MerchandiserScreenProps) {
  return (
    <nav className={styles.tiles} aria-label="Inicio del mercaderista">
      {TILES.map(([label, screen, Icon, colour]) => (
        <button
          key={screen}
          className="dashboard-btn"
          type="button"
          style={{ '--tile': colour }}
          onClick={() => home.navigation.navigate(screen)}
        >
          <Icon aria-hidden="true" />
          {label}
        </button>
      ))}
    </nav>
  );
}
