import { SlidersHorizontal } from 'lucide-react';
import { useEffect } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { SpaceRow } from '@/controls/SpaceRow';
import { SEARCHED_CARD, TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import { useRowsInSteps } from '@/controls/useRowsInSteps';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { getPriceInList } from '@/core/rules/priceLists';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { ProductCosts } from '@/products/costing/useProductCosts';
import { AdjustmentForm } from '@/products/inventory/AdjustmentForm';
import type { InventarioListProps } from '@/products/inventory/InventarioList';
import type { InventoryAdjustment } from '@/products/inventory/useInventoryAdjustment';
import { noProductsText } from '@/products/record/productSearch';
import styles from './InventarioList.module.css';

export interface InventoryTableProps {
  products: Producto[];
  search: string;
  costs: ProductCosts;
  adjustment: InventoryAdjustment;
  priceLists: ListaPrecios[];
  rights: InventarioListProps;
}

/** Cards that fill a phone's screen. */
const CARDS_IN_VIEW = 4;

/** The product that is being adjusted stands there as a form. */
export function InventoryTable(props: InventoryTableProps) {
  const { products, search, adjustment, rights } = props;
  const shownPrices = rights.canViewPrices ? props.priceLists : [];
  const columns = 5 + Number(rights.canViewCosts ?? false) + shownPrices.length;
  const isPhone = useIsMobile(769);
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    products.length,
    isPhone ? SEARCHED_CARD : TABLE_ROW,
  );
  const drawn = useRowsInSteps(products.slice(first, end), isPhone ? search : '', CARDS_IN_VIEW);
  const adjustedId = adjustment.product?.id;
  useEffect(() => {
    if (!adjustedId) return;
    listRef.current?.querySelector('form')?.scrollIntoView({ block: 'nearest' });
  }, [adjustedId, listRef]);
  const isAwaited = useIsAwaited('products');
  return (
    <div ref={listRef} className={`table-frame ${styles.frame}`}>
      <table className={`record-table ${styles.table}`} style={{ '--columns': columns }}>
        <thead>
          <tr>
            <th scope="col">SKU</th>
            <th scope="col">Producto</th>
            <th scope="col">PRES</th>
            {rights.canViewCosts && (
              <th scope="col" className="num">
                Costo
              </th>
            )}
            <th scope="col" className="num">
              Stock
            </th>
            {shownPrices.map(({ id, nombre }) => (
              <th key={id} scope="col" className="num">
                {nombre.toUpperCase()}
              </th>
            ))}
            <th scope="col" className="num">
              Acción
            </th>
          </tr>
        </thead>
        <tbody>
          <SpaceRow columns={columns} height={spaceBefore} />
          {drawn.map((product, place) =>
            product.id === adjustedId ? (
              <tr key={`form ${product.id}`} ref={measureRow} data-index={first + place}>
                <td className={styles.formCell} colSpan={columns}>
                  <AdjustmentForm {...props} product={product} />
                </td>
              </tr>
            ) : (
              <ProductRow
                // A search changes the texts of a phone's cards; at a desk the focus has to stay with its product.
                key={isPhone ? first + place : product.id}
                {...props}
                product={product}
                place={first + place}
                measure={measureRow}
                shownPrices={shownPrices}
              />
            ),
          )}
          <SpaceRow columns={columns} height={spaceAfter} />
          {!products.length && (
            <tr>
              <td className={styles.nothing} colSpan={columns}>
                {isAwaited ? 'Cargando productos...' : noProductsText(search)}
              </td>
            </tr>
          )}
        </tbody>
      </table>
    </div>
  );
}

interface ProductRowProps extends InventoryTableProps {
  product: Producto;
  place: number;
  measure(row: HTMLTableRowElement | null): void;
  shownPrices: ListaPrecios[];
}

function ProductRow(props: ProductRowProps) {
  const { product, place, costs, adjustment, rights } = props;
  const stock = toFiniteNumber(product.stock_disponible);
  const isOtherAdjusted = adjustment.product !== null;
  const stripe = place % 2 ? styles.odd : '';
  return (
    <tr
      ref={props.measure}
      data-index={place}
      className={`${stripe} ${isOtherAdjusted ? styles.dimmed : ''}`}
    >
      <td>{product.sku}</td>
      <td className="cell-name">
        <b>{product.nombre}</b>
      </td>
      <td>{product.presentacion || '-'}</td>
      {rights.canViewCosts && (
        <td className="num" data-label="Costo">
          {formatCOP(costs.costOf(product))}
        </td>
      )}
      <td className={`cell-amount ${styles.stock}`}>
        <span className={`badge ${stock > 0 ? 'tag-base' : 'tag-reponer'}`}>{stock}</span>
      </td>
      {props.shownPrices.map((list) => (
        <td key={list.id} className="num" data-label={list.nombre.toUpperCase()}>
          {formatCOP(getPriceInList(product, list))}
        </td>
      ))}
      <td className="cell-actions">
        <button
          className="icon-btn"
          type="button"
          title={adjustment.canAdjust ? 'Ajuste Manual' : 'Sin permisos de ajuste'}
          aria-label={`Ajuste Manual: ${product.nombre}`}
          disabled={!adjustment.canAdjust || isOtherAdjusted}
          onClick={() => adjustment.open(product)}
        >
          <SlidersHorizontal aria-hidden="true" />
        </button>
      </td>
    </tr>
  );
}
