/*
 * Product field of an invoice line, with suggestions from the catalogue below it. Typing changes
 * the line through `onChange`, the changed text gives new suggestions, and a pick fills in SKU,
 * description and VAT together. The line itself lives in the parent; the only state kept here is
 * the place of the list, which is measured again while the list is open.
 */
import { type CSSProperties, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useCombobox } from '@/controls/useCombobox';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { placeProductSuggestions } from '@/purchasing/screens/invoice-form/placeProductSuggestions';
import type { PurchaseFormLine } from '@/purchasing/screens/invoice-form/purchaseFormState';
import { purchaseLineLabel } from '@/purchasing/screens/invoice-form/purchaseLineLabel';
import {
  findCatalogProduct,
  suggestProducts,
} from '@/purchasing/screens/invoice-form/purchaseProductSearch';
import { vatOfNewestPurchase } from '@/purchasing/screens/invoice-form/vatOfNewestPurchase';
import styles from './PurchaseForm.module.css';

interface LineProductFieldProps {
  line: PurchaseFormLine;
  catalogo: Producto[];
  facturasCompra: FacturaCompra[];
  disabled: boolean;
  onChange(fields: Partial<PurchaseFormLine>): void;
}

/**
 * The suggestions pass an empty text, so their labels rest on the product alone.
 */
const labelOf = (text: string, { nombre, presentacion }: Producto) =>
  purchaseLineLabel(text, nombre, presentacion);

/** A line gets its SKU by a pick alone, and loses it when its text is edited. */
export function LineProductField(props: LineProductFieldProps) {
  const { line, catalogo, facturasCompra, disabled, onChange } = props;
  const search = useCombobox<Producto>({
    startsAtFirst: true,
    findOptions() {
      // A line that has its SKU gets no suggestions until an edit clears it. No match gives null
      // as well, not an empty list.
      const found = line.sku ? [] : suggestProducts(catalogo, line.descripcion);
      return found.length ? found : null;
    },
    // Text and SKU change in one call, so the line can't keep the SKU of a product that its text
    // no longer names. The VAT rate stays until the next pick.
    onType: (descripcion) => onChange({ descripcion, sku: '', encontrado: false }),
    // Empty parts are dropped before joining: 'Café' with '500 g' gives 'Café • 500 g', and
    // without a presentation just 'Café'.
    onChoose: ({ sku, nombre, presentacion }) =>
      onChange({
        sku: normalizeSkuKey(sku),
        descripcion: [nombre, presentacion].filter(Boolean).join(' • '),
        ivaPorcentaje: vatOfNewestPurchase(sku, facturasCompra),
        encontrado: true,
      }),
  });

  // The list lies at the end of the page, where the table's sideways scrolling can't clip it.
  const field = useRef<HTMLInputElement>(null);
  const [place, setPlace] = useState<CSSProperties>();
  const { isOpen } = search;
  // A layout effect measures before the browser paints, so the list doesn't first show up in the
  // wrong place.
  useLayoutEffect(() => {
    if (!isOpen) return;
    const follow = () => {
      const box = field.current?.getBoundingClientRect();
      if (box) setPlace(placeProductSuggestions(box, { width: innerWidth, height: innerHeight }));
    };
    // Places the list once on opening, as no scroll or resize may follow.
    follow();
    const following = new AbortController();
    // Scroll events of inner elements don't bubble up to the window; only with `capture` does the
    // list follow when the table itself is scrolled. The one signal removes both listeners.
    const options = { capture: true, passive: true, signal: following.signal };
    window.addEventListener('scroll', follow, options);
    window.addEventListener('resize', follow, options);
    return () => following.abort();
  }, [isOpen]);

  // When the catalogue has no product for the SKU, the line's own description is shown.
  const product = findCatalogProduct(catalogo, line.sku);
  const label = product ? labelOf(line.descripcion, product) : line.descripcion;
  return (
    <>
      <input
        {...search.fieldProps}
        {...search.inputProps}
        ref={field}
        className="input"
        aria-label="Producto"
        placeholder="Buscar"
        disabled={disabled}
        value={label}
      />
      {/* A phone's field cuts the end, where the size stands. */}
      {product && (
        <small className={styles.whole} aria-hidden="true">
          {label}
        </small>
      )}
      {isOpen &&
        createPortal(
          <div
            {...search.fieldProps}
            {...search.listProps}
            role="listbox"
            aria-label="Resultados de productos"
            className={styles.suggestions}
            style={place}
          >
            {search.options.map((option, index) => (
              <button
                key={option.id ?? option.sku}
                className="search-suggestion-item"
                type="button"
                {...search.optionProps(option, index)}
              >
                <b>{option.sku}</b>
                <span>{labelOf('', option)}</span>
              </button>
            ))}
          </div>,
          document.body,
        )}
    </>
  );
}
