import { normalizeIdentifier } from '@/core/users/userNames';
import type { DefinitionChange } from '@/kpi/dashboard/definitions/kpiDefinitionStore';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiEditOrder } from '@/kpi/dashboard/grid/dashboardViews';

export interface TileDrop {
  /** The tiles as they stood. */
  shown: readonly SysKpiDefinition[];
  draggedId: string;
  /** The tile whose place it takes. */
  targetId: string;
  editOrder: KpiEditOrder;
}

/** The new position of every definition: first the shown ones, then the others as they stood. None for a void drop. */
export function positionsAfterDrop(
  current: readonly SysKpiDefinition[],
  { shown, draggedId, targetId, editOrder }: TileDrop,
): DefinitionChange[] {
  const shownIds = shown.map(({ id }) => id);
  const [from, to] = [shownIds.indexOf(draggedId), shownIds.indexOf(targetId)];
  if (from < 0 || to < 0 || from === to) return [];
  shownIds.splice(to, 0, ...shownIds.splice(from, 1));

  const isPhoneOrder = editOrder === 'mobile';
  const placeOf = ({ order = 0, mobileOrder = order }: SysKpiDefinition) =>
    isPhoneOrder ? mobileOrder : order;
  const others = current
    .filter(({ id }) => !shownIds.includes(id))
    .sort((a, b) => placeOf(a) - placeOf(b));
  const moved = shownIds.flatMap((id) => current.find((kpi) => kpi.id === id) ?? []);
  return [...moved, ...others].flatMap(({ id, mobileOrder }, position) => {
    const fields = {
      ...(!isPhoneOrder && { order: position }),
      ...((isPhoneOrder || mobileOrder === undefined) && { mobileOrder: position }),
    };
    return id ? { id, fields } : [];
  });
}

/** The copy of a definition, not yet stored: "Ventas (Copia)", then "Ventas (Copia 2)". */
export function duplicateOf(
  { id, createdAt, updatedAt, ...source }: SysKpiDefinition,
  current: readonly SysKpiDefinition[],
): SysKpiDefinition {
  const taken = new Set(current.map(({ label }) => normalizeIdentifier(label)));
  const base = source.label.trim() || 'Indicador';
  let label = `${base} (Copia)`;
  for (let copy = 2; taken.has(label.toLowerCase()); copy++) label = `${base} (Copia ${copy})`;
  const order = current.length;
  const { mobileOrder = order, active = true } = source;
  return { ...source, label, order, mobileOrder, active };
}
