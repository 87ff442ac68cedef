/*
 * Lets the user find and pick the product that a rule requires. The parent holds the chosen SKU,
 * and this field holds the search text for the time when nothing is chosen. The input shows the
 * chosen product if there is one, otherwise the typed text. Typing, the clear button and "Cambiar"
 * all go through `type`, which drops the choice; picking an option sets the SKU and empties the
 * search.
 */
import { useState } from 'react';
import type { Producto } from '@/core/records/producto';
import styles from './PlanDialogs.module.css';
import { ProductSearchBox, searchProducts } from './ProductSearchBox';

/**
 * Caps the rows drawn for a broad or empty search. The heading counts listed rows, so it never
 * shows a higher number than this.
 */
const MOST_LISTED = 50;

interface RequiredProductFieldProps {
  catalogo: Producto[];
  sku: string;
  onChange(sku: string): void;
}

/**
 * Used for the options and again for the confirmation line below the box, so both read alike.
 */
const describe = ({ nombre, sku, presentacion }: Producto) => (
  <span>
    <b>{nombre}</b> {presentacion} <small className="muted">SKU: {sku}</small>
  </span>
);

/** The product of a rule. Typing drops the chosen one. */
export function RequiredProductField({ catalogo, sku, onChange }: RequiredProductFieldProps) {
  const [typed, setTyped] = useState('');
  // An SKU that the catalogue lacks counts as no choice here: the field shows the typed text,
  // while the parent still holds that SKU.
  const chosen = catalogo.find((product) => product.sku === sku);
  // "Arroz" with the presentation "500 g" reads "Arroz - 500 g"; without one it reads just
  // "Arroz", as `filter` drops the empty part.
  const text = chosen ? [chosen.nombre, chosen.presentacion].filter(Boolean).join(' - ') : typed;
  // Both steps are needed. Without `onChange('')` the product would stay chosen, and its name
  // would keep covering what is typed.
  const type = (search: string) => {
    setTyped(search);
    onChange('');
  };
  return (
    <ProductSearchBox
      label="Producto Requerido"
      text={text}
      chosenSku={sku}
      findOptions={() => searchProducts(catalogo, typed.trim()).slice(0, MOST_LISTED)}
      heading={(count) =>
        `${count} producto(s) ${typed.trim() ? 'encontrado(s)' : '(escriba para filtrar)'}`
      }
      describe={describe}
      onType={type}
      onChoose={(product) => {
        // Otherwise the old search would show up again once the parent resets the SKU, for example
        // to start the next rule.
        setTyped('');
        onChange(product.sku);
      }}
      tool={
        text && (
          <button
            className="icon-btn"
            type="button"
            aria-label="Borrar búsqueda"
            onClick={() => type('')}
          >
            ✕
          </button>
        )
      }
    >
      {chosen && (
        <p className={styles.line}>
          <span>✓ {describe(chosen)}</span>
          <button className="btn small" type="button" onClick={() => type('')}>
            Cambiar
          </button>
        </p>
      )}
    </ProductSearchBox>
  );
}
