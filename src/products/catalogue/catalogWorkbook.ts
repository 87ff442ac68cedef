/*
 * Turns products into flat spreadsheet rows and offers them as a dated workbook. The caller
 * chooses through CatalogColumns whether costs and which price lists appear.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { downloadWorkbook } from '@/core/files/spreadsheet';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { getPriceInList } from '@/core/rules/priceLists';

export interface CatalogColumns {
  withCosts: boolean;
  /** Price lists with a column of their own. */
  priceLists: readonly ListaPrecios[];
}

/** A record a product; the bulk import reads the same columns. */
export function buildCatalogRows(
  products: readonly Producto[],
  { withCosts, priceLists }: CatalogColumns,
): Record<string, string | number>[] {
  // Names are worked out once for all rows: "Punto de Venta" becomes precio_punto_de_venta. Two
  // lists whose names come out equal would share one column, with the later price standing.
  const priceColumns = priceLists.map((list) => ({
    list,
    name: `precio_${list.nombre.toLowerCase().replace(/\s+/g, '_')}`,
  }));
  // Empty fields get the same defaults in each row, and a minimum order of 0 is written as 1.
  // Without withCosts the costo key is absent, not blank.
  return products.map((product) => ({
    sku: product.sku,
    nombre: product.nombre,
    categoria: product.categoria || 'General',
    presentacion: product.presentacion || 'Unidad',
    empaque: product.empaquePredeterminado || 'Unidad',
    stock_disponible: product.stock_disponible || 0,
    min_pedido: product.min_pedido || 1,
    ...(withCosts ? { costo: product.costo || 0 } : {}),
    ...Object.fromEntries(
      priceColumns.map(({ list, name }) => [name, getPriceInList(product, list)]),
    ),
  }));
}

export function downloadCatalog(products: readonly Producto[], columns: CatalogColumns) {
  return downloadWorkbook(`Inventario_Completo_${todayLocalISODate()}.xlsx`, [
    { name: 'Inventario', rows: buildCatalogRows(products, columns) },
  ]);
}
