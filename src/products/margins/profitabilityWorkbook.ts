import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { downloadWorkbook } from '@/core/files/spreadsheet';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { readListPriceEntry } from '@/products/margins/listPriceRules';

export interface ProfitabilityExportInput {
  catalogo: Producto[];
  listasDePrecios: ListaPrecios[];
  costOf(product: Producto): number;
}

const priceColumn = ({ nombre }: ListaPrecios) => `Precio_${nombre}`;
const marginColumn = ({ nombre }: ListaPrecios) => `Margen_%_${nombre}`;

/** `count`: products written. */
export async function exportProfitabilityWorkbook(
  input: ProfitabilityExportInput,
): Promise<{ fileName: string; count: number }> {
  const { catalogo, listasDePrecios, costOf } = input;
  const rows = catalogo.map((product) => ({
    SKU: product.sku,
    Producto: product.nombre,
    Presentacion: product.presentacion || 'N/A',
    Costo: costOf(product),
    ...Object.fromEntries(
      listasDePrecios.flatMap((list) => {
        const { precio_base, margen } = readListPriceEntry(product, list);
        return [
          [priceColumn(list), precio_base],
          [marginColumn(list), margen],
        ];
      }),
    ),
  }));
  const fileName = `Rentabilidad_${todayLocalISODate()}.xlsx`;
  const listColumns = listasDePrecios.flatMap((list) => [priceColumn(list), marginColumn(list)]);
  const header = ['SKU', 'Producto', 'Presentacion', 'Costo', ...new Set(listColumns)];
  await downloadWorkbook(fileName, [{ name: 'Rentabilidad', rows, header }]);
  return { fileName, count: rows.length };
}
