/*
 * Draws the footer bar with shortcuts to the seller's main screens. A press hands the shortcut's
 * screen id to onNavigate; which button is marked follows from the caller's `currentScreen`, as
 * the bar keeps no state.
 */
import { Clock, FileText, House, MapPin, ShoppingBag } from 'lucide-react';
import type { SellerScreenId } from '@/seller/controller/sellerController';
import { NavButton } from './NavButton';
import styles from './VendorBars.module.css';

export interface VendorFooterNavProps {
  onNavigate(screen: SellerScreenId): void;
  currentScreen: string;
}

/**
 * `as const` keeps the screen names literal, which lets onNavigate take them as SellerScreenId.
 * The bar follows this order.
 */
const SHORTCUTS = [
  { screen: 'DASHBOARD', label: 'DSH', title: 'Ir al Dashboard', icon: House },
  { screen: 'RUTA', label: 'RUTA', title: 'Ruta del día', icon: MapPin },
  { screen: 'REGISTRAR_VENTA', label: 'FACTURAR', title: 'Facturar', icon: ShoppingBag },
  { screen: 'PEDIDOS_CLIENTE', label: 'PEDIDOS', title: 'Mis pedidos', icon: FileText },
  { screen: 'HISTORIAL', label: 'HISTORIAL', title: 'Historial de Pedidos', icon: Clock },
] as const;

export function VendorFooterNav({ onNavigate, currentScreen }: VendorFooterNavProps) {
  // FACTURAS_ANTERIORES has no shortcut, so PEDIDOS is marked in its place. Other screens outside
  // the table mark nothing.
  const marked = currentScreen === 'FACTURAS_ANTERIORES' ? 'PEDIDOS_CLIENTE' : currentScreen;
  return (
    <nav className={`${styles.bar} ${styles.footer}`} aria-label="Pantallas principales">
      {SHORTCUTS.map(({ screen, ...look }) => (
        <NavButton
          key={screen}
          {...look}
          isCurrent={screen === marked}
          onPress={() => onNavigate(screen)}
        />
      ))}
    </nav>
  );
}
