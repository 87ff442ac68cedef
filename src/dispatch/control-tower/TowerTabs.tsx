import { type ReactNode, useEffect, useRef } from 'react';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { usePermissions } from '@/core/permissions/usePermissions';
import {
  type ControlTowerView,
  useControlTower,
} from '@/dispatch/control-tower/controlTowerContext';
import { DispatchIcon, type DispatchIconName } from '@/dispatch/control-tower/DispatchIcon';
import { DispatchSearch } from '@/dispatch/control-tower/DispatchSearch';
import { isTravelView } from '@/dispatch/control-tower/dispatchableOrders';
import { TOWER_VIEWS } from '@/dispatch/control-tower/towerViews';
import { useDragScroll } from '@/dispatch/control-tower/useDragScroll';
import styles from './TowerTabs.module.css';

interface TowerTab {
  view: ControlTowerView;
  label: string;
  permission?: PermissionId;
}

const TABS: readonly TowerTab[] = [
  { view: 'NUEVO_DESPACHO', label: 'Urbano', permission: 'entregas:crear_manifiesto' },
  { view: 'DESPACHO_VIAJERO', label: 'Viajero', permission: 'entregas:crear_manifiesto' },
  { view: 'NOVEDADES', label: 'Novedades', permission: 'entregas:editar' },
  { view: 'HISTORIAL', label: 'Historial' },
];

interface TabButtonProps {
  icon: DispatchIconName;
  color: string;
  isActive: boolean;
  title?: string;
  onPress(): void;
  children: ReactNode;
}

function TabButton({ icon, color, isActive, title, onPress, children }: TabButtonProps) {
  const accent = { '--seg-accent': color };
  return (
    <button
      type="button"
      className={isActive ? 'seg-nav-btn active' : 'seg-nav-btn'}
      style={accent}
      title={title}
      aria-current={isActive ? 'true' : undefined}
      onClick={onPress}
    >
      <DispatchIcon name={icon} />
      {children}
    </button>
  );
}

/** Leads from one view of the control tower to another. */
export function TowerTabs() {
  const tower = useControlTower();
  const { view, switchTab, pendingIncidents } = tower;
  const { has } = usePermissions();
  const barRef = useRef<HTMLElement>(null);
  useDragScroll(barRef);

  const openTab = TOWER_VIEWS[view].tab;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another open tab may lie out of view
  useEffect(() => {
    const bar = barRef.current;
    const active = bar?.querySelector<HTMLElement>('.active');
    if (bar && active) {
      bar.scrollLeft =
        active.offsetLeft - bar.offsetLeft - (bar.clientWidth - active.offsetWidth) / 2;
    }
  }, [openTab]);

  const settingsView = isTravelView(view) ? 'CONFIG_VIAJERO' : 'CONFIG_URBANO';
  const isDispatch = openTab === 'NUEVO_DESPACHO' || openTab === 'DESPACHO_VIAJERO';
  return (
    <nav ref={barRef} className="seg-nav" aria-label="Entregas">
      {TABS.filter(({ permission }) => !permission || has(permission)).map((tab) => (
        <TabButton
          key={tab.view}
          icon={TOWER_VIEWS[tab.view].icon}
          color={TOWER_VIEWS[tab.view].color}
          isActive={tab.view === openTab}
          onPress={() => switchTab(tab.view)}
        >
          {tab.label}
          {tab.view === 'NOVEDADES' && pendingIncidents.length ? (
            <span className="count">{pendingIncidents.length}</span>
          ) : null}
        </TabButton>
      ))}
      {view === 'MOVIMIENTO_MANIFIESTO' && tower.openManifest && !tower.isNarrow ? (
        <TabButton
          icon="close"
          color="#dc2626"
          isActive
          title="Cerrar movimiento de manifiesto"
          onPress={tower.closeMovement}
        >
          Cerrar
        </TabButton>
      ) : null}
      {isDispatch && has('entregas:configurar_tarifas') ? (
        <TabButton
          icon="gear"
          color="#64748b"
          isActive={view === settingsView}
          onPress={() => switchTab(settingsView)}
        >
          Configurar
        </TabButton>
      ) : null}
      {isDispatch && view !== settingsView && !tower.isNarrow ? (
        <DispatchSearch className={styles.search} />
      ) : null}
    </nav>
  );
}
