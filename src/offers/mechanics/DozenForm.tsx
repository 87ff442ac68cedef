/*
 * Edits a bonus dozen in one of three modes, read from the stored benefit on each render. The
 * simple and sum modes use plain field lists, the sum mode with a multiple choice of lead products
 * above them, while the independent mode hands over to DozenRows. Changing the mode writes only
 * modo_aplicacion, so what was entered for another mode stays in the benefit.
 */
import { type Choice, OptionField } from '@/offers/sections/PlanFields';
import { BenefitFields, type BenefitFormProps } from './BenefitFields';
import { type BenefitField, numberField } from './benefitFamilies';
import { DozenRows } from './DozenRows';
import { LeadProductsSelector } from './ProductPickerField';

/** The simple mode is stored as no mode at all. */
export type DozenMode = '' | 'independiente' | 'suma';

const MODES: Choice<DozenMode>[] = [
  ['', 'Simple / 1 producto'],
  ['independiente', 'Independiente / cada producto su bonificación'],
  ['suma', 'Suma / varios productos suman para 1 bonificación'],
];

/**
 * Being a Record over DozenMode, it won't compile if a new mode lacks its text.
 */
const MODE_HELP: Record<DozenMode, string> = {
  '': 'Un producto líder con su bonificación',
  independiente: 'Múltiples productos, cada uno con su propia bonificación',
  suma: 'Varios productos suman para alcanzar una bonificación común',
};

/**
 * Both field lists below use this one, so a change here shows in the simple and the sum mode.
 */
const FREE_UNITS = numberField(
  'bonificacion_cantidad',
  'Unidades bonificadas',
  '1',
  '',
  'Cuántas unidades regala',
);

const SIMPLE_FIELDS: BenefitField[] = [
  {
    kind: 'product',
    name: 'sku_lider',
    label: 'Producto líder / el que debe comprar',
    helpText: 'El producto que el cliente debe comprar para activar la bonificación',
  },
  numberField(
    'cada_unidades',
    'Cada cuántas unidades',
    '12',
    '',
    'Cantidad que debe comprar el cliente',
  ),
  FREE_UNITS,
  {
    kind: 'product',
    name: 'sku_bonificado',
    label: 'Producto a bonificar',
    helpText: 'Puede ser el mismo producto u otro diferente',
  },
];

/**
 * These names also occur in SIMPLE_FIELDS, so the bonus product, the step and the free units carry
 * over when the user switches between the two modes. Only the wording and the placeholder of the
 * step differ, 24 here against 12 there.
 */
const SUM_FIELDS: BenefitField[] = [
  {
    kind: 'product',
    name: 'sku_bonificado',
    label: 'Producto a bonificar',
    helpText: 'Se bonificará cuando la suma de todos los productos seleccionados alcance el umbral',
  },
  numberField(
    'cada_unidades',
    'Cada cuántas unidades / total',
    '24',
    '',
    'Suma total de unidades requerida',
  ),
  FREE_UNITS,
];

const ROW_TEXTS = {
  firstOption: 'Seleccionar producto...',
  showsSku: true,
  step: 'Cada / Unidades',
  bonus: 'Bonificación / Unidades',
};

export function DozenForm(form: BenefitFormProps) {
  // Looking the code up in MODES, instead of using the stored value directly, makes an absent or
  // unknown mode fall back to the simple one, so MODE_HELP has a text for it.
  const mode = MODES.find(([code]) => code === form.parametros.modo_aplicacion)?.[0] ?? '';
  return (
    <>
      <OptionField
        label="Modo de Aplicación"
        options={MODES}
        helpText={MODE_HELP[mode]}
        value={mode}
        onChange={(chosen) => form.onUpdate('modo_aplicacion', chosen || undefined)}
      />
      {mode === 'suma' && <LeadProductsSelector {...form} />}
      {mode === 'independiente' ? (
        <DozenRows {...form} texts={ROW_TEXTS} />
      ) : (
        <BenefitFields {...form} fields={mode === 'suma' ? SUM_FIELDS : SIMPLE_FIELDS} />
      )}
    </>
  );
}
