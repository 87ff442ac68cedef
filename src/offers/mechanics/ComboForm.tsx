/*
 * Edits a combo: its mode, its product rows, and either a price or a discount. It holds no state
 * of its own; what it shows is worked out from the stored benefit on each render, and each change
 * goes straight back through onUpdate. Switching the mode writes only the mode, so the price and
 * the discount both stay stored and only the visible field changes.
 */
import { readComboMode } from '@/offers/record/offerBenefit';
import styles from '@/offers/sections/PlanDialogs.module.css';
import { ChoiceButtons, FigureField, RemoveButton } from '@/offers/sections/PlanFields';
import { BenefitFields, type BenefitFormProps } from './BenefitFields';
import type { ComboProduct } from './beneficioOferta';
import { type BenefitField, numberField } from './benefitFamilies';
import { ProductPickerField } from './ProductPickerField';

/**
 * One object serves as each blank row. That works because edits replace a row with a copy and
 * never write into it.
 */
const NEW_ROW: ComboProduct = { sku: '', cantidad: 1 };
/**
 * The const assertion keeps the codes as literals, so a chosen one fits the type of modo_combo.
 */
const MODES = [
  ['precio_fijo', 'Precio Fijo'],
  ['descuento', 'Descuento %'],
] as const;
const PRICE: BenefitField = {
  kind: 'prices',
  name: 'precio_combo',
  label: 'Precio del Combo por Lista',
  helpText: 'Precio fijo del combo para cada lista de precios',
};
const DISCOUNT = numberField(
  'descuento_combo',
  'Descuento del Combo',
  '15',
  '%',
  '% de descuento sobre el precio total de los productos',
);

export function ComboForm(form: BenefitFormProps) {
  const { parametros, onUpdate, catalogo } = form;
  // A stored discount without a mode is sold as a discount, and is shown as one.
  const mode =
    parametros.modo_combo || parametros.descuento_combo ? readComboMode(parametros) : 'precio_fijo';
  const isFixed = mode === 'precio_fijo';
  // A combo without a list shows one blank row that isn't stored yet. A stored empty list stays
  // empty and brings up the message instead.
  const rows = parametros.productos_combo ?? [NEW_ROW];
  // Each edit stores the whole list, including rows only shown so far: quantity 3 typed into the
  // first blank row stores one row with an empty sku and cantidad 3. An emptied quantity counts as
  // 1, and removing the last row leaves a blank one.
  const setRows = (changed: ComboProduct[]) => onUpdate('productos_combo', changed);
  return (
    <>
      <ChoiceButtons
        label="Modo Combo"
        options={MODES}
        helpText={
          isFixed ? 'Define el precio exacto del combo' : 'Se calcula automáticamente con descuento'
        }
        value={mode}
        onChange={(chosen) => onUpdate('modo_combo', chosen)}
      />
      <div className={styles.line}>
        <h4>Productos del Combo</h4>
        <button className="btn small" type="button" onClick={() => setRows([...rows, NEW_ROW])}>
          + Agregar Producto
        </button>
      </div>
      {rows.length === 0 && (
        <p className="muted">No hay productos. Haz clic en "+ Agregar Producto"</p>
      )}
      {rows.map((row, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: rows have no identity but their place
        <div key={place} className={`${styles.box} ${styles.comboRow}`}>
          <ProductPickerField
            label={`${place + 1}. Producto`}
            catalogo={catalogo}
            value={row.sku}
            onChange={(sku) => setRows(rows.with(place, { ...row, sku }))}
          />
          <FigureField
            kind="units"
            label="Cant."
            least={1}
            value={row.cantidad}
            onChange={(units) =>
              setRows(rows.with(place, { ...row, cantidad: Number(units) || 1 }))
            }
          />
          <div className="field">
            <span>Acción</span>
            <RemoveButton
              title="Eliminar producto"
              onClick={() => setRows(rows.length > 1 ? rows.toSpliced(place, 1) : [NEW_ROW])}
            />
          </div>
        </div>
      ))}
      <BenefitFields {...form} fields={[isFixed ? PRICE : DISCOUNT]} />
    </>
  );
}
