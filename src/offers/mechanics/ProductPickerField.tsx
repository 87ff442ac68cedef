/*
 * Offers two ways to find products by typing: a picker for a single sku and a tick list for
 * several lead products. Both keep only the search text in local state, while the choice itself
 * lives in the benefit and changes through callbacks. They share shortList, so they offer the same
 * products for the same search.
 */
import { useState } from 'react';
import type { Producto } from '@/core/records/producto';
import styles from '@/offers/sections/PlanDialogs.module.css';
import { describeProduct, TextField, toggled } from '@/offers/sections/PlanFields';
import { NO_PRODUCTS, ProductSearchBox, searchProducts } from '@/offers/sections/ProductSearchBox';
import type { BenefitFormProps } from './BenefitFields';

/**
 * Bounds the list that is offered as well as the number of matches reported beneath the tick list.
 */
const LISTED = 8;

/** The first matches, filled up with the catalogue's first other products; none without a match. */
function shortList(catalogo: readonly Producto[], matches: readonly Producto[]): Producto[] {
  // Without this the filling alone would appear, and products that don't match would look like
  // results.
  if (matches.length === 0) return [];
  // With matches S17 to S19 in a catalogue from S0 on, the union holds eleven products and the cut
  // leaves S17, S18, S19 and S0 to S4. The Set removes a product found in both parts by identity,
  // so the matches must be the catalogue's own objects. Matches go in first because a Set keeps
  // insertion order.
  return [...new Set([...matches.slice(0, LISTED), ...catalogo.slice(0, LISTED)])].slice(0, LISTED);
}

interface ProductPickerFieldProps {
  label: string;
  helpText?: string;
  /**
   * The sku of the choice; removing the choice reports an empty sku through onChange, not
   * undefined.
   */
  value: string | undefined;
  onChange(sku: string): void;
  catalogo: Producto[];
}

export function ProductPickerField({
  label,
  helpText,
  value,
  onChange,
  catalogo,
}: ProductPickerFieldProps) {
  const [text, setText] = useState('');
  // A sku that the catalogue lacks finds nothing, so neither the product line nor its remove
  // button appears, though the value stays stored.
  const chosen = catalogo.find(({ sku }) => sku === value);
  return (
    <ProductSearchBox
      label={label}
      text={text}
      chosenSku={value}
      findOptions={() => shortList(catalogo, searchProducts(catalogo, text))}
      describe={describeProduct}
      onType={setText}
      onChoose={({ sku }) => onChange(sku)}
      // A search that is left standing would pass for a chosen product.
      onClose={() => setText('')}
    >
      {chosen && (
        <p className={styles.line}>
          <b>{describeProduct(chosen)}</b>
          <button
            className="icon-btn"
            type="button"
            aria-label={`Quitar ${chosen.nombre}`}
            onClick={() => onChange('')}
          >
            ✕
          </button>
        </p>
      )}
      {helpText && <small>{helpText}</small>}
    </ProductSearchBox>
  );
}

export function LeadProductsSelector({ parametros, onUpdate, catalogo }: BenefitFormProps) {
  const [text, setText] = useState('');
  // Ticked products outside the current short list stay in this array, because a tick toggles one
  // sku against the whole stored list. The count below therefore covers them too.
  const skus = parametros.skus_lider ?? [];
  const matches = searchProducts(catalogo, text);
  return (
    <div className={styles.box}>
      <TextField
        label="Productos Líderes / marcar múltiples"
        placeholder="Buscar"
        value={text}
        onChange={setText}
      />
      <div className="layout-stack-sm">
        {matches.length === 0 && <p className="muted">{NO_PRODUCTS}</p>}
        {shortList(catalogo, matches).map((product) => (
          <label key={product.sku} className="tick">
            <input
              type="checkbox"
              checked={skus.includes(product.sku)}
              onChange={() => onUpdate('skus_lider', toggled(skus, product.sku))}
            />
            {describeProduct(product)}
          </label>
        ))}
      </div>
      <small className="muted">
        Seleccionados: {skus.length} productos
        {text && ` • Mostrando: ${Math.min(LISTED, matches.length)} de ${catalogo.length}`}
      </small>
    </div>
  );
}
