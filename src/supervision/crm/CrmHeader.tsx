/*
 * Draws the CRM's title bar with the tab menu, the scope switch, and the notification bell with
 * the panel it opens. The current tab and scope belong to the caller and change only through the
 * callbacks; the header itself keeps no more than whether the panel is open. Permissions, scope
 * and screen width come from the CRM screen context, so it has to be rendered inside that
 * provider.
 */
import { useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { TabMenu } from '@/controls/TabMenu';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { CountBadge } from '@/supervision/crm/controls/CountBadge';
import type { CrmIconName } from '@/supervision/crm/crmIcons';
import type { ScopeMode } from '@/supervision/crm/crmScope';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import type { CrmTab } from '@/supervision/crm/useCrmTab';
import { CrmNotificationsPanel } from '@/supervision/notifications/CrmNotificationsPanel';
import type { CrmNotificacion } from '@/supervision/notifications/crmNotificationRecord';
import { useCrmNotifications } from '@/supervision/notifications/useCrmNotifications';
import styles from './CrmHeader.module.css';

export interface CrmHeaderProps {
  tab: CrmTab;
  taskAlerts: number;
  onChooseTab(tab: CrmTab): void;
  onChooseMode(mode: ScopeMode): void;
  /** Hears of the place for the tasks' toolbar, which a narrow screen has while that tab shows. */
  onToolbarSlot(slot: HTMLElement | null): void;
}

/** One of the keys is enough. */
const TAB_BUTTONS: readonly {
  /**
   * Not every CrmTab has an entry here: COTIZACIONES has none, so the menu draws no button for it.
   */
  id: CrmTab;
  label: string;
  icon: CrmIconName;
  keys: PermissionId[];
}[] = [
  { id: 'DASHBOARD', label: 'Dashboard', icon: 'barChart', keys: ['crm:ver', 'tareas:ver'] },
  { id: 'TAREAS', label: 'Tareas', icon: 'clipboard', keys: ['tareas:ver'] },
  {
    id: 'PLAN_ACCION',
    label: 'Estrategias y Planes',
    icon: 'clipboard',
    keys: ['ofertas:ver', 'incentivos:ver', 'crm:campanas_gestionar'],
  },
  { id: 'PIPELINE', label: 'Pipeline', icon: 'trendingUp', keys: ['crm:ver'] },
  { id: 'OPORTUNIDADES', label: 'Oportunidades', icon: 'gem', keys: ['crm:ver'] },
  { id: 'ACTIVIDADES', label: 'Actividades', icon: 'clipboardCheck', keys: ['crm:ver'] },
];

export function CrmHeader({
  tab,
  taskAlerts,
  onChooseTab,
  onChooseMode,
  onToolbarSlot,
}: CrmHeaderProps) {
  const { write, scopeMode, isMobile } = useCrmScreen();
  const { noLeidasCount } = useCrmNotifications();
  const [isPanelOpen, setIsPanelOpen] = useState(false);

  // 99 alerts stay the number 99, while 100 become '99+'. The `as const` keeps the literal type,
  // which would otherwise widen to any string.
  const taskCount = taskAlerts > 99 ? ('99+' as const) : taskAlerts;
  // With 'tareas:ver' alone, for example, a user gets Dashboard and Tareas. The order of
  // TAB_BUTTONS is kept, and tabs other than TAREAS carry a count of 0.
  const tabs = TAB_BUTTONS.filter(({ keys }) => keys.some((key) => write.has(key))).map(
    ({ id, label, icon }) => ({
      id,
      label,
      icon: <CrmIcon name={icon} size={14} />,
      count: id === 'TAREAS' ? taskCount : 0,
    }),
  );
  // A notification that is not about a task, or that names no record, changes nothing and leaves
  // the panel open.
  const follow = ({ entidadTipo, entidadId }: CrmNotificacion) => {
    if (entidadTipo !== 'TAREA' || !entidadId) return;
    setIsPanelOpen(false);
    onChooseTab('TAREAS');
  };
  // Without a scope mode this is no button at all. The same element is placed in one of two spots
  // below: among the tools on a narrow screen, after the tab menu otherwise.
  const scopeButton = scopeMode && (
    <button
      className="btn small secondary"
      type="button"
      onClick={() => {
        // Changing the scope also brings the activities tab to the front. The button's label names
        // the scope the press leads to: under MINE it reads 'Equipo' and switches to TEAM.
        onChooseTab('ACTIVIDADES');
        onChooseMode(scopeMode === 'MINE' ? 'TEAM' : 'MINE');
      }}
    >
      {scopeMode === 'MINE' ? 'Equipo' : 'Mi actividad'}
    </button>
  );

  // The toolbar section's ref hands its element to the caller when it mounts and null when it
  // goes, so leaving the tasks tab or the narrow layout takes the slot back. The callback should
  // keep its identity between renders, as a state setter does; React calls a new ref function
  // again, after giving the old one null.
  return (
    <>
      <ScreenHeader
        icon={<CrmIcon name="crm" />}
        color="#7C3AED"
        title="CRM"
        subtitle={scopeMode ? 'Seguimiento diario' : 'Gestión inteligente'}
      >
        {isMobile && (
          <div className={styles.tools}>
            {scopeButton}
            {tab === 'TAREAS' && (
              <section
                ref={onToolbarSlot}
                id="crm-mobile-task-toolbar"
                aria-label="Acciones de tareas"
              />
            )}
          </div>
        )}
        <div className={styles.tabBar}>
          <button
            className={`btn small ${styles.bell} ${noLeidasCount > 0 ? 'secondary' : ''}`}
            type="button"
            aria-label="Notificaciones CRM"
            title="Notificaciones CRM"
            aria-expanded={isPanelOpen}
            onClick={() => setIsPanelOpen(!isPanelOpen)}
          >
            <CrmIcon name="bell" />
            <CountBadge count={noLeidasCount} most={9} />
          </button>
          <TabMenu tabs={tabs} active={tab} onSelect={onChooseTab} label="Secciones del CRM" />
          {!isMobile && scopeButton}
        </div>
      </ScreenHeader>
      {isPanelOpen && (
        <CrmNotificationsPanel onClose={() => setIsPanelOpen(false)} onNotificationClick={follow} />
      )}
    </>
  );
}
