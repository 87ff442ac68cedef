/*
 * Works out what a builder's record does to the list: the definition to show, the part to write
 * and the cycles to switch off. The user's changes are first laid over the present definition.
 * Then an existing one edited in mobile order changes only its phone fields and placing, a
 * commercial cycle goes into the cycle that holds, and the rest are merged under their own id.
 */
import { changedFields } from '@/core/documents/changedFields';
import { normalizeGridSpan } from '@/kpi/dashboard/definitions/gridSpan';
import { isKpiFlagSet } from '@/kpi/dashboard/definitions/kpiFlags';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { applyMobileConfig } from '@/kpi/dashboard/grid/applyMobileConfig';
import {
  DASHBOARD_VIEWS,
  type KpiDashboardView,
  type KpiEditOrder,
  VIEW_ORDER,
} from '@/kpi/dashboard/grid/dashboardViews';
import { isCommercialCycleKpi, pickCommercialCycleKpi } from '@/kpi/engine/commercialCycle';

export interface BuilderRecordInputs {
  current: readonly SysKpiDefinition[];
  record: SysKpiDefinition;
  /** The definition with which the builder was opened; null or absent for a new one. */
  opened?: SysKpiDefinition | null;
  view: KpiDashboardView;
  editOrder: KpiEditOrder;
}

export interface MergedBuilderRecord {
  /** The definition afterwards; without an id when it is new. */
  merged: SysKpiDefinition;
  /** The part of it to write. */
  written: Partial<SysKpiDefinition>;
  /** Other commercial cycles, switched off so that one is left. */
  deactivated: SysKpiDefinition[];
}

export const CYCLE_OFF = { active: false, isCommercialCycle: false } as const;

/** The views of the cycle that holds stay when another cycle card is saved over it. */
const CYCLE_VIEW_FLAGS = [
  'showInDashboard',
  'showInInicio',
  'showInVendedorProfile',
  'showInVentasView',
] as const;

/**
 * Leaves out what belongs to the definition as a whole. If mobileConfig stayed in, each save would
 * nest the earlier phone copy inside the new one.
 */
function phoneFields(definition: SysKpiDefinition): Partial<SysKpiDefinition> {
  const { id, order, mobileOrder, createdAt, updatedAt, mobileConfig, ...fields } = definition;
  return fields;
}

function challengeFields(definition: SysKpiDefinition): Partial<SysKpiDefinition> {
  return Object.fromEntries(
    Object.entries(definition).filter(([field]) => /^(isChallenge$|challenge)/.test(field)),
  );
}

/**
 * A stored definition needs just its differences; the id is added last, so it is there even though
 * it didn't change. A new one is written whole.
 */
const partToWrite = (merged: SysKpiDefinition, stored: SysKpiDefinition | null | undefined) =>
  stored ? { ...changedFields(merged, stored), id: stored.id } : merged;

function intoHoldingCycle(
  saved: SysKpiDefinition,
  { current, record }: BuilderRecordInputs,
): MergedBuilderRecord {
  // The record is stored under the id and order of the holding cycle, if there is one: with "a"
  // holding at order 2, a new cycle card becomes "a" at order 2 rather than a second cycle.
  const holding = pickCommercialCycleKpi(current);
  // Another card that isn't a challenge itself must not wipe the challenge of the holding cycle,
  // so those fields are spread again after the saved ones.
  const keepsChallenge = holding && holding.id !== record.id && record.isChallenge !== true;
  const merged: SysKpiDefinition = {
    ...holding,
    ...saved,
    ...(keepsChallenge && challengeFields(holding)),
    id: holding?.id ?? saved.id,
    order: holding?.order ?? saved.order,
    fieldKey: 'sys_ciclo_comercial',
    isCommercialCycle: true,
    targetValue: 0,
    active: true,
  };
  for (const flag of CYCLE_VIEW_FLAGS) merged[flag] ||= isKpiFlagSet(holding?.[flag]);
  // A cycle with both fields already false is left out and causes no write; an undefined field
  // still counts as on.
  const deactivated = current
    .filter((other) => other.id && other.id !== merged.id && isCommercialCycleKpi(other))
    .filter(({ active, isCommercialCycle }) => active !== false || isCommercialCycle !== false)
    .map((other) => ({ ...other, ...CYCLE_OFF }));
  return { merged, written: partToWrite(merged, holding), deactivated };
}

/** What was changed in the builder, over the definition as the list has it now. */
function overPresent(
  { record, opened, editOrder }: BuilderRecordInputs,
  existing: SysKpiDefinition | undefined,
): SysKpiDefinition {
  // Comparing with the opened snapshot keeps changes made meanwhile: if the user edits the label
  // while targetValue changes in the list, both new values survive. A new or vanished definition
  // has no such base, so its record is taken whole.
  if (!opened || !existing) return record;
  const present = applyMobileConfig(existing, editOrder === 'mobile');
  return { ...present, ...changedFields(record, opened) };
}

/** What saving a builder's record changes; writes nothing. */
export function mergeBuilderRecord(given: BuilderRecordInputs): MergedBuilderRecord {
  const { current, view, editOrder } = given;
  const existing = given.record.id ? current.find(({ id }) => id === given.record.id) : undefined;
  const record = overPresent(given, existing);
  const input = { ...given, record };
  // An existing definition keeps its place whatever the record says. A new one without an order
  // goes to the end: in a list of 7 it gets order 7.
  const order = existing?.order ?? record.order ?? current.length;
  const placing = {
    mobileOrder: record.mobileOrder ?? existing?.mobileOrder ?? order,
    hideOnMobile: Boolean(record.hideOnMobile ?? existing?.hideOnMobile),
    hideOnDesktop: Boolean(record.hideOnDesktop ?? existing?.hideOnDesktop),
  };

  // Desktop values stay untouched here, apart from the placing fields, which both orders share. A
  // new definition passes on to the full merge, as it has no desktop values yet.
  if (existing && editOrder === 'mobile') {
    const mobileConfig = { ...existing.mobileConfig, ...phoneFields(record) };
    const written = { id: existing.id, mobileConfig, ...placing };
    return { merged: { ...existing, ...written }, written, deactivated: [] };
  }

  const gridSpan = normalizeGridSpan(record.gridSpan);
  const merged: SysKpiDefinition = { ...existing, ...record, gridSpan, order, ...placing };
  // The view in which it is saved is switched on, so the card can't vanish from there; the other
  // flags follow the record.
  for (const other of VIEW_ORDER) {
    const { flag } = DASHBOARD_VIEWS[other];
    merged[flag] = other === view || isKpiFlagSet(record[flag]);
  }
  // Just new definitions get here in mobile order. The phone copy is taken after the flags are
  // set, so that it contains them too.
  if (editOrder === 'mobile') merged.mobileConfig = phoneFields(merged);
  if (isCommercialCycleKpi(merged)) return intoHoldingCycle(merged, input);
  return { merged, written: partToWrite(merged, existing), deactivated: [] };
}
