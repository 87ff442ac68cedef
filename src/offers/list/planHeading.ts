/*
 * Picks title, subtitle, icon and colour for the detail of a plan from its strategy template, its
 * group, its type and the plan itself.
 */
import type { PlanTypeEntry } from '@/offers/record/namedItem';
import type { Oferta } from '@/offers/record/oferta';
import { findGroupStyle } from '@/offers/strategies/strategyGroups';
import { commercialStrategyTemplates } from '@/offers/strategies/strategyTemplates';

/** How the detail of a plan is headed: by its strategy where it has one. */
export function planHeading(oferta: Oferta, types: readonly PlanTypeEntry[] = []) {
  // The type lends only its group and colour, never its name.
  const type = types.find(({ id }) => id === oferta.tipo);
  // A set `estrategia_id` decides alone: if no template has it, `tipo` isn't tried.
  const template = commercialStrategyTemplates.find(
    ({ id }) => id === (oferta.estrategia_id || oferta.tipo),
  );
  // The template's group goes before the plan's own, and that before the type's.
  const group = findGroupStyle(template?.grupo || oferta.grupo || type?.grupo);
  return {
    title: template?.nombre ?? oferta.nombre ?? '',
    subtitle: group?.nombre ?? template?.canal_ejecucion ?? 'Estrategia Comercial',
    icon: template?.icon ?? 'target',
    accent: template?.color ?? type?.color ?? group?.color ?? '#6366F1',
  };
}
