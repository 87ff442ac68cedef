/*
 * Draws the product catalogue as a table that renders only a window of its rows. useListWindow
 * gives the range to draw and the heights of the spacer rows above and below, and each drawn row
 * passes its element back through measureRow. The buttons of a row call into the shared catalog
 * object, while rights decides which of them are enabled. With no products, a single row tells
 * whether the list is still awaited or the search found nothing.
 */
import { Eye, type LucideIcon, Pencil, ReceiptText, Trash2, Warehouse } from 'lucide-react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { SpaceRow } from '@/controls/SpaceRow';
import { SEARCHED_CARD, TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { ProductCatalogViewProps } from '@/products/catalogue/ProductCatalogView';
import type { ProductCatalog } from '@/products/catalogue/useProductCatalog';
import { noProductsText } from '@/products/record/productSearch';
import styles from './ProductCatalogView.module.css';

/**
 * products is the list to show, already narrowed by the caller; search is used here only for the
 * text of an empty table.
 */
interface ProductTableProps {
  products: Producto[];
  search: string;
  catalog: ProductCatalog;
  rights: ProductCatalogViewProps;
}

/**
 * The titles stand in the order of the cells in ProductRow, so a new column needs a change in both
 * places. The length also sets the span of the spacer rows and of the message row, and each title
 * doubles as a React key and must be unique.
 */
const COLUMNS = [
  'SKU',
  'Producto',
  'Presentacion',
  'Categoria',
  'Cantidad',
  'Validación',
  'Acciones',
];

export function ProductTable({ products, search, catalog, rights }: ProductTableProps) {
  const isPhone = useIsMobile(769);
  const isAwaited = useIsAwaited('products');
  // The window is counted in places of products: first is included and end is not, as slice
  // expects. The row kind depends on the viewport because cards on a phone and table rows are laid
  // out differently.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    products.length,
    isPhone ? SEARCHED_CARD : TABLE_ROW,
  );
  return (
    <div ref={listRef} className={`table-frame ${styles.frame}`}>
      <table className={`record-table ${styles.table}`}>
        <thead>
          <tr>
            {COLUMNS.map((title) => (
              <th key={title} scope="col">
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          <SpaceRow columns={COLUMNS.length} height={spaceBefore} />
          {products.slice(first, end).map((product, place) => (
            <ProductRow
              // A search changes the texts of a phone's cards; at a desk the focus has to stay with its product.
              key={isPhone ? first + place : product.id}
              product={product}
              place={first + place}
              measure={measureRow}
              catalog={catalog}
              rights={rights}
            />
          ))}
          <SpaceRow columns={COLUMNS.length} height={spaceAfter} />
          {!products.length && (
            <tr>
              <td className={styles.nothing} colSpan={COLUMNS.length}>
                {isAwaited ? 'Cargando productos...' : noProductsText(search)}
              </td>
            </tr>
          )}
        </tbody>
      </table>
    </div>
  );
}

/**
 * place is the position in the whole list, not in the drawn window.
 */
interface ProductRowProps extends Pick<ProductTableProps, 'catalog' | 'rights'> {
  product: Producto;
  place: number;
  measure(row: HTMLTableRowElement | null): void;
}

function ProductRow({ product, place, measure, catalog, rights }: ProductRowProps) {
  // A missing stock counts as 0. Zero and negative stock both get the 'tag-reponer' badge, and a
  // negative number is shown as it is.
  const stock = product.stock_disponible || 0;
  // Only an explicit true counts; a product without the field appears as SIN VALIDAR.
  const isValidated = product.validar_stock === true;
  // Striping by place in the whole list keeps a row's shade steady while scrolling. With first at
  // 41, the second drawn row has place 42 and stays unstriped, whatever its position in the
  // window.
  return (
    <tr ref={measure} data-index={place} className={place % 2 ? styles.odd : undefined}>
      <td data-label="SKU">{product.sku}</td>
      <td className="cell-name">
        <b>{product.nombre}</b>
        <small className={styles.phoneOnly}>{product.presentacion || 'N/A'}</small>
      </td>
      <td className={styles.deskOnly}>{product.presentacion || 'N/A'}</td>
      <td className={styles.deskOnly}>{product.categoria || 'N/A'}</td>
      <td data-label="Cantidad">
        <span className={`badge ${stock > 0 ? 'tag-base' : 'tag-reponer'}`}>{stock}</span>
      </td>
      <td className="cell-state">
        <span className={`pill ${isValidated ? 'ok' : 'no'}`}>
          {isValidated ? 'VALIDADO' : 'SIN VALIDAR'}
        </span>
      </td>
      <td className="cell-actions">
        <RowActions product={product} catalog={catalog} rights={rights} />
      </td>
    </tr>
  );
}

/**
 * One button of a row. Leaving out isAllowed means that the action needs no right; refusedTitle
 * replaces the tooltip when it is false.
 */
interface RowAction {
  icon: LucideIcon;
  title: string;
  run(product: Producto): void;
  isAllowed?: boolean;
  refusedTitle?: string;
  className?: string;
}

function RowActions({ product, catalog, rights }: Omit<ProductRowProps, 'place' | 'measure'>) {
  // The order here is the order of the buttons. Each right falls back to false explicitly, because
  // an undefined isAllowed would take the default of true below and enable the button.
  const actions: RowAction[] = [
    { icon: Eye, title: 'Ver detalles', run: catalog.openDetails },
    {
      icon: Warehouse,
      title: 'Ver/Editar Stock y Precios',
      run: catalog.openInventory,
      isAllowed: rights.canOpenInventory ?? false,
      refusedTitle: 'Sin permiso para inventario',
      className: styles.deskOnly,
    },
    {
      icon: ReceiptText,
      title: 'Ver facturas de ingreso',
      run: catalog.openPurchases,
      isAllowed: rights.canViewPurchaseInvoices ?? false,
      refusedTitle: 'Sin permiso para ver facturas de compra',
    },
    {
      icon: Pencil,
      title: 'Editar Producto',
      run: catalog.openForm,
      isAllowed: rights.canEditProducts ?? false,
      refusedTitle: 'Sin permiso para editar',
    },
    {
      icon: Trash2,
      title: 'Eliminar Producto',
      run: catalog.remove,
      isAllowed: rights.canDeleteProducts ?? false,
      refusedTitle: 'Sin permiso para eliminar',
      className: `danger ${styles.deskOnly}`,
    },
  ];
  // While the catalog is busy every button is disabled, even those that need no right, but the
  // tooltip changes only for a missing right. run is called without its object, so the catalog
  // functions must not rely on "this".
  return actions.map(
    ({ icon: Icon, title, run, isAllowed = true, refusedTitle, className = '' }) => (
      <button
        key={title}
        className={`icon-btn ${className}`}
        type="button"
        title={isAllowed ? title : refusedTitle}
        aria-label={`${title}: ${product.nombre}`}
        disabled={catalog.isBusy || !isAllowed}
        onClick={() => run(product)}
      >
        <Icon aria-hidden="true" />
      </button>
    ),
  );
}
