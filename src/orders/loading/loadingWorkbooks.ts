import { downloadWorkbook } from '@/core/files/spreadsheet';
import { showErrorAlert } from '@/core/messages/alertService';
import type { Pedido } from '@/core/records/orderRecord';
import {
  addUpLines,
  byName,
  type LoadingRange,
  type LoadingRow,
  orderDate,
  type ProductsBySku,
  sellerKey,
  toLoadingRow,
} from '@/orders/loading/loadingList';

export interface LoadingExport {
  orders: readonly Pedido[];
  products: ProductsBySku;
  range: LoadingRange;
}

const productCells = (row: LoadingRow) => ({
  SKU: row.sku,
  Nombre: row.nombre,
  Categoría: row.categoria,
  Presentación: row.presentacion,
  Cantidad: row.cantidad,
  Unidad: row.unidad,
});

const clientName = ({ clienteNombre, cliente }: Pedido) =>
  clienteNombre || (typeof cliente === 'string' && cliente) || 'Sin cliente';

/** One record for each line of each order, oldest day first. */
export function detailRecords({ orders, products }: LoadingExport) {
  return orders
    .flatMap((order) =>
      (order.items ?? []).map((line) => ({
        Fecha: orderDate(order),
        Factura: order.facturaNum || order.id || 'Sin factura',
        Vendedor: sellerKey(order),
        Cliente: clientName(order),
        ...productCells(toLoadingRow(line, products)),
      })),
    )
    .sort((a, b) => Number(a.Fecha > b.Fecha) - Number(a.Fecha < b.Fecha));
}

/** One record for each SKU and each combo; all lines without a SKU stand together. */
export function totalRecords({ orders, products }: LoadingExport) {
  return addUpLines(orders, products, ({ sku }) => sku || '')
    .sort(byName)
    .map(productCells);
}

async function download(
  kind: 'Desglosado' | 'Unificado',
  { start, end }: LoadingRange,
  rows: object[],
): Promise<void> {
  try {
    await downloadWorkbook(`Cargue_${kind}_${start}_a_${end || start}.xlsx`, [
      { name: `Cargue ${kind}`, rows },
    ]);
  } catch (error) {
    console.error('[cargue]', error);
    showErrorAlert('No se pudo generar el archivo de Excel. Intenta de nuevo.');
  }
}

export const downloadDetail = (content: LoadingExport) =>
  download('Desglosado', content.range, detailRecords(content));

export const downloadTotals = (content: LoadingExport) =>
  download('Unificado', content.range, totalRecords(content));
