/*
 * Lays out the edit tiles that replace the cards and connects them to one drag handler. A drop
 * travels from there to edit.drop, together with the list as it is shown.
 */
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import { cardScopeLabel } from '@/kpi/dashboard/card/cardTexts';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { KpiCardEditTile } from '@/kpi/dashboard/edit/KpiCardEditTile';
import type { KpiEditMode } from '@/kpi/dashboard/edit/useKpiEditMode';
import { useTileDrag } from '@/kpi/dashboard/edit/useTileDrag';
import type { KpiDashboardView } from '@/kpi/dashboard/grid/dashboardViews';

export interface KpiEditTilesProps {
  edit: KpiEditMode;
  /** As stored, without the phone's fields. */
  shown: readonly SysKpiDefinition[];
  view: KpiDashboardView;
  scope: CardScope;
  isPhone: boolean;
}

export function KpiEditTiles({ edit, shown, view, scope, isPhone }: KpiEditTilesProps) {
  // The shown list goes along because the new positions are counted from the order on the screen,
  // which can leave out some definitions.
  const dragOf = useTileDrag((draggedId, targetId) => edit.drop(shown, draggedId, targetId));
  const isClientContext = scope.context === 'CLIENT';
  // Definitions without an id are skipped, since the key and the tile's actions depend on it.
  return shown.map(
    (stored) =>
      stored.id && (
        <KpiCardEditTile
          key={stored.id}
          id={stored.id}
          stored={stored}
          isPhone={isPhone}
          view={view}
          scopeLabel={cardScopeLabel(isClientContext, scope.viewScope)}
          drag={isClientContext ? undefined : dragOf(stored.id)}
          edit={edit}
        />
      ),
  );
}
