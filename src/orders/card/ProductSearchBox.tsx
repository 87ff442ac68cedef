import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { NarrowProductSearch } from '@/orders/card/NarrowProductSearch';
import styles from '@/orders/card/ProductSearchBox.module.css';
import type { SearchedLine } from '@/orders/card/productSearch';
import { SuggestionHeader, SuggestionRows } from '@/orders/card/SuggestionList';
import { useProductSearch } from '@/orders/card/useProductSearch';

export interface ProductSearchBoxProps {
  onAdd(lines: SearchedLine[]): void;
  /** The catalogue or its prices are still loading: nothing can be found. */
  loading: boolean;
  catalogo: Producto[];
  /** Name of the price list. */
  listaPrecios?: string;
  listaPreciosId?: string;
  /** `progress` is 0 when focused and 1 when not, unless given. */
  onMobileSearchFocusChange?(focused: boolean, progress?: number): void;
}

/** Finds products, keeps the ticked ones over several searches, and hands them over as order lines. */
export function ProductSearchBox(props: ProductSearchBoxProps) {
  const { loading, onMobileSearchFocusChange } = props;
  const isNarrow = useIsMobile();
  const search = useProductSearch(props);
  if (isNarrow) {
    return (
      <NarrowProductSearch
        search={search}
        loading={loading}
        onFocusChange={onMobileSearchFocusChange}
      />
    );
  }
  return (
    <div className={styles.box}>
      <input
        ref={search.fieldRef}
        className={styles.field}
        aria-label="Buscar productos"
        placeholder={loading ? 'Cargando catálogo...' : 'Buscar'}
        autoComplete="off"
        value={search.query}
        onChange={(event) => search.type(event.target.value)}
        onFocus={search.openOnFocus}
      />
      {search.isOpen && search.matches.length > 0 && (
        <div className={styles.list}>
          <SuggestionHeader
            search={search}
            onAdd={() => {
              if (search.add()) onMobileSearchFocusChange?.(false);
            }}
          />
          <SuggestionRows search={search} />
        </div>
      )}
    </div>
  );
}
