/*
 * Turns the texts of the rule form into a rule that can be stored. The criterion decides the kind
 * of value, and the kind decides which draft fields must be filled and what shape the rule's value
 * gets. A missing field comes back as a message in the result, not as an exception, so callers
 * must check for `error` before using `rule`.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ReglaActivacion, RuleOperator } from '@/offers/record/activationRules';
import { ACTIVATION_CRITERIA } from '@/offers/record/activationRules';

/** A rule as typed. */
export interface ActivationRuleDraft {
  criterio: string;
  operador: RuleOperator;
  /** The number or the chosen option; the quantity for product and category rules. */
  valor: string;
  /**
   * Read for criteria of the kind 'sku' alone; otherwise it may hold a leftover.
   */
  sku: string;
  /**
   * Read for criteria of the kind 'categoria' alone.
   */
  categoriaId: string;
}

/** The rule, or the Spanish message that says what is missing. */
export type ActivationRuleResult = { rule: ReglaActivacion } | { error: string };

/**
 * An unknown criterion counts as 'option', so its value stays text and isn't turned into a number.
 */
export const valueKindOf = (criterio: string) =>
  ACTIVATION_CRITERIA.find(({ id }) => id === criterio)?.value ?? 'option';

/**
 * The checks test the typed text, so "0" passes: CLIENTE_NUEVO with "0" gives the value 0, and a
 * product rule with SKU "A" and "6" gives `{ sku: 'A', cantidad: 6 }`.
 */
export function buildActivationRule({
  criterio,
  operador,
  valor,
  sku,
  categoriaId,
}: ActivationRuleDraft): ActivationRuleResult {
  const cantidad = toFiniteNumber(valor);
  // Copies just the criterion and the operator from the draft, so an SKU or category left from an
  // earlier criterion can't slip into the rule.
  const rule = (value: ReglaActivacion['valor']) => ({
    rule: { criterio, operador, valor: value },
  });
  // The cases have no default: if a new kind is added to the criteria, it needs its own case here
  // to return a result.
  switch (valueKindOf(criterio)) {
    case 'sku':
      return sku && valor ? rule({ sku, cantidad }) : { error: 'Falta SKU o Cantidad' };
    case 'categoria':
      return categoriaId && valor
        ? rule({ categoriaId, cantidad })
        : { error: 'Falta Categoría o Cantidad' };
    case 'number':
      return valor ? rule(cantidad) : { error: 'Falta el Valor numérico' };
    case 'option':
      return valor ? rule(valor) : { error: 'Falta seleccionar una opción' };
  }
}

/**
 * Clears what was typed but keeps the given criterion and operator, so the form can go straight on
 * to the next rule.
 */
export const emptyRuleDraft = (criterio: string, operador: RuleOperator): ActivationRuleDraft => ({
  criterio,
  operador,
  valor: '',
  sku: '',
  categoriaId: '',
});
