/*
 * Turns the edited card form into a definition to save, or into a message for the user. Gaps are
 * filled first, then the checks run on the filled card, and the conversions to numbers, days and
 * colour ranges come last. A refusal therefore ends the work before a challenge date is read for
 * counting.
 */
import { toLocalNoon } from '@/core/calendar/calendarDates';
import { countWorkingDays } from '@/core/calendar/workingDays';
import {
  hasCustomRange,
  isCycleCard,
  type KpiCardForm,
} from '@/kpi/dashboard/card-builder/kpiCardForm';
import { normalizeColorRanges } from '@/kpi/dashboard/card-builder/normalizeColorRanges';
import { metricEntryByKey } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

export type KpiCardOutcome = { record: SysKpiDefinition } | { refusal: string };

/**
 * The order of the checks decides which message the user gets, as the first failure wins.
 * Challenge fields are looked at just for a challenge card, so leftovers on an ordinary card can't
 * block saving.
 */
function firstFault(card: KpiCardForm): string | undefined {
  if (!card.fieldKey) return 'Seleccione una métrica principal';
  if (!card.label) return 'Asigne un nombre a la tarjeta';
  if (!card.isChallenge) return undefined;
  if (!card.challengeFieldKey) return 'Seleccione la métrica del Reto';
  if (!card.challengeTitle) return 'Escriba el título que se mostrará para el Reto';
  if (!card.challengeTargetText) return 'Asigne una meta para el Reto';
  if (!card.challengeStartDate || !card.challengeDeadline) {
    return 'Seleccione las fechas de inicio y fin del Reto';
  }
  // Equal dates pass, which allows a challenge of one day.
  if (card.challengeStartDate > card.challengeDeadline) {
    return 'La fecha inicial del Reto no puede ser posterior a la fecha final';
  }
  return undefined;
}

/**
 * Needs both dates, so it is called after `firstFault` has passed and for challenge cards alone.
 */
const challengeDays = (card: KpiCardForm) =>
  countWorkingDays(
    toLocalNoon(card.challengeStartDate),
    toLocalNoon(card.challengeDeadline),
    card.challengeIncludeSaturdays,
    card.challengeExcludedDates,
  );

/** The definition to save, or the first thing that is missing. A domain tab empties the key: then the stored one holds. */
export function buildKpiCardRecord(form: KpiCardForm, storedKey = ''): KpiCardOutcome {
  const fieldKey = form.fieldKey || storedKey;
  // A label of blanks trims to '' and takes the metric's catalogue name, so the label check fails
  // only when the catalogue has none either.
  const card: KpiCardForm = {
    ...form,
    fieldKey,
    label: form.label.trim() || (metricEntryByKey(fieldKey)?.l ?? ''),
    challengeTitle: form.challengeTitle.trim(),
  };
  const refusal = firstFault(card);
  if (refusal) return { refusal };

  // Both target texts are taken out so that they don't reach the record, which holds them as
  // numbers. An empty `id` is left out altogether, which keeps a new card without that field.
  const { id, targetText, challengeTargetText, ...fields } = card;
  return {
    record: {
      ...fields,
      ...(id ? { id } : {}),
      ...(!hasCustomRange(card) && { customStartDate: '', customEndDate: '' }),
      type: fieldKey === 'meta_mensual' ? 'CURRENCY' : card.type,
      targetValue: isCycleCard(card) ? 0 : Number(targetText),
      fixedColor: card.cardIconColor,
      dynamicColorRanges: normalizeColorRanges(card.dynamicColorRanges, card.dynamicColorMode),
      challengeTargetValue: Number(challengeTargetText),
      challengeColor: card.cardIconColor,
      challengeTotalDays: card.isChallenge ? challengeDays(card) : card.challengeTotalDays,
      challengeUseManualDates: false,
      challengeSelectedDates: [],
    },
  };
}
