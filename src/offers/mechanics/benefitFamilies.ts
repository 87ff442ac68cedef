/*
 * Decides which parameters a plan's benefit form offers, as data instead of one component per
 * strategy. findBenefitFamily turns a tipo into a family, whose form is either a list of field
 * descriptions or the name of a special form that the editor renders. The types tie each field's
 * kind to the parameters of BeneficioOferta that can hold its value, so a misspelt or mismatched
 * name fails to compile. The order of the family table matters, because the first matching word
 * wins. Adding a strategy with plain fields takes only new keys in BeneficioOferta and an entry in
 * that table.
 */
import type { BeneficioOferta } from './beneficioOferta';

/** The parameters whose value has exactly this type. */
type KeyOf<Value> = {
  /**
   * Checks both directions. Value must fit the parameter, which drops modo_combo from
   * KeyOf<string>, since not every string is a mode; and the parameter must fit Value, which drops
   * precio_combo from KeyOf<number>, since it may also be a map of prices. The brackets stop a
   * union passed as Value from being tested member by member. The -? takes off the optional mark,
   * without which undefined would join the resulting union of keys.
   */
  [Key in keyof BeneficioOferta]-?: [Value] extends [BeneficioOferta[Key]]
    ? NonNullable<BeneficioOferta[Key]> extends Value
      ? Key
      : never
    : never;
}[keyof BeneficioOferta];

/**
 * The kind settles which names are allowed: a number field can't name hora_limite, nor a time
 * field meta_unidades. Text, lines, time and product differ in how they are entered but all hold a
 * string, so they share one branch. Prices lists its two names outright, because those parameters
 * take a single number or a map by list and KeyOf<number> leaves them out. Code that reads a field
 * can narrow on kind before using suffix or options.
 */
export type BenefitField = { label: string; helpText?: string; placeholder?: string } & (
  | { kind: 'number'; name: KeyOf<number>; suffix?: string }
  | { kind: 'option'; name: KeyOf<string>; options: Record<string, string> }
  | { kind: 'text' | 'lines' | 'time' | 'product'; name: KeyOf<string> }
  | { kind: 'commas'; name: KeyOf<string[]> }
  | { kind: 'prices'; name: 'precio_combo' | 'precio_kit' }
);

/**
 * Says how a strategy is recognised and what its form holds. Since the editor tells the two sorts
 * of form apart by typeof, a new named form also needs a line of its own there.
 */
export interface BenefitFamily {
  /** Looked for in a plan's `tipo`. */
  word: RegExp;
  /**
   * Absent for combos, in which case the editor shows no title above the form.
   */
  heading?: string;
  /** The fields, or the name of a form of its own. */
  form: readonly BenefitField[] | 'dozen' | 'combo' | 'ladder';
}

/**
 * Fixes the kind and checks the name against the numeric parameters at each call. Exported because
 * the combo and dozen forms build their own fields with it. The placeholder is a text such as
 * '12', kept apart from any value: describing a field puts nothing into the benefit.
 */
export const numberField = (
  name: KeyOf<number>,
  label: string,
  placeholder: string,
  suffix: string,
  helpText: string,
): BenefitField => ({ kind: 'number', name, label, placeholder, suffix, helpText });

/**
 * Options map a code to its Spanish wording, as FECHA_CORTA to "Fecha próxima a vencer". There is
 * no parameter for a help text, so these fields carry none.
 */
const optionField = (
  name: KeyOf<string>,
  label: string,
  options: Record<string, string>,
): BenefitField => ({ kind: 'option', name, label, options });

