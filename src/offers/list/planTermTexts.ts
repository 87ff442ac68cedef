/*
 * Puts the rules and limits of a plan into words. `ruleText` looks up a label and a detail
 * function by the rule's criterion, and the detail function writes the value, with names from the
 * caller's lists where it can. Unknown criteria and codes aren't dropped but shown as they are
 * stored.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import type { ReglaActivacion } from '@/offers/record/activationRules';
import type { NamedItem } from '@/offers/record/namedItem';
import type { LimiteUso } from '@/offers/record/usageLimits';

/** What gives names to the codes in a plan; without a list the stored code is shown. */
export interface PlanNameLists {
  catalogo?: readonly Producto[];
  segmentos?: readonly NamedItem[];
  canales?: readonly NamedItem[];
  rutas?: readonly NamedItem[];
  listasPrecios?: readonly NamedItem[];
}

/**
 * `||` also replaces an empty product name with the sku.
 */
export function productNameOf(sku: string, catalogo: readonly Producto[] | undefined): string {
  return catalogo?.find((product) => product.sku === sku)?.nombre || sku;
}

/**
 * Objects and arrays become JSON, as `String` would give '[object Object]' for a plain object.
 * Null and undefined become an empty text.
 */
const valueText = (value: unknown) =>
  typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value ?? '');

/**
 * Trimming removes the leading space when a rule has no operator.
 */
const compared = ({ operador }: ReglaActivacion, text: string) =>
  `${operador ?? ''} ${text}`.trim();

/**
 * `lists` comes as an argument because the table of texts is built once, before any lists are
 * known.
 */
type Detail = (rule: ReglaActivacion, lists: PlanNameLists) => string;

const asStored: Detail = (rule) => compared(rule, valueText(rule.valor));

/**
 * Expects a value with `sku` and `cantidad`: 2 of sku A, named Arroz, with '>=' reads '>= 2 unid.
 * de Arroz'. Any other value is written as stored.
 */
const productUnits: Detail = (rule, lists) => {
  const value: unknown = rule.valor;
  if (!isRecord(value)) return asStored(rule, lists);
  return compared(
    rule,
    `${valueText(value.cantidad)} unid. de ${productNameOf(valueText(value.sku), lists.catalogo)}`,
  );
};

const itemOf =
  (list: Exclude<keyof PlanNameLists, 'catalogo'>): Detail =>
  ({ valor }, lists) => {
    // A list with one code matches like the bare code, so `['7']` and 7 both find id '7'. Two
    // codes join to '7,8', which is shown as it is unless an item has that very id.
    const code = Array.isArray(valor) ? valor.join(',') : valueText(valor);
    return lists[list]?.find(({ id }) => String(id) === code)?.nombre || code;
  };

/** Shorter than the labels of the rules editor. */
const RULE_TEXTS = new Map<string, [label: string, detail: Detail]>([
  ['SKU_MIN_QTY', ['Producto: Cantidad Mínima', productUnits]],
  [
    'PEDIDO_MIN_VAL',
    ['Pedido: Valor Mínimo', (rule) => compared(rule, formatCOP(toFiniteNumber(rule.valor)))],
  ],
  ['CONDICION_PAGO', ['Condición de Pago', asStored]],
  ['MAX_CARTERA', ['Bloqueo por Mora', asStored]],
  ['DIA_SEMANA', ['Día de la Semana', asStored]],
  ['CLIENTE_NUEVO', ['Cliente: Antigüedad', ({ valor }) => `Máx. ${valueText(valor)} días`]],
  ['CLIENTE_INACTIVO', ['Cliente: Inactividad', ({ valor }) => `Mín. ${valueText(valor)} días`]],
  ['CATEGORIA_MIN_QTY', ['Categoría: Cantidad', asStored]],
  ['CLIENTE_SEGMENTO', ['Segmento', itemOf('segmentos')]],
  ['CLIENTE_CANAL', ['Canal', itemOf('canales')]],
  ['CLIENTE_RUTA', ['Ruta', itemOf('rutas')]],
  ['CLIENTE_LISTA_PRECIO', ['Lista de Precios', itemOf('listasPrecios')]],
]);

export function ruleText(rule: ReglaActivacion, lists: PlanNameLists): string {
  // A criterion without an entry is its own label: 'PEDIDO_MIN_ITEMS' with '>=' and 3 gives
  // 'PEDIDO_MIN_ITEMS: >= 3'.
  const [label, detail] = RULE_TEXTS.get(rule.criterio) ?? [rule.criterio ?? '', asStored];
  return `${label}: ${detail(rule, lists)}`;
}

export function limitText({ criterio, valor }: LimiteUso): string {
  // Only 'MAX_CLIENTE' has a label of its own; other criteria appear as stored.
  return `${criterio === 'MAX_CLIENTE' ? 'Máximo por Cliente' : (criterio ?? '')}: ${valueText(valor)}`;
}
