/*
 * Edits the product lines of a return. The component is controlled: the caller owns the list, and
 * adding, changing or removing a line calls `onChange` with a new array while the old one stays as
 * it was. Each `ReturnLine` reports just the fields that changed, and the list merges them into
 * that line. The affected amount below is computed again from the lines at each render.
 */
import { Trash2 } from 'lucide-react';
import { useState } from 'react';
import { NumberField } from '@/controls/NumberField';
import { formatCOP } from '@/core/formatting/money';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { Producto } from '@/core/records/producto';
import {
  computeReturnAmounts,
  NEW_RETURN_LINE,
  type ProductoDevolucion,
  productFields,
  productName,
} from '@/deliverer/reports/incidents/manualReturn';
import styles from './ManualReturnForm.module.css';

/**
 * Field of the line, its label and the kind of number that `NumberField` takes. The names must be
 * numeric fields, since their values go through `roundToCents`.
 */
const NUMBER_FIELDS = [
  ['cantidadOriginal', 'Original', 'units'],
  ['cantidadDevuelta', 'Devuelta', 'units'],
  ['precioUnitario', 'Precio', 'decimals'],
] as const;

export interface ReturnLinesProps {
  lines: readonly ProductoDevolucion[];
  catalogo: readonly Producto[];
  onChange(lines: ProductoDevolucion[]): void;
}

/**
 * Every added line starts as the same `NEW_RETURN_LINE` object. That works because an edit copies
 * the line before changing it; writing into a line directly would alter the shared start value
 * too.
 */
export function ReturnLines({ lines, catalogo, onChange }: ReturnLinesProps) {
  return (
    <div className="whole layout-stack-md">
      <div className={styles.linesHead}>
        <b>Productos *</b>
        <button
          type="button"
          className="btn small"
          onClick={() => onChange([...lines, NEW_RETURN_LINE])}
        >
          + Agregar
        </button>
      </div>
      {lines.map((line, place) => (
        <ReturnLine
          // biome-ignore lint/suspicious/noArrayIndexKey: lines have no id, and hold nothing of their own
          key={place}
          line={line}
          catalogo={catalogo}
          onChange={(fields) => onChange(lines.with(place, { ...line, ...fields }))}
          onRemove={() => onChange(lines.toSpliced(place, 1))}
        />
      ))}
      {lines.length > 0 && (
        <p className="card-title num">
          Monto Afectado: {formatCOP(computeReturnAmounts(lines).montoDevuelto)}
        </p>
      )}
    </div>
  );
}

interface ReturnLineProps {
  line: ProductoDevolucion;
  catalogo: readonly Producto[];
  /**
   * Takes the changed fields alone; those left out keep their value.
   */
  onChange(fields: Partial<ProductoDevolucion>): void;
  onRemove(): void;
}

function ReturnLine({ line, catalogo, onChange, onRemove }: ReturnLineProps) {
  // Thousands of products in every line would slow each key: only the choice in use lists them.
  const [isChoosing, setIsChoosing] = useState(false);
  // False whenever the catalogue isn't drawn, and also when it lacks this sku. In both cases the
  // line brings its own option, since a select can't show a value that none of its options has.
  // Once the catalogue lists the sku, that option goes, so the product doesn't appear twice.
  const isListed = isChoosing && catalogo.some(({ sku }) => sku === line.sku);
  // A sku found in the catalogue also brings the fields of its product, which replace those of the
  // line. Without a match, such as for the empty choice, just the sku changes.
  const choose = (sku: string) => {
    const product = catalogo.find((entry) => entry.sku === sku);
    onChange({ sku, ...(product && productFields(product)) });
  };

  // The pointer press comes before the focus, so the catalogue is requested before the list opens;
  // the focus handler covers the keyboard. Leaving the select drops the long list again. Rounding
  // applies to the number shown: the stored one stays as it is until the field is edited.
  return (
    <div className={styles.line}>
      <label className={`field ${styles.product}`}>
        <span>Producto</span>
        <select
          value={line.sku}
          onPointerDown={() => setIsChoosing(true)}
          onFocus={() => setIsChoosing(true)}
          onBlur={() => setIsChoosing(false)}
          onChange={({ target }) => choose(target.value)}
        >
          <option value="">Seleccionar...</option>
          {line.sku && !isListed && (
            <option value={line.sku}>
              {line.nombre} ({line.sku})
            </option>
          )}
          {isChoosing &&
            catalogo.map((product) => (
              <option key={product.id} value={product.sku}>
                {productName(product)} ({product.sku})
              </option>
            ))}
        </select>
      </label>
      {NUMBER_FIELDS.map(([field, label, kind]) => (
        <label key={field} className="field">
          <span>{label}</span>
          <NumberField
            className="input num"
            kind={kind}
            selectsOnFocus
            value={roundToCents(line[field])}
            onChange={(number) => onChange({ [field]: Number(number) })}
          />
        </label>
      ))}
      <label className={`field ${styles.reason}`}>
        <span>Motivo</span>
        <input
          className="input"
          placeholder="Motivo"
          value={line.motivoProducto}
          onChange={({ target }) => onChange({ motivoProducto: target.value })}
        />
      </label>
      <button
        type="button"
        className="btn btn-remove-line"
        aria-label="Quitar producto"
        onClick={onRemove}
      >
        <Trash2 aria-hidden="true" />
      </button>
    </div>
  );
}
