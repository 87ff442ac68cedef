/*
 * Renders the search box, price and quantity from which one product is staged. It keeps no pick of
 * its own: text, suggestions, price and units are read from `picker`, and typing, choosing and
 * adding go back through its callbacks, so the panel's hook stays the single owner of that state.
 * The search field stands outside the form, so Enter there does not submit it.
 */
import { useId } from 'react';
import { NumberField } from '@/controls/NumberField';
import { useCombobox } from '@/controls/useCombobox';
import { formatCOP } from '@/core/formatting/money';
import { type ReturnsPanel, suggestionText } from '@/orders/returns/useReturnsPanel';
import styles from './CambiosDevoluciones.module.css';

export interface ReturnProductPickerProps {
  kindName: string;
  picker: ReturnsPanel['picker'];
}

export function ReturnProductPicker({ kindName, picker }: ReturnProductPickerProps) {
  const id = useId();
  const search = useCombobox({
    // Null while the text is shorter than three characters, an empty array when nothing matches:
    // the two cases reach the combobox as different values.
    findOptions: () => picker.suggestions,
    onType: picker.type,
    onChoose: picker.choose,
    holdsEnter: true,
  });

  return (
    <section className={styles.picker} aria-labelledby={`${id}-title`}>
      <h3 id={`${id}-title`}>Añadir Producto a {kindName}</h3>
      <div className={styles.search} {...search.fieldProps}>
        <input
          placeholder="Buscar"
          aria-label="Buscar producto"
          value={picker.search}
          {...search.inputProps}
        />
        {search.isOpen && (
          <div className="suggestions" {...search.listProps}>
            {search.options.map((product, place) => (
              <div
                key={product.id}
                className="search-suggestion-item"
                {...search.optionProps(product, place, product.sku === picker.pickedSku)}
              >
                {suggestionText(product)}
              </div>
            ))}
            {!search.options.length && <p>No se encontraron productos.</p>}
          </div>
        )}
      </div>
      <form
        className={styles.amounts}
        noValidate
        onSubmit={(event) => {
          // Without this the browser would submit the form and reload the page, losing the staged
          // lines, which live in React state. The button and Enter in the units field both end
          // here, and a disabled button blocks both.
          event.preventDefault();
          picker.add();
        }}
      >
        <output className={styles.price} aria-label="Precio de lista">
          {formatCOP(picker.price)}
        </output>
        <label className={styles.units}>
          <span>QTY:</span>
          <NumberField
            kind="units"
            selectsOnFocus
            placeholder="Cant."
            value={picker.typedUnits}
            onChange={picker.typeUnits}
            onBlur={picker.settleUnits}
          />
        </label>
        <button className="btn secondary" type="submit" disabled={!picker.canAdd}>
          Añadir
        </button>
      </form>
    </section>
  );
}
