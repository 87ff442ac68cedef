/*
 * Draws the results of a product search as a header, with the count and the add button, and a list
 * of rows to tick. Both parts read the same `search` object, which holds the matches and the
 * ticked SKUs; a press on a row goes back to it through `toggle`. Adding the ticked products is
 * left to the caller's `onAdd`.
 */
import type { ReactNode } from 'react';
import { formatCOP } from '@/core/formatting/money';
import type { Producto } from '@/core/records/producto';
import { getPriceForList } from '@/core/rules/priceLists';
import { getMinimumUnits } from '@/orders/card/productSearch';
import styles from '@/orders/card/SuggestionList.module.css';
import type { ProductSearch } from '@/orders/card/useProductSearch';

export interface SuggestionHeaderProps {
  search: ProductSearch;
  onAdd(): void;
  /** Stands above the count of ticked products. */
  children?: ReactNode;
}

/** Stays in sight while the suggestions scroll. */
export function SuggestionHeader({ search, onAdd, children }: SuggestionHeaderProps) {
  // Counts every ticked SKU, including those that the current query no longer lists.
  const { length } = search.selected;
  return (
    <div className={styles.header}>
      {children}
      <div className={styles.summary}>
        <output>
          {length} {length === 1 ? 'producto' : 'productos'}
        </output>
        {length > 0 && (
          <button className="btn small primary" type="button" onClick={onAdd}>
            Agregar
          </button>
        )}
      </div>
    </div>
  );
}

export function SuggestionRows({ search }: { search: ProductSearch }) {
  // The SKU is both the row's key and what a tick is stored by, so two matches with the same SKU
  // would be ticked together.
  return (
    <div role="listbox" aria-label="Productos" aria-multiselectable="true">
      {search.matches.map((product) => (
        <Suggestion
          key={product.sku}
          product={product}
          price={getPriceForList(product, ...search.priceListKeys)}
          isTicked={search.selected.includes(product.sku)}
          onToggle={() => search.toggle(product.sku)}
        />
      ))}
    </div>
  );
}

interface SuggestionProps {
  product: Producto;
  /** Pesos. */
  price: number;
  isTicked: boolean;
  onToggle(): void;
}

function Suggestion({ product, price, isTicked, onToggle }: SuggestionProps) {
  const { nombre, sku, stock_disponible, presentacion } = product;
  // The same minimum gives an added line its units: a `min_pedido` of 12 shows "Min 12", while 0
  // or none counts as 1 and shows no badge.
  const minimum = getMinimumUnits(product);
  return (
    <div
      className="search-suggestion-item"
      role="option"
      aria-selected={isTicked}
      tabIndex={0}
      // Who ticks a product goes on typing, and a phone's keyboard stays.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onToggle}
      onKeyDown={(event) => {
        // A div with the role of an option gets no click from the keyboard, so Enter and Space are
        // handled here; other keys, such as Tab, keep their effect.
        if (event.key !== 'Enter' && event.key !== ' ') return;
        // Space would otherwise scroll the list.
        event.preventDefault();
        onToggle();
      }}
    >
      {/* Only shows; the whole row is what one presses. */}
      <input type="checkbox" checked={isTicked} readOnly inert />
      <span className={styles.product}>
        <b>{nombre}</b>
        <small>
          {sku} | Inv: {stock_disponible ?? 0} | {presentacion || '-'} |{' '}
          {formatCOP(price).replace(/\s/, '')}
          {minimum > 1 && (
            <>
              {' | '}
              <span className="badge">Min {minimum}</span>
            </>
          )}
        </small>
      </span>
    </div>
  );
}
