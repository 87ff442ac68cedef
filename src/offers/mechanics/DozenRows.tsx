/*
 * Edits the list productos_config, in which each lead product has its own bonus product, step and
 * free units. The rows come from the benefit and each change sends back a whole new list through
 * onUpdate, so nothing is kept here between renders. The caller supplies part of the wording,
 * which lets the same rows serve under different labels.
 */
import styles from '@/offers/sections/PlanDialogs.module.css';
import { FigureField, ProductSelect } from '@/offers/sections/PlanFields';
import type { BenefitFormProps } from './BenefitFields';
import type { DozenProduct } from './beneficioOferta';

/**
 * A new row starts as twelve bought, one free, with both products still to be chosen. Adding it
 * stores it at once, and all new rows may share this object because edits copy the row first.
 */
const NEW_ROW: DozenProduct = {
  sku_lider: '',
  sku_bonificado: '',
  cada_unidades: 12,
  bonificacion_cantidad: 1,
};

/**
 * Labels and options that depend on where the rows are shown; the headings and buttons are fixed
 * below.
 */
export interface DozenRowTexts {
  firstOption: string;
  /**
   * Passed on to both product selects of a row; left undefined, the choice is left to
   * ProductSelect.
   */
  showsSku?: boolean;
  step: string;
  bonus: string;
}

/** A bonus of its own for each product. */
export function DozenRows({
  parametros,
  onUpdate,
  catalogo,
  texts,
}: BenefitFormProps & { texts: DozenRowTexts }) {
  // No list and an empty list look the same here, so removing the last row simply brings the
  // message back. No blank row is invented, unlike in the combo form.
  const rows = parametros.productos_config ?? [];
  const setRows = (changed: DozenProduct[]) => onUpdate('productos_config', changed);
  // Shared by the lead and the bonus select of each row, so both offer the same catalogue in the
  // same manner.
  const select = { catalogo, firstOption: texts.firstOption, showsSku: texts.showsSku };
  return (
    <>
      <div className={styles.line}>
        <h4>Configuración por Producto</h4>
        <button className="btn small" type="button" onClick={() => setRows([...rows, NEW_ROW])}>
          + Agregar Producto
        </button>
      </div>
      {rows.length === 0 && (
        <p className="muted">
          No hay productos configurados. Haz clic en "Agregar Producto" para comenzar.
        </p>
      )}
      {rows.map((row, place) => {
        // Merges the changed fields over this row and leaves the others alone: change({
        // cada_unidades: 24 }) on a new row keeps its single free unit. The copy made by with
        // leaves the stored array untouched.
        const change = (fields: Partial<DozenProduct>) =>
          setRows(rows.with(place, { ...row, ...fields }));
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: rows have no identity but their place
          <div key={place} className={styles.box}>
            <div className={styles.line}>
              <b>Producto #{place + 1}</b>
              <button
                className="btn small"
                type="button"
                onClick={() => setRows(rows.toSpliced(place, 1))}
              >
                ✕ Eliminar
              </button>
            </div>
            <div className="form-grid">
              <ProductSelect
                {...select}
                label="Producto Líder"
                value={row.sku_lider}
                onChange={(sku_lider) => change({ sku_lider })}
              />
              <ProductSelect
                {...select}
                label="Producto Bonificado"
                value={row.sku_bonificado}
                onChange={(sku_bonificado) => change({ sku_bonificado })}
              />
              <FigureField
                kind="units"
                label={texts.step}
                value={row.cada_unidades}
                onChange={(units) => change({ cada_unidades: Number(units) })}
              />
              <FigureField
                kind="units"
                label={texts.bonus}
                value={row.bonificacion_cantidad}
                onChange={(units) => change({ bonificacion_cantidad: Number(units) })}
              />
            </div>
          </div>
        );
      })}
    </>
  );
}