/** The first whose word is found holds. */
const FAMILIES: readonly BenefitFamily[] = [
  { word: /DOCENA/, heading: 'Configurar Bonificación / Docena', form: 'dozen' },
  { word: /COMBO/, form: 'combo' },
  { word: /ESCALERA/, heading: 'Configurar Escalera de Precios', form: 'ladder' },
  {
    word: /REMAT/,
    heading: 'Configurar Remate',
    form: [
      optionField('motivo_remate', 'Motivo del Remate', {
        FECHA_CORTA: 'Fecha próxima a vencer',
        CAMBIO_PRESENTACION: 'Cambio de presentación',
        SOBREINVENTARIO: 'Exceso de inventario',
      }),
      numberField(
        'descuento_agresivo',
        'Descuento agresivo',
        '30',
        '%',
        'Porcentaje de descuento para liquidar',
      ),
    ],
  },
  {
    word: /EXHIBICION/,
    heading: 'Configurar Exhibición Temática',
    form: [
      optionField('tipo_exhibicion', 'Tipo de Exhibición', {
        ISLA: 'Isla central',
        CABECERA: 'Cabecera de góndola',
        PUNTA_GONDOLA: 'Punta de góndola',
        RUMA: 'Ruma / Apilado',
      }),
      numberField('metros_cuadrados', 'Espacio requerido', '2', 'm²', 'Metros cuadrados estimados'),
      numberField(
        'bonificacion_exhibicion',
        'Bonificación por exhibir',
        '5',
        'unidades',
        'Producto bonificado al cliente por dar el espacio',
      ),
    ],
  },
  {
    word: /SEMILLA|MICRO/,
    heading: 'Configurar Micro Exhibidor',
    form: [
      optionField('tipo_display', 'Tipo de Display', {
        TIRA: 'Tira colgante',
        DISPLAY_MOSTRADOR: 'Display de mostrador',
        COLGANTE: 'Exhibidor colgante',
        AEREO: 'Exhibidor aéreo',
      }),
      numberField(
        'inversion_maxima',
        'Inversión máxima',
        '50000',
        'COP',
        'Costo máximo del material POP',
      ),
    ],
  },
  {
    word: /ARRIENDO/,
    heading: 'Configurar Arriendo de Espacio',
    form: [
      optionField('ubicacion_requerida', 'Ubicación Requerida', {
        OJOS: 'Nivel de ojos / premium',
        MANOS: 'Nivel de manos',
        PIES: 'Nivel de pies',
      }),
      numberField(
        'bonificacion_mensual',
        'Bonificación mensual',
        '6',
        'unidades/mes',
        'Producto que se entrega mensualmente como pago',
      ),
      numberField(
        'periodo_exclusividad_meses',
        'Periodo de exclusividad',
        '6',
        'meses',
        'Duración del acuerdo',
      ),
    ],
  },
  {
    word: /FACHADA/,
    heading: 'Configurar Inversión en Fachada',
    form: [
      numberField(
        'inversion_branding',
        'Inversión en branding',
        '500000',
        'COP',
        'Costo del aviso o mejora de fachada',
      ),
      numberField(
        'periodo_contrato_meses',
        'Periodo del contrato',
        '12',
        'meses',
        'Tiempo de exclusividad a cambio de la inversión',
      ),
    ],
  },
  {
    word: /TOMA/,
    heading: 'Configurar Toma/Activación BTL',
    form: [
      optionField('tipo_activacion', 'Tipo de Activación', {
        DEGUSTACION: 'Degustación',
        SAMPLING: 'Sampling / Muestras',
        ANIMACION: 'Animación en tienda',
        IMPULSO: 'Impulsadora',
      }),
      {
        kind: 'lines',
        name: 'recursos_necesarios',
        label: 'Recursos necesarios',
        placeholder: 'Impulsadora, nevera portátil, muestras...',
        helpText: 'Lista de materiales y personal requerido',
      },
    ],
  },
  {
    word: /KIT/,
    heading: 'Configurar Kit Estacional',
    form: [
      optionField('temporada', 'Temporada', {
        MADRES: 'Día de las Madres',
        AMOR_AMISTAD: 'Amor y Amistad',
        NAVIDAD: 'Navidad',
        OTRO: 'Otra ocasión',
      }),
      {
        kind: 'prices',
        name: 'precio_kit',
        label: 'Precio especial del Kit por Lista',
        helpText: 'Precio promocional del kit para cada lista de precios',
      },
      {
        kind: 'commas',
        name: 'skus_kit',
        label: 'Productos del Kit / SKUs separados por coma',
        placeholder: 'SKU001, SKU002, SKU003',
        helpText: 'Lista de productos que componen el kit',
      },
    ],
  },
  {
    word: /BILLETE/,
    heading: 'Configurar Incentivo al Dependiente',
    form: [
      numberField(
        'monto_incentivo',
        'Monto del incentivo',
        '10000',
        'COP',
        'Dinero o valor en producto para el dependiente',
      ),
      numberField(
        'meta_unidades',
        'Meta de unidades',
        '20',
        'unidades',
        'Cuántas unidades debe vender para ganar el incentivo',
      ),
    ],
  },
  {
    word: /IMPULSO/,
    heading: 'Configurar Venta por Impulso',
    form: [
      numberField(
        'precio_maximo_producto',
        'Precio máximo del producto',
        '2000',
        'COP',
        'Solo productos de bajo desembolso para zona de caja',
      ),
    ],
  },
  {
    word: /PASAPORTE/,
    heading: 'Configurar Programa de Fidelidad',
    form: [
      numberField(
        'compras_requeridas',
        'Compras consecutivas requeridas',
        '5',
        'compras',
        'Cuántas compras debe hacer para ganar el beneficio',
      ),
      numberField(
        'monto_minimo_compra',
        'Monto mínimo por compra',
        '50000',
        'COP',
        'Valor mínimo de cada compra para que cuente',
      ),
      {
        kind: 'text',
        name: 'beneficio_acumulado',
        label: 'Descripción del beneficio',
        placeholder: 'Ej: 1 unidad gratis de X producto',
        helpText: 'Qué gana el cliente al completar las compras',
      },
    ],
  },
  {
    word: /MADRUGON/,
    heading: 'Configurar Beneficio Madrugón',
    form: [
      {
        kind: 'time',
        name: 'hora_limite',
        label: 'Hora límite para el pedido',
        helpText: 'Pedidos antes de esta hora reciben el beneficio',
      },
      numberField(
        'beneficio_porcentaje',
        'Beneficio',
        '5',
        '%',
        'Porcentaje de descuento o bonificación',
      ),
    ],
  },
  {
    word: /BLINDAJE/,
    heading: 'Configurar Blindaje de Portafolio',
    form: [
      {
        kind: 'commas',
        name: 'marcas_concentrar',
        label: 'Marcas a concentrar',
        placeholder: 'Marca A, Marca B, Marca C',
        helpText: 'Marcas de alto rendimiento que el cliente debe priorizar',
      },
      numberField(
        'porcentaje_objetivo',
        'Participación objetivo',
        '80',
        '%',
        '% de la categoría que deben representar estas marcas',
      ),
    ],
  },
  {
    word: /BARRIDO/,
    heading: 'Configurar Recuperación de Clientes',
    form: [
      numberField(
        'dias_sin_compra',
        'Días sin compra para considerar inactivo',
        '45',
        'días',
        'Clientes que no compran hace más de X días',
      ),
      numberField(
        'descuento_reactivacion',
        'Descuento de reactivación',
        '15',
        '%',
        'Descuento especial para que vuelvan a comprar',
      ),
      {
        kind: 'text',
        name: 'oferta_reactivacion',
        label: 'Descripción de la oferta',
        placeholder: 'Ej: Pedido de prueba sin compromiso',
        helpText: 'Mensaje o condición especial para recuperar al cliente',
      },
    ],
  },
];

/**
 * Upper-casing lets "escalera_vol" find the ladder, as the words are written in capitals. A word
 * may stand anywhere in the tipo: "COMBO_2X1" is a combo, and a tipo with both COMBO and KIT would
 * be one too, because COMBO comes earlier. A short word such as TOMA also matches inside a longer
 * one, so check a new tipo against the whole table. The patterns must stay without the g flag,
 * which would make test remember its position between calls. No match, as for an empty tipo, gives
 * undefined.
 */
export const findBenefitFamily = (tipo: string) =>
  FAMILIES.find(({ word }) => word.test(tipo.toUpperCase()));
