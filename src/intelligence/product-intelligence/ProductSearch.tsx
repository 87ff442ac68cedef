/*
 * Searches the catalogue while the user types and hands the SKU of the chosen product to onPick.
 * searchTexts folds four fields of each product into one text and remembers the result for that
 * catalogue; findProducts looks for the folded input in those texts. An effect prepares them in an
 * idle moment once the catalogue is there. useCombobox runs the field, and ProductMatches draws
 * what was found.
 */
import { useEffect, useState } from 'react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';
import { useCombobox } from '@/controls/useCombobox';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';
import { foldText } from '@/core/text/foldText';
import { whenIdle } from '@/core/time/whenIdle';
import { ProductMatches } from '@/intelligence/shared/ProductMatches';
import styles from './HistorialProductos.module.css';

export interface ProductSearchProps {
  catalogo: readonly Producto[];
  onPick(sku: string): void;
}

const MAX_RESULTS = 8;
/** Milliseconds. */
const LONGEST_WAIT_FOR_IDLE = 1000;

/** A line for each field, so that no match runs from one into the next. */
const searchTexts = rememberForList((catalogo: readonly Producto[]) =>
  catalogo.map(({ nombre, sku, categoria, presentacion }) =>
    foldText([nombre, sku, categoria, presentacion].join('\n')),
  ),
);

/** Null while nothing is typed. */
function findProducts(catalogo: readonly Producto[], text: string): Producto[] | null {
  // The catalogue texts went through foldText as well; compared unfolded, the input could miss
  // them.
  const wanted = foldText(text);
  // Every string includes the empty one, so without this line an empty field would offer the first
  // 8 products.
  if (!wanted) return null;
  const texts = searchTexts(catalogo);
  // texts has the catalogue's order and length, so one index serves both. The matches aren't
  // ranked: of 20 hits, the 8 that come first in the catalogue are shown.
  return catalogo.filter((_, place) => texts[place]?.includes(wanted)).slice(0, MAX_RESULTS);
}

/** Finds the product to look at. */
export function ProductSearch({ catalogo, onPick }: ProductSearchProps) {
  const [text, setText] = useState('');
  // Not only with the first letter, which would wait for it.
  useEffect(() => whenIdle(() => searchTexts(catalogo), LONGEST_WAIT_FOR_IDLE), [catalogo]);
  const search = useCombobox({
    // Reads the text of the current render, so it has to stay a function made here.
    findOptions: () => findProducts(catalogo, text),
    onType: setText,
    onChoose({ sku }: Producto) {
      // With the text gone findProducts gives null again, which leaves the field ready for the
      // next search.
      setText('');
      onPick(sku);
    },
    startsAtFirst: true,
    staysOpen: true,
  });

  return (
    <div className={`${look.search} ${styles.search}`} {...search.fieldProps}>
      <input
        className="input"
        type="search"
        placeholder="Buscar"
        aria-label="Buscar producto"
        value={text}
        {...search.inputProps}
      />
      <ProductMatches
        search={search}
        describe={(product) => [
          product.categoria,
          <>
            <small>{product.sku}</small>
            <small>{`Stock: ${product.stock_disponible ?? 0}`}</small>
          </>,
        ]}
      />
    </div>
  );
}
