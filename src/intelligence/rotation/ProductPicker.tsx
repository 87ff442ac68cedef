/*
 * Lets the user find a catalogue product by typing part of its name, SKU, category or
 * presentation. The typed text is kept here, `findMatches` turns it into a short list of options,
 * and `useCombobox` drives the field and the list through the props it returns. The choice itself
 * belongs to the caller, who learns of it through `onPick` and of its end through `onClear`.
 */
import { Search } from 'lucide-react';
import { useState } from 'react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';
import { useCombobox } from '@/controls/useCombobox';
import { formatCOP } from '@/core/formatting/money';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';
import { ProductMatches } from '@/intelligence/shared/ProductMatches';
import { getSuggestedUnitPrice } from './plan/suggestedUnitPrice';
import styles from './RotationAssistant.module.css';
import { formatPresentation } from './rotationFormats';

export interface ProductPickerProps {
  catalogo: readonly Producto[];
  onPick(product: Producto): void;
  /** The field was emptied. */
  onClear(): void;
}

const MAX_MATCHES = 8;

/**
 * One text per product in catalogue order, because `findMatches` pairs them by index. The spaces
 * between the fields let a search run across two neighbours: "arroz a1" finds the name "Arroz"
 * with the SKU "A1".
 */
const searchTexts = rememberForList((catalogo: readonly Producto[]) =>
  catalogo.map(({ nombre, sku, categoria, presentacion }) =>
    [nombre, sku, categoria, presentacion].join(' ').toLowerCase(),
  ),
);

/** Capitals play no part, accents do. Null without a match. */
function findMatches(catalogo: readonly Producto[], text: string): Producto[] | null {
  const wanted = text.trim().toLowerCase();
  // Every text includes the empty one, so a blank field would otherwise list the first products of
  // the catalogue.
  if (!wanted) return null;
  const texts = searchTexts(catalogo);
  const matches = catalogo.filter((_, place) => texts[place]?.includes(wanted));
  return matches.length ? matches.slice(0, MAX_MATCHES) : null;
}

/** The chosen product stays while another text is typed. */
export function ProductPicker({ catalogo, onPick, onClear }: ProductPickerProps) {
  const [text, setText] = useState('');
  const search = useCombobox({
    findOptions: () => findMatches(catalogo, text),
    onType(typed) {
      setText(typed);
      // Spaces alone count as empty, as they do in `findMatches`.
      if (!typed.trim()) onClear();
    },
    onChoose(product: Producto) {
      setText(`${product.sku} - ${product.nombre}`);
      onPick(product);
    },
    startsAtFirst: true,
  });

  return (
    <div className={`field ${styles.picker}`} {...search.fieldProps}>
      <label htmlFor={search.inputProps.id}>Producto que vas a comprar</label>
      <div className={look.search}>
        <Search aria-hidden="true" />
        <input
          className="input"
          type="search"
          placeholder="Busca por SKU, nombre o categoria..."
          value={text}
          {...search.inputProps}
        />
        <ProductMatches
          search={search}
          describe={(product) => [
            `${product.sku} | ${formatPresentation(product.presentacion)}`,
            <>
              <strong>{formatCOP(getSuggestedUnitPrice(product))}</strong>
              <small>{product.categoria || 'Sin categoria'}</small>
            </>,
          ]}
        />
      </div>
    </div>
  );
}
