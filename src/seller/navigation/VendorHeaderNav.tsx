/*
 * Draws the header bar, which fades and slides in as `revealProgress` rises. Its buttons open a
 * screen through leadsTo, except the client's KPI, which calls onClientKpi and needs a selected
 * client.
 */
import { CalendarCheck, ChartColumn, CircleX, Gauge, RefreshCw } from 'lucide-react';
import type { SellerScreenId } from '@/seller/controller/sellerController';
import { NavButton } from './NavButton';
import styles from './VendorBars.module.css';

export interface VendorHeaderNavProps {
  onNavigate(screen: SellerScreenId): void;
  currentScreen: string;
  hasSelectedClient: boolean;
  onClientKpi(): void;
  /** How much of the bar shows, 0 to 1. */
  revealProgress: number;
  canManageReturns: boolean;
}

/** A bar that shows less than this lets taps through to the screen. */
const TAPPABLE_FROM = 0.45;

/** Shortcuts about the selected client and the day's route. */
export function VendorHeaderNav(props: VendorHeaderNavProps) {
  const { currentScreen, hasSelectedClient, revealProgress: shown } = props;
  // Takes the mark and the press from one screen id, so a button can't be marked for one screen
  // and lead to another.
  const leadsTo = (screen: SellerScreenId) => ({
    isCurrent: screen === currentScreen,
    onPress: () => props.onNavigate(screen),
  });
  // At 0.4 the bar is inert, has opacity 0.4 and sits 7 px higher, as 12 × 0.6 is rounded; from
  // 0.45 on it takes taps. `data-whole` exists at exactly 1 only, because undefined leaves the
  // attribute out.
  return (
    <nav
      className={`${styles.bar} ${styles.top}`}
      aria-label="Cliente y ruta"
      inert={shown < TAPPABLE_FROM}
      data-whole={shown === 1 || undefined}
      style={{ opacity: shown, translate: `0 ${-Math.round(12 * (1 - shown))}px` }}
    >
      <NavButton label="AVANCE" icon={ChartColumn} {...leadsTo('RUTA_KPI')} />
      <NavButton
        label="KPI"
        icon={Gauge}
        title={
          hasSelectedClient ? 'KPI del cliente seleccionado' : 'Selecciona un cliente de la ruta'
        }
        disabled={!hasSelectedClient}
        isCurrent={currentScreen === 'CLIENTE_KPI_FACTURACION'}
        onPress={props.onClientKpi}
      />
      <NavButton label="NO VENTA" icon={CircleX} {...leadsTo('REGISTRAR_NO_VENTA')} />
      {props.canManageReturns && (
        <NavButton label="CAMBIO" icon={RefreshCw} {...leadsTo('CAMBIOS_DEVOLUCIONES')} />
      )}
      <NavButton label="VISITA" icon={CalendarCheck} {...leadsTo('VISITA')} />
    </nav>
  );
}
