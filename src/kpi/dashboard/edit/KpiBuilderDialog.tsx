/*
 * Picks the builder for what is open in the edit mode and passes it the callbacks for saving and
 * cancelling. Nothing is drawn until a builder is open and the builders' code has arrived, so one
 * opened during the fetch appears by itself when that ends.
 */
import type { KpiCardBuilderProps } from '@/kpi/dashboard/card-builder/KpiCardBuilder';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiEditMode } from '@/kpi/dashboard/edit/useKpiEditMode';
import type { KpiDashboardView } from '@/kpi/dashboard/grid/dashboardViews';

export interface KpiBuilderDialogProps
  extends Pick<KpiCardBuilderProps, 'adminUsers' | 'remuneracionRules'> {
  edit: KpiEditMode;
  view: KpiDashboardView;
}

const NEW_CARD = { targetRole: 'ALL', context: 'VENDEDOR' };

const NEW_CARDS: Partial<Record<KpiDashboardView, Partial<SysKpiDefinition>>> = {
  CLIENT: { targetRole: 'CLIENT', context: 'CLIENT' },
  vendedor: { ...NEW_CARD, targetRole: 'vendedor' },
};

/** The builder that is open, if any. */
export function KpiBuilderDialog({ edit, view, ...lists }: KpiBuilderDialogProps) {
  const { builder, builders } = edit;
  if (!builder || !builders) return null;
  const { KpiCardBuilder, KpiChartBuilder } = builders;
  const outcomes = { onSave: edit.saveFromBuilder, onCancel: edit.closeBuilder };
  if (builder.kind === 'CHART') {
    return <KpiChartBuilder chart={builder.definition} {...outcomes} />;
  }
  // A stored definition wins, then the preset of the view, then NEW_CARD: a new card on the CLIENT
  // view starts with role and context CLIENT.
  const kpi = builder.definition ?? NEW_CARDS[view] ?? NEW_CARD;
  return <KpiCardBuilder kpi={kpi} initialContext={view} {...lists} {...outcomes} />;
}
