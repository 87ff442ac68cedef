import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react';
import { formatCOP } from '@/core/formatting/money';
import { type ReturnsPanel, suggestionText } from '@/orders/returns/useReturnsPanel';
import type { Producto } from '@/products/record/producto';
import styles from './CambiosDevoluciones.module.css';

/** Milliseconds in which a press on a suggestion still counts after the field was left. */
const CLOSES_AFTER = 200;

export interface ReturnProductPickerProps {
  kindName: string;
  picker: ReturnsPanel['picker'];
}

export function ReturnProductPicker({ kindName, picker }: ReturnProductPickerProps) {
  const id = useId();
  const [isOpen, setIsOpen] = useState(false);
  /** Place of the suggestion that the arrow keys reached; -1 for none. */
  const [reached, setReached] = useState(-1);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(closing.current), []);
  const { suggestions } = picker;

  const open = () => {
    clearTimeout(closing.current);
    setIsOpen(true);
  };
  const choose = (product: Producto) => {
    picker.choose(product);
    setIsOpen(false);
    setReached(-1);
  };
  const handleKey = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    const last = (suggestions?.length ?? 0) - 1;
    if (step) {
      event.preventDefault();
      open();
      setReached(Math.max(-1, Math.min(last, reached + step)));
    } else if (event.key === 'Enter') {
      // Ends the search, not a form around the panel.
      event.preventDefault();
      const product = isOpen && suggestions?.[reached];
      if (product) choose(product);
    } else if (event.key === 'Escape') {
      setIsOpen(false);
    }
  };

  return (
    <section className={styles.picker} aria-labelledby={`${id}-title`}>
      <h3 id={`${id}-title`}>Añadir Producto a {kindName}</h3>
      <div className={styles.search}>
        <input
          placeholder="Buscar"
          aria-label="Buscar producto"
          autoComplete="off"
          role="combobox"
          aria-expanded={isOpen && suggestions !== null}
          aria-controls={`${id}-list`}
          aria-activedescendant={reached < 0 ? undefined : `${id}-${reached}`}
          value={picker.search}
          onChange={({ target }) => {
            open();
            setReached(-1);
            picker.type(target.value);
          }}
          onFocus={open}
          onBlur={() => {
            closing.current = setTimeout(() => setIsOpen(false), CLOSES_AFTER);
          }}
          onKeyDown={handleKey}
        />
        {isOpen && suggestions && (
          <div className={styles.suggestions} id={`${id}-list`} role="listbox">
            {suggestions.map((product, place) => (
              <div
                key={product.id}
                id={`${id}-${place}`}
                className="search-suggestion-item"
                role="option"
                tabIndex={-1}
                aria-selected={product.sku === picker.pickedSku || place === reached}
                onMouseDown={(event) => {
                  event.preventDefault();
                  choose(product);
                }}
              >
                {suggestionText(product)}
              </div>
            ))}
            {!suggestions.length && <p className={styles.nothing}>No se encontraron productos.</p>}
          </div>
        )}
      </div>
      <div className={styles.amounts}>
        <output className={styles.price} aria-label="Precio de lista">
          {formatCOP(picker.price)}
        </output>
        <label className={styles.units}>
          <span>QTY:</span>
          <input
            className="input"
            type="number"
            inputMode="numeric"
            min={1}
            placeholder="Cant."
            value={picker.typedUnits}
            onFocus={({ target }) => target.select()}
            onChange={({ target }) => picker.typeUnits(target.value)}
            onBlur={picker.settleUnits}
          />
        </label>
        <button
          className="btn secondary"
          type="button"
          disabled={!picker.canAdd}
          onClick={picker.add}
        >
          Añadir
        </button>
      </div>
    </section>
  );
}
