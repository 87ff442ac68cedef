/*
 * Draws the two navigation bars of the merchandiser's home from constant lists of shortcuts. Both
 * bars hand their list to one shared component, which draws a button for each entry and reports
 * the chosen screen through `onNavigate`. The bars keep no state: the current screen comes in as a
 * prop, and the top bar also drops the returns tab for users without that right.
 */
import {
  CalendarCheck,
  ChartColumn,
  ClipboardList,
  Clock,
  FileText,
  House,
  type LucideIcon,
  RefreshCw,
  ShoppingBag,
} from 'lucide-react';
import styles from '@/seller/navigation/VendorBars.module.css';
import type { MerchandiserScreenId } from './merchandiserScreens';

interface Shortcut {
  to: MerchandiserScreenId;
  label: string;
  /**
   * Gives the full word where the label is shortened, as with "Hist." and "Historial"; without it
   * the button gets no title attribute.
   */
  title?: string;
  Icon: LucideIcon;
}

const MERCHANDISER_TOP_TABS: readonly Shortcut[] = [
  { to: 'AVANCE', label: 'AVANCE', Icon: ChartColumn },
  { to: 'VISITA', label: 'VISITA', Icon: CalendarCheck },
  { to: 'VISITA_HISTORIAL', label: 'HIST. VISITAS', Icon: ClipboardList },
  { to: 'CAMBIOS_DEVOLUCIONES', label: 'CAMBIO', Icon: RefreshCw },
];

const BOTTOM_BUTTONS: readonly Shortcut[] = [
  { to: 'DASHBOARD', label: 'Dash', title: 'Dashboard', Icon: House },
  { to: 'FACTURAR', label: 'Pedido', title: 'Pedido', Icon: ShoppingBag },
  { to: 'HISTORIAL', label: 'Hist.', title: 'Historial', Icon: Clock },
  { to: 'RESUMEN', label: 'Resumen', title: 'Resumen', Icon: FileText },
];

interface BarProps {
  /**
   * A plain string, so it may name a screen that has no button here; then no button is marked as
   * current.
   */
  screen: string;
  onNavigate(screen: MerchandiserScreenId): void;
}

/** The current screen's button works too: "VISITA" leads from a client's history back to the list. */
function Shortcuts({ list, screen, onNavigate }: BarProps & { list: readonly Shortcut[] }) {
  return list.map(({ to, label, title, Icon }) => (
    <button
      key={to}
      type="button"
      title={title}
      aria-current={to === screen ? 'page' : undefined}
      onClick={() => onNavigate(to)}
    >
      <Icon aria-hidden="true" />
      {label}
    </button>
  ));
}

export function MerchandiserTopTabs({
  canManageReturns,
  ...bar
}: BarProps & { canManageReturns: boolean }) {
  // Hides only the tab. `DeskScreen` checks the same right again, as the screen can be reached
  // without this bar.
  const tabs = MERCHANDISER_TOP_TABS.filter(
    ({ to }) => canManageReturns || to !== 'CAMBIOS_DEVOLUCIONES',
  );
  return (
    <nav className={`${styles.bar} ${styles.top}`} aria-label="Ruta y visitas">
      <Shortcuts {...bar} list={tabs} />
    </nav>
  );
}

export function MerchandiserBottomNav(bar: BarProps) {
  return (
    <nav className={`${styles.bar} ${styles.footer}`} aria-label="Pantallas principales">
      <Shortcuts {...bar} list={BOTTOM_BUTTONS} />
    </nav>
  );
}
