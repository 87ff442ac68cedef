import { SpaceRow } from '@/controls/SpaceRow';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import { formatCOP } from '@/core/formatting/money';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { marginOnPrice, readListPriceEntry } from '@/products/margins/listPriceRules';
import { noProductsText } from '@/products/record/productSearch';
import styles from './ProfitabilityView.module.css';

interface MarginTableProps {
  products: Producto[];
  priceLists: ListaPrecios[];
  costOf(product: Producto): number;
  search: string;
  onSearch(search: string): void;
  /** SKUs as stored. */
  selected: ReadonlySet<string>;
  onSelect(selected: ReadonlySet<string>): void;
  canSelect: boolean;
  isBusy: boolean;
}

/** Price and margin of every product in every list; on a phone it scrolls sideways below the names. */
export function MarginTable(props: MarginTableProps) {
  const { products, priceLists, search, selected, canSelect, isBusy } = props;
  const isMobile = useIsMobile();
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    products.length,
    TABLE_ROW,
  );
  const columns = 4 + Number(canSelect) + priceLists.length * 2;
  const isAllSelected = products.length > 0 && products.every(({ sku }) => selected.has(sku));
  const searchField = (
    <input
      placeholder="Buscar"
      aria-label="Buscar producto"
      value={search}
      disabled={isBusy}
      onChange={(event) => props.onSearch(event.target.value)}
    />
  );

  const toggle = (sku: string) => {
    const others = new Set(selected);
    if (!others.delete(sku)) others.add(sku);
    props.onSelect(others);
  };

  return (
    <div className="layout-stack-md">
      {isMobile ? <div className="search-bar">{searchField}</div> : null}
      <div ref={listRef} className={`table-frame ${styles.frame}`}>
        <table className={`inv-table ${styles.table}`} style={{ '--lists': priceLists.length }}>
          <thead>
            <tr>
              {canSelect ? (
                <th scope="col" className={styles.tick}>
                  <input
                    type="checkbox"
                    title="Seleccionar/Deseleccionar todos"
                    aria-label="Seleccionar/Deseleccionar todos"
                    checked={isAllSelected}
                    disabled={isBusy || !products.length}
                    onChange={() =>
                      props.onSelect(new Set(isAllSelected ? [] : products.map(({ sku }) => sku)))
                    }
                  />
                </th>
              ) : null}
              <th scope="col" className={styles.name}>
                {isMobile ? 'PRODUCTO' : searchField}
              </th>
              <th scope="col">CÓDIGO</th>
              <th scope="col">PRESENT.</th>
              <th scope="col" className="num">
                COSTO
              </th>
              {priceLists.flatMap(({ id, nombre }) => [
                <th key={`${id} $`} scope="col" className="num">{`$ ${nombre.toUpperCase()}`}</th>,
                <th key={`${id} %`} scope="col" className={`num ${styles.margin}`}>
                  MG %
                </th>,
              ])}
            </tr>
          </thead>
          <tbody>
            <SpaceRow columns={columns} height={spaceBefore} />
            {products.slice(first, end).map((product, place) => (
              <ProductRow
                key={product.id}
                product={product}
                place={first + place}
                measure={measureRow}
                cost={props.costOf(product)}
                priceLists={priceLists}
                isSelected={selected.has(product.sku)}
                canSelect={canSelect}
                isBusy={isBusy}
                onToggle={toggle}
              />
            ))}
            <SpaceRow columns={columns} height={spaceAfter} />
            {products.length ? null : (
              <tr>
                <td className={styles.nothing} colSpan={columns}>
                  {noProductsText(search)}
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </div>
    </div>
  );
}

interface ProductRowProps extends Pick<MarginTableProps, 'priceLists' | 'canSelect' | 'isBusy'> {
  product: Producto;
  place: number;
  measure(row: HTMLTableRowElement | null): void;
  /** Pesos, the cost in effect. */
  cost: number;
  isSelected: boolean;
  onToggle(sku: string): void;
}

function ProductRow(props: ProductRowProps) {
  const { product, place, cost, isSelected } = props;
  const { sku, nombre } = product;
  const stripe = place % 2 ? styles.odd : '';
  return (
    <tr
      ref={props.measure}
      data-index={place}
      className={`${stripe} ${isSelected ? styles.selected : ''}`}
    >
      {props.canSelect ? (
        <td className={styles.tick}>
          <input
            type="checkbox"
            aria-label={`Seleccionar ${nombre}`}
            checked={isSelected}
            disabled={props.isBusy}
            onChange={() => props.onToggle(sku)}
          />
        </td>
      ) : null}
      <td className={styles.name}>{nombre}</td>
      <td>{sku}</td>
      <td>{product.presentacion || product.unidad_medida || '-'}</td>
      <td className="num">{formatCOP(cost)}</td>
      {props.priceLists.flatMap((list) => {
        const price = readListPriceEntry(product, list).precio_base;
        const margin = marginOnPrice(price, cost);
        return [
          <td key={`${list.id} $`} className="num">
            {formatCOP(price)}
          </td>,
          <td key={`${list.id} %`} className={`num ${styles.margin}`}>
            <span className={`badge ${marginClass(margin)}`}>{`${margin}%`}</span>
          </td>,
        ];
      })}
    </tr>
  );
}

function marginClass(margin: number): string | undefined {
  if (margin < 20) return 'tag-reponer';
  return margin < 30 ? styles.middling : 'tag-base';
}
