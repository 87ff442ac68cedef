export type RuleOperator = '>=' | '<=' | '=';

/** How the rules of a plan combine; an unknown stored value counts as "OR". */
export type RuleCombination = 'AND' | 'OR';

export interface SkuQuantity {
  sku: string;
  cantidad: number;
}

export interface CategoryQuantity {
  categoriaId: string;
  cantidad: number;
}

/**
 * A condition for a plan to apply, entry of `regla_activacion` of a document of `ofertas`.
 * An entry may carry further fields: change it with a spread copy so that they survive.
 */
export interface ReglaActivacion {
  /** Id of an activation criterion; field apps take one they do not know as met. */
  criterio: string;
  operador: RuleOperator;
  /** Shape by criterion; quantities of older plans may be texts. */
  valor: number | string | string[] | SkuQuantity | CategoryQuantity;
}

export interface ActivationCriterion {
  id: string;
  label: string;
  value: 'number' | 'sku' | 'categoria' | 'option';
  /** The first is the default. */
  operators: readonly RuleOperator[];
}

const CRITERIA = {
  PEDIDO_MIN_ITEMS: { label: 'Pedido: Cantidad Mínima de Items Diferentes', value: 'number' },
  PEDIDO_MIN_UNIDADES: { label: 'Pedido: Cantidad Mínima de Unidades Totales', value: 'number' },
  PEDIDO_MIN_VAL: { label: 'Pedido: Valor Mínimo Global ($)', value: 'number' },
  SKU_MIN_QTY: { label: 'Producto: Cantidad Mínima (Unid) [Avanzado]', value: 'sku' },
  CONDICION_PAGO: { label: 'Condición de Pago (Contado/Crédito)', value: 'option' },
  MAX_CARTERA: { label: 'Bloqueo por Mora (Días Cartera Vencida)', value: 'number' },
  DIA_SEMANA: { label: 'Día de la Semana (Lunes...)', value: 'option' },
  CLIENTE_NUEVO: { label: 'Cliente: Antigüedad Máxima (Días)', value: 'number' },
  CLIENTE_INACTIVO: { label: 'Cliente: Días sin Compra (Inactividad)', value: 'number' },
  CATEGORIA_MIN_QTY: { label: 'Categoría: Cantidad Mínima (Unid)', value: 'categoria' },
  CLIENTE_SEGMENTO: { label: 'Cliente: Segmento', value: 'option' },
  CLIENTE_CANAL: { label: 'Cliente: Canal', value: 'option' },
  CLIENTE_RUTA: { label: 'Cliente: Ruta', value: 'option' },
  CLIENTE_LISTA_PRECIO: { label: 'Cliente: Lista de Precios', value: 'option' },
} satisfies Record<string, Pick<ActivationCriterion, 'label' | 'value'>>;

/** The criteria of the rules editor, in display order. */
export const ACTIVATION_CRITERIA: readonly ActivationCriterion[] = Object.entries(CRITERIA).map(
  ([id, { label, value }]) => ({
    id,
    label,
    value,
    operators: value === 'option' ? ['='] : ['>=', '='],
  }),
);

const WIZARD_ORDER: readonly (keyof typeof CRITERIA)[] = [
  'SKU_MIN_QTY',
  'PEDIDO_MIN_VAL',
  'CONDICION_PAGO',
  'MAX_CARTERA',
  'DIA_SEMANA',
  'CLIENTE_NUEVO',
  'CLIENTE_INACTIVO',
  'CATEGORIA_MIN_QTY',
  'CLIENTE_SEGMENTO',
  'CLIENTE_CANAL',
  'CLIENTE_RUTA',
  'CLIENTE_LISTA_PRECIO',
];

/** The criteria of the creation wizard, in its own order and with its own labels. */
export const WIZARD_ACTIVATION_CRITERIA: readonly ActivationCriterion[] = WIZARD_ORDER.map((id) => {
  const { label, value } = CRITERIA[id];
  return {
    id,
    label: id === 'SKU_MIN_QTY' ? 'Producto: Cantidad Mínima (Unid)' : label,
    value,
    operators: value === 'option' ? ['='] : ['>=', '<=', '='],
  };
});
