/*
 * Converts the rule of a visit reason between the stored item and the form. readVisitRule turns
 * stored numbers into text and applyVisitRule turns them back; both fall back on the profile that
 * getVisitReasonProfile gives for the item's name. RULE_NUMBERS drives the two conversions as well
 * as the inputs, so the numbers are handled alike throughout.
 */
import type { MaestroItem } from '@/core/records/maestroItem';
import { getVisitReasonProfile } from '@/core/rules/visitPriority';

interface RuleNumber {
  /**
   * These names are keys of both the stored item and the draft, which lets the loops below copy by
   * name.
   */
  field:
    | 'kpiPrioridad'
    | 'diasSinCompraMin'
    | 'diasSinCompraMax'
    | 'compras12MesesMin'
    | 'visitasSinPedidoMin';
  label: string;
  placeholder: string;
}

export const RULE_NUMBERS: readonly RuleNumber[] = [
  { field: 'kpiPrioridad', label: 'Prioridad', placeholder: '1' },
  { field: 'diasSinCompraMin', label: 'Días sin compra mín.', placeholder: '90' },
  { field: 'diasSinCompraMax', label: 'Días sin compra máx.', placeholder: '179' },
  { field: 'compras12MesesMin', label: 'Compras 12 meses mín.', placeholder: '3' },
  { field: 'visitasSinPedidoMin', label: 'Visitas sin pedido mín.', placeholder: '2' },
];

/** The rule as it stands in the form: numbers as typed. */
export interface VisitRuleDraft extends Record<RuleNumber['field'], string> {
  usarFrecuenciaCliente: boolean;
  kpiBgColor: string;
  kpiTextColor: string;
}

export const EMPTY_VISIT_RULE: VisitRuleDraft = {
  kpiPrioridad: '',
  diasSinCompraMin: '',
  diasSinCompraMax: '',
  compras12MesesMin: '',
  visitasSinPedidoMin: '',
  usarFrecuenciaCliente: false,
  kpiBgColor: '#D1FAE5',
  kpiTextColor: '#065F46',
};

/** What the reason lacks comes from the rule that its name has by itself. */
export function readVisitRule(item: MaestroItem): VisitRuleDraft {
  const builtIn = getVisitReasonProfile(item.nombre);
  // A copy, because the loop writes to it and the shared empty rule must stay as it is.
  const draft = { ...EMPTY_VISIT_RULE };
  // `??` lets a stored 0 through as "0"; the profile steps in for missing values only.
  for (const { field } of RULE_NUMBERS) draft[field] = String(item[field] ?? builtIn[field] ?? '');
  draft.usarFrecuenciaCliente =
    item.usarFrecuenciaCliente ?? builtIn.usarFrecuenciaCliente ?? false;
  // Here `||` is used, so that an empty colour also falls back: first to the profile, then to the
  // default.
  draft.kpiBgColor = item.kpiBgColor || builtIn.kpiBgColor || draft.kpiBgColor;
  draft.kpiTextColor = item.kpiTextColor || builtIn.kpiTextColor || draft.kpiTextColor;
  return draft;
}

/**
 * `Number('')` is 0, so the trim test is needed to tell an empty field from a typed zero. "90"
 * gives 90, "0" gives 0, and '' or "abc" gives undefined.
 */
function readNumber(text: string): number | undefined {
  const number = Number(text);
  return text.trim() && Number.isFinite(number) ? number : undefined;
}

/** Conditions left empty come from the rule that the item's name has by itself, else the item has none. */
export function applyVisitRule(
  item: MaestroItem,
  draft: VisitRuleDraft,
  isNew: boolean,
): MaestroItem {
  const builtIn = getVisitReasonProfile(item.nombre);
  // Works on a copy. The profile can switch on the client frequency for a new item alone; for an
  // existing one an unticked box stays off.
  const changed: MaestroItem = {
    ...item,
    usarFrecuenciaCliente:
      draft.usarFrecuenciaCliente || (isNew && (builtIn.usarFrecuenciaCliente ?? false)),
    kpiBgColor: draft.kpiBgColor,
    kpiTextColor: draft.kpiTextColor,
  };
  for (const { field } of RULE_NUMBERS) {
    // With an empty field and 90 in the profile, 90 is stored; a typed 0 is kept as 0.
    const value = readNumber(draft[field]) ?? builtIn[field];
    // Removes the key left over from the copied item, so that a cleared condition does not survive
    // with its former value.
    if (value === undefined) delete changed[field];
    else changed[field] = value;
  }
  return changed;
}
