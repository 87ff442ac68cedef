/*
 * Holds the state of the card builder and saves its result. Edits go into `edited`, while `form`,
 * derived from it on each render, is what the sections show and what is submitted. The two differ
 * on a total-sales card, whose target is the sum of the sales quotas. Submitting passes `form`
 * through `buildKpiCardRecord`, and either alerts the refusal or runs `onSave` as the tracked
 * action.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { showErrorAlert } from '@/core/messages/alertService';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import {
  type CardSectionProps,
  isTotalSalesCard,
  type KpiCardForm,
  loadKpiCardForm,
  targetTextOf,
} from '@/kpi/dashboard/card-builder/kpiCardForm';
import { buildKpiCardRecord } from '@/kpi/dashboard/card-builder/kpiCardRecord';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiDashboardView } from '@/kpi/dashboard/grid/dashboardViews';

export interface KpiCardFormInputs {
  /** Without `id` a new card. Read once, when the builder opens. */
  kpi: Partial<SysKpiDefinition>;
  /** The view being edited. */
  initialContext?: KpiDashboardView;
  remuneracionRules?: readonly RemuneracionRule[];
  /** Gets the finished record. The builder stays open until its host closes it. */
  onSave(record: SysKpiDefinition): void | Promise<void>;
}

export interface KpiCardFormState extends CardSectionProps {
  saving: boolean;
  /** Shows the first failed check, else hands the record to `onSave`. */
  submitKpiCard(): void;
}

function tellFailure(error: unknown): void {
  const cause = error instanceof Error ? error.message : '';
  showErrorAlert(`Error guardando KPI: ${cause || 'Desconocido'}`);
}

export function useKpiCardForm(inputs: KpiCardFormInputs): KpiCardFormState {
  const { kpi, initialContext, remuneracionRules = [], onSave } = inputs;
  const [edited, setEdited] = useState(() => loadKpiCardForm(kpi, initialContext));
  const action = useAction();

  // Quotas of 100 and 250 make a target of 350; without rules the sum is 0.
  const quotas = targetTextOf(
    remuneracionRules.reduce((sum, rule) => sum + toFiniteNumber(rule.salesQuota), 0),
  );
  // Derived instead of stored, so the target follows the rules when they change while the builder
  // is open.
  const form = isTotalSalesCard(edited) ? { ...edited, targetText: quotas } : edited;

  const change = (fields: Partial<KpiCardForm>) =>
    setEdited((before) => {
      // Built from the state before it, so two changes in one event both hold.
      const after = { ...before, ...fields };
      // Only leaving the total-sales metric needs a new target text: `edited` still holds the text
      // from before, not the quotas that were on screen. The target becomes the stored one, else
      // the quotas for a saved card, else empty for a new one.
      if (!isTotalSalesCard(before) || isTotalSalesCard(after)) return after;
      return { ...after, targetText: targetTextOf(kpi.targetValue) || (kpi.id ? quotas : '') };
    });

  const submitKpiCard = () => {
    // Keeps a second click from saving twice while the first save is under way.
    if (action.isRunning()) return;
    // The stored key stands in when the form's own key is empty.
    const outcome = buildKpiCardRecord(form, kpi.fieldKey);
    if ('refusal' in outcome) showErrorAlert(outcome.refusal);
    else void action.run(() => onSave(outcome.record), tellFailure);
  };

  return { form, change, saving: action.isBusy, submitKpiCard };
}
