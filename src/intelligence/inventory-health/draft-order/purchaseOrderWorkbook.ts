import { downloadWorkbook } from '@/core/files/spreadsheet';
import {
  type ConfirmedPurchaseOrder,
  draftLineCost,
} from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';

/** Downloads the order as a workbook. */
export function exportConfirmedOrder({ id, items }: ConfirmedPurchaseOrder): Promise<void> {
  const rows = items.map((line) => ({
    SKU: line.sku,
    Producto: line.nombre,
    Presentacion: line.presentacion,
    Cantidad: line.cantidadAPedir,
    Costo: line.costo,
    Subtotal: draftLineCost(line),
  }));
  return downloadWorkbook(`Pedido_${id}.xlsx`, [
    { name: 'Pedido', rows, widths: [14, 40, 16, 10, 12, 14] },
  ]);
}
