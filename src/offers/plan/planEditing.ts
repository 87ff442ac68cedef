import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { changedFields } from '@/core/documents/changedFields';
import { isRecord } from '@/core/documents/fieldKinds';
import { isSameValue } from '@/core/documents/isSameValue';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import { formFromPlan, type PlanFormState } from '@/offers/plan/planForm';
import type { Oferta } from '@/offers/record/oferta';
import { readOfferBenefit } from '@/offers/record/offerBenefit';

/** A plan in the form. */
export interface PlanEditing {
  plan: Oferta;
  form: PlanFormState;
  /** The form as it was loaded. */
  opened: PlanFormState;
}

export function startEditing(plan: Oferta): PlanEditing {
  const form = formFromPlan(plan, todayLocalISODate());
  return { plan, form, opened: form };
}

/** What section editors and the benefits dialog work on: the plan with what was typed since. */
export function planWithForm(plan: Oferta, form: PlanFormState): Oferta {
  return { ...plan, ...form, id: plan.id };
}

/** The fields of `record` that are, or are not, the very values of `other`. */
function fieldsCompared(
  record: Partial<Oferta>,
  other: Partial<Oferta>,
  keep: 'same' | 'different',
) {
  const others = new Map(Object.entries(other));
  return Object.entries(record).filter(
    ([name, value]) => (others.has(name) && others.get(name) === value) === (keep === 'same'),
  );
}

/** Of what an editor hands back, only the fields that differ go into plan and form. */
export function withSectionResult(
  { plan, form, opened }: PlanEditing,
  result: Partial<Oferta>,
): PlanEditing {
  const shown = planWithForm(plan, form);
  const changes: Partial<Oferta> = Object.fromEntries(fieldsCompared(result, shown, 'different'));
  const changed = { ...shown, ...changes };
  return {
    plan: { ...plan, ...changes },
    form: {
      ...form,
      ...changes,
      ...formFromPlan(changed, todayLocalISODate()),
      fecha_inicio: changed.fecha_inicio ?? '',
    },
    opened,
  };
}

/** The benefit as it is stored by now, with the keys that were changed in the form, or taken out there. */
function benefitForUpdate(
  typed: BeneficioOferta,
  opened: BeneficioOferta,
  present: BeneficioOferta,
): BeneficioOferta {
  const merged = { ...present, ...changedFields(typed, opened) };
  const removed = Object.keys(opened).filter((key) => !(key in typed));
  return Object.fromEntries(Object.entries(merged).filter(([key]) => !removed.includes(key)));
}

type EntryKey = (entry: unknown) => string;
const idOf: EntryKey = (entry) => (isRecord(entry) && entry.id ? String(entry.id) : '');

/** The database gives members back in an order of its own. */
const contentOf: EntryKey = (entry) =>
  JSON.stringify(entry, (_, value) => (isRecord(value) ? Object.entries(value).sort() : value));

/** Lists whose entries are only added and removed, with what tells these apart: rules have no id. */
const LISTS: Partial<Record<keyof Oferta, EntryKey>> = {
  limite_uso: idOf,
  retosAsignados: idOf,
  regla_activacion: contentOf,
};

/** The list as it is stored by now, with what was added in the form, and without what was taken out there. */
function listForUpdate(typed: unknown, opened: unknown, present: unknown, keyOf: EntryKey) {
  if (!Array.isArray(typed) || !Array.isArray(opened) || !Array.isArray(present)) return typed;
  const isAnyUnknown = [...typed, ...opened, ...present].some((entry) => !keyOf(entry));
  if (isAnyUnknown || isSameValue(opened, present)) return typed;
  const isIn = (list: unknown[]) => {
    const keys = new Set(list.map(keyOf));
    return (entry: unknown) => keys.has(keyOf(entry));
  };
  const [wasOpened, isTyped, isPresent] = [isIn(opened), isIn(typed), isIn(present)];
  return [
    ...present.filter((entry) => isTyped(entry) || !wasOpened(entry)),
    ...typed.filter((entry) => !wasOpened(entry) && !isPresent(entry)),
  ];
}

/**
 * The form's record for a plan that is listed. Fields that nobody touched take their present values, so that a save
 * doesn't undo what a colleague has changed meanwhile; an untouched older map of limits stays stored.
 */
export function recordForUpdate(
  record: Partial<Oferta>,
  opened: Partial<Oferta>,
  listed: Oferta,
): Partial<Oferta> {
  const present = new Map(Object.entries(formFromPlan(listed, todayLocalISODate())));
  if (isRecord(listed.limite_uso)) present.set('limite_uso', listed.limite_uso);
  const untouched = fieldsCompared(record, opened, 'same').map(([name]) => [
    name,
    present.get(name),
  ]);
  const lists = Object.entries(LISTS).map(([name, keyOf]) => {
    const [typed, before] = [record, opened].map((form) => Reflect.get(form, name));
    return [name, listForUpdate(typed, before, present.get(name), keyOf)];
  });
  const beneficio =
    record.beneficio && opened.beneficio && record.tipo === opened.tipo
      ? benefitForUpdate(record.beneficio, opened.beneficio, readOfferBenefit(listed))
      : record.beneficio;
  return {
    ...record,
    ...(beneficio && { beneficio }),
    ...Object.fromEntries([...lists, ...untouched]),
  };
}
