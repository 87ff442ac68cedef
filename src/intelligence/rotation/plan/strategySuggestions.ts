/*
 * Runs the strategy rules over one context and turns those that hold into ranked suggestions. Each
 * takes its name, group and channel from the offer template with the same id, and its quantities
 * from the execution plan, whose figures are also written into the texts.
 */
import { clamp } from '@/core/functions/clamp';
import { commercialStrategyTemplates } from '@/offers/strategies/strategyTemplates';
import { formatQuantity } from '../rotationFormats';
import { buildExecutionPlan } from './executionPlan';
import type { RotationContext, RotationStrategySuggestion } from './rotationRecords';
import { readSituation, STRATEGY_RULES } from './strategyRules';

const MOST_SUGGESTIONS = 5;

/** Highest priority first. */
export function suggestRotationStrategies(context: RotationContext): RotationStrategySuggestion[] {
  const { quantity } = context;
  const situation = readSituation(context);
  // An empty array drops a rule that doesn't hold or has no template.
  const suggestions = STRATEGY_RULES.flatMap((ruleFor) => {
    const rule = ruleFor(situation);
    const template = commercialStrategyTemplates.find(({ id }) => id === rule.id);
    if (!rule.holds || !template) return [];
    const plan = buildExecutionPlan(context, rule);
    const days = plan.executionWindowDays;
    // About three reviews per window: 10 days give one every 4, and 60 days stop at 15.
    const reviewDays = clamp(Math.ceil(days / 3), 2, 15);
    return {
      ...plan,
      id: template.id,
      nombre: template.nombre,
      grupo: template.grupo,
      canal: template.canal_ejecucion,
      priority: rule.priority,
      reason: `${rule.reason} Meta actual: ${formatQuantity(quantity)} uds en ${days} dias (${formatQuantity(quantity / days)} uds/dia).`,
      action: `${rule.action} Ejecuta ${plan.suggestedOrderQty} uds por pedido, toca ${plan.targetClientCount} clientes y revisa avance cada ${reviewDays} dias.`,
    };
  });
  // The sort is stable, so equal priorities keep the order of the rules.
  return suggestions.sort((a, b) => b.priority - a.priority).slice(0, MOST_SUGGESTIONS);
}
