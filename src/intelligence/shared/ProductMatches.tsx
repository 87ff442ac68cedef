import type { ReactNode } from 'react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';
import type { useCombobox } from '@/controls/useCombobox';
import type { Producto } from '@/core/records/producto';

export interface ProductMatchesProps {
  search: ReturnType<typeof useCombobox<Producto>>;
  /** What stands under a product's name, and at its right. */
  describe(product: Producto): [below: string | undefined, beside: ReactNode];
}

/** The list under a search field for products. */
export function ProductMatches({ search, describe }: ProductMatchesProps) {
  if (!search.isOpen) return null;
  return (
    <div
      className={`suggestions ${look.results}`}
      {...search.listProps}
      role="listbox"
      aria-label="Productos"
    >
      {search.options.map((product, place) => {
        const [below, beside] = describe(product);
        return (
          <button
            key={product.id}
            className="search-suggestion-item"
            type="button"
            {...search.optionProps(product, place)}
          >
            <span>
              <strong>{product.nombre}</strong>
              <small>{below}</small>
            </span>
            <span>{beside}</span>
          </button>
        );
      })}
      {search.options.length ? null : (
        <p className="search-suggestion-item muted">Sin resultados</p>
      )}
    </div>
  );
}
