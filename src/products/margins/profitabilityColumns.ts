import type { SheetRow } from '@/core/files/spreadsheet';
import type { ListaPrecios } from '@/core/records/maestroItem';
import { foldedKey } from '@/core/text/foldedKey';

/** Head of a column, undefined when the sheet lacks it. */
type Column = string | undefined;

export interface ProfitabilityColumns {
  sku: Column;
  cost: Column;
  /** In the order of the price lists. */
  lists: { list: ListaPrecios; price: Column; margin: Column }[];
}

/** The first column of the sheet that has one of the names, however it is written. */
function findSheetColumn(headers: readonly string[], names: readonly string[]): Column {
  const keys = new Set(names.map(foldedKey).filter(Boolean));
  return headers.find((header) => keys.has(foldedKey(header)));
}

export function findProfitabilityColumns(
  rows: readonly SheetRow[],
  priceLists: readonly ListaPrecios[],
): ProfitabilityColumns {
  // A row has no keys for its empty cells.
  const headers = [...new Set(rows.flatMap((row) => Object.keys(row)))];
  return {
    sku: findSheetColumn(headers, ['SKU', 'Referencia', 'Ref']),
    cost: findSheetColumn(headers, ['Costo', 'Costos', 'Costo Producto']),
    lists: priceLists.map((list) => {
      const { id, nombre } = list;
      return {
        list,
        price: findSheetColumn(headers, [`Precio_${nombre}`, `Precio_${id}`, nombre]),
        margin: findSheetColumn(headers, [
          `Margen_%_${nombre}`,
          `MG % ${nombre}`,
          `Margen_%_${id}`,
        ]),
      };
    }),
  };
}
