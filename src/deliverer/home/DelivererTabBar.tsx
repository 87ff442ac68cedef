/*
 * Draws the bottom navigation from one table of tab id, caption and icon, in the order listed. It
 * keeps no state: the open tab comes in as a prop and a tap only reports the id, so the owner has
 * to pass the new tab back for the mark to move.
 */
import { ChartColumn, House, type LucideIcon, Trophy, Truck, User } from 'lucide-react';
import type { DelivererTab } from '@/deliverer/home/delivererHome';
import styles from './DelivererHome.module.css';

const TABS: readonly [DelivererTab, string, LucideIcon][] = [
  ['INICIO', 'Inicio', House],
  ['ENTREGA', 'Entrega', Truck],
  ['AVANCE', 'Avance', ChartColumn],
  ['CLIENTE', 'Cliente', User],
  ['INCENTIVOS', 'Incentivos', Trophy],
];

export interface DelivererTabBarProps {
  tab: DelivererTab;
  onOpen(tab: DelivererTab): void;
}

export function DelivererTabBar({ tab, onOpen }: DelivererTabBarProps) {
  return (
    <nav className={styles.tabBar} aria-label="Secciones">
      {TABS.map(([id, label, Icon]) => (
        <button
          key={id}
          type="button"
          aria-current={id === tab ? 'page' : undefined}
          onClick={() => onOpen(id)}
        >
          <Icon aria-hidden="true" />
          {label}
        </button>
      ))}
    </nav>
  );
}
