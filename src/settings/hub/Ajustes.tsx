/*
 * Draws the settings hub: a grid of cards, or the view of the card that was opened. The navigation
 * hook says which view is open, and the permissions of its card are checked here again, since a
 * view can also come from the browser history and not from a click on the grid.
 */
import { Suspense } from 'react';
import { AccessDenied } from '@/controls/AccessDenied';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { ViewIcon } from '@/controls/ViewIcon';
import { roleIdHasAnyPermission } from '@/core/permissions/permissionPolicy';
import { AjustesView } from '@/settings/hub/AjustesView';
import { AJUSTES_CARDS, type AjustesCard } from '@/settings/hub/ajustesCards';
import type { AjustesProps } from '@/settings/hub/ajustesProps';
import { GRID, useAjustesNavigation } from '@/settings/hub/useAjustesNavigation';
import styles from './Ajustes.module.css';

/**
 * These ids must match the view ids of the cards.
 */
const VIEWS_WITH_OWN_HEADER = ['KPI_CONFIG', 'SOPORTE_TICKETS'];

/** The screen "AJUSTES": a grid of cards, or the one that was opened. */
export function Ajustes(props: AjustesProps) {
  const { currentUser, roles } = props;
  const { view, open, close } = useAjustesNavigation();
  const canOpen = ({ permissions }: AjustesCard) =>
    roleIdHasAnyPermission(currentUser?.roleId, permissions, roles);
  // The grid's own id belongs to no card, so there card is undefined and isDenied stays false.
  const card = AJUSTES_CARDS.find((candidate) => candidate.view === view);
  const isDenied = card !== undefined && !canOpen(card);

  // The key gives each view a fresh error boundary; without it, an error caught in one view could
  // still cover the next. Suspense covers the views that load on demand.
  const opened = isDenied ? (
    <AccessDenied
      compact
      message="No tienes permisos para acceder a esta sección de Ajustes."
      onBack={close}
    />
  ) : (
    <SectionErrorBoundary key={view} name={card?.label ?? view}>
      <Suspense fallback={<LoadingRows />}>
        <AjustesView view={view} hub={props} onBack={close} />
      </Suspense>
    </SectionErrorBoundary>
  );
  // A denied view skips this return, so the refusal still appears below the hub's header.
  if (!isDenied && VIEWS_WITH_OWN_HEADER.includes(view)) return opened;

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="AJUSTES" size={20} />}
        title="Ajustes"
        subtitle={card?.label ?? 'Configuración general del sistema'}
      />
      {view === GRID ? (
        <div className={styles.grid}>
          {AJUSTES_CARDS.filter(canOpen).map(({ view: id, label, description, icon: Icon }) => (
            <button key={id} className={styles.card} type="button" onClick={() => open(id)}>
              <Icon aria-hidden="true" />
              <span>
                <strong>{label}</strong>
                <small>{description}</small>
              </span>
            </button>
          ))}
        </div>
      ) : (
        opened
      )}
    </div>
  );
}
