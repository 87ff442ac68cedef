import {
  readCellNumber,
  readSheetRows,
  type SheetRow,
  SpreadsheetError,
} from '@/core/files/spreadsheet';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { mapWithYields } from '@/core/lists/slicedWork';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { findListPriceEntry, getPriceInList } from '@/core/rules/priceLists';
import type { TimedCost } from '@/core/rules/purchaseCosts';
import type { NuevoCambioInventario } from '@/products/costing/cambioInventario';
import { rememberManualCost } from '@/products/costing/productCostService';
import {
  marginOnPrice,
  readListPriceEntry,
  writeListPriceEntry,
} from '@/products/margins/listPriceRules';
import {
  findProfitabilityColumns,
  type ProfitabilityColumns,
} from '@/products/margins/profitabilityColumns';
import type { SetCatalogo } from '@/products/persistence/catalogPersistence';

export interface ProfitabilityImportInput {
  file: File;
  catalogo: Producto[];
  listasDePrecios: ListaPrecios[];
  costOf(product: Producto): number;
  mayImportPrices: boolean;
  mayImportCosts: boolean;
  setCatalogo: SetCatalogo;
}

export interface ProfitabilityImportResult {
  products: number;
  costs: number;
  priceEntries: number;
  /** New costs by SKU key. */
  manualCosts: [string, TimedCost][];
}

/** The workbook was read and holds nothing to import; the message says why. */
export class NothingToImport extends Error {}

interface ImportedProduct {
  product: Producto;
  /** The cost that the file brought, when it differs from the product's own. */
  newCost: number | undefined;
  priceEntries: number;
}

type ImportRules = Pick<
  ProfitabilityImportInput,
  'costOf' | 'mayImportPrices' | 'mayImportCosts'
> & { columns: ProfitabilityColumns };

const readNumber = (row: SheetRow, column: string | undefined) =>
  readCellNumber(column === undefined ? undefined : row[column]);

/** The product with what its row says; itself when the row says nothing new. */
export function importRow(product: Producto, row: SheetRow, rules: ImportRules): ImportedProduct {
  const { columns, costOf, mayImportPrices, mayImportCosts } = rules;
  const costInFile = mayImportCosts ? readNumber(row, columns.cost) : undefined;
  const cost = costInFile === undefined ? undefined : Math.max(0, costInFile);
  const costo = cost ?? costOf(product);

  let precios = product.precios ?? {};
  let priceEntries = 0;
  for (const { list, price, margin } of columns.lists) {
    const priceInFile = mayImportPrices ? readNumber(row, price) : undefined;
    const marginInFile = mayImportPrices ? readNumber(row, margin) : undefined;
    if (priceInFile === undefined && marginInFile === undefined && cost === undefined) continue;
    // Older workbooks show a price that is a bare number, and its margin, as 0: coming back so, they haven't changed.
    const isShownAsZero =
      priceInFile === 0 && typeof findListPriceEntry(product, list) !== 'object';
    const entry = readListPriceEntry(product, list);
    const current = isShownAsZero ? { ...entry, precio_base: 0, margen: 0 } : entry;
    const published = getPriceInList(product, list);
    const newPrice = Math.max(0, Math.round(priceInFile ?? current.precio_base));
    const isKept = priceInFile === undefined || newPrice === current.precio_base;
    const precio_base = isKept ? published : newPrice;
    const margen =
      marginInFile === undefined
        ? marginOnPrice(precio_base, costo)
        : Math.min(99, Math.max(0, Math.round(marginInFile)));
    const isSame =
      precio_base === published && margen === current.margen && costo === current.costo;
    if (isSame) continue;
    priceEntries += 1;
    precios = writeListPriceEntry(precios, list, { precio_base, margen, costo });
  }

  const newCost = cost === toFiniteNumber(product.costo) ? undefined : cost;
  if (newCost === undefined && !priceEntries) return { product, newCost, priceEntries };
  return {
    product: { ...product, precios, ...(newCost === undefined ? {} : { costo: newCost }) },
    newCost,
    priceEntries,
  };
}

async function readRows(file: File): Promise<SheetRow[]> {
  const rows = await readSheetRows(file).catch((error) => {
    const hasNoSheet = error instanceof SpreadsheetError && error.reason === 'no-sheet';
    throw hasNoSheet ? new NothingToImport('El archivo no tiene hojas para importar.') : error;
  });
  if (!rows.length) throw new NothingToImport('El archivo no tiene filas para importar.');
  return rows;
}

/** Of several rows of one SKU the lowest counts. */
function rowsBySku(rows: SheetRow[], column: string | undefined): Map<string, SheetRow> {
  const bySku = new Map(
    column === undefined ? [] : rows.map((row) => [normalizeSkuKey(row[column]), row]),
  );
  bySku.delete('');
  if (!bySku.size) throw new NothingToImport('No encontré columna SKU en el Excel.');
  return bySku;
}

function costChange(product: Producto, newCost: number, fecha: Date): NuevoCambioInventario {
  return {
    sku: normalizeSkuKey(product.sku),
    producto: product.nombre,
    presentacion: product.presentacion || 'N/A',
    tipoCambio: 'COSTO',
    valorAnterior: toFiniteNumber(product.costo),
    valorNuevo: newCost,
    origen: 'importacion_excel_rentabilidad',
    usuario: 'Gestión de Rentabilidad',
    fecha,
    detalle: 'Importación Excel desde Gestión de Rentabilidad.',
  };
}

/** Rejects with a text for the user when the workbook holds nothing to import. */
export async function importProfitabilityWorkbook(
  input: ProfitabilityImportInput,
): Promise<ProfitabilityImportResult> {
  const { catalogo, setCatalogo } = input;
  const rows = await readRows(input.file);
  const columns = findProfitabilityColumns(rows, input.listasDePrecios);
  const bySku = rowsBySku(rows, columns.sku);
  const startedAt = Date.now();

  const rules = { ...input, columns };
  const inventoryLogs: NuevoCambioInventario[] = [];
  const result: ProfitabilityImportResult = {
    products: 0,
    costs: 0,
    priceEntries: 0,
    manualCosts: [],
  };
  const products = await mapWithYields(catalogo, (product) => {
    const sku = normalizeSkuKey(product.sku);
    const row = bySku.get(sku);
    if (!row) return product;
    const imported = importRow(product, row, rules);
    if (imported.product !== product) result.products += 1;
    result.priceEntries += imported.priceEntries;
    if (imported.newCost !== undefined) {
      inventoryLogs.push(costChange(product, imported.newCost, new Date(startedAt)));
      result.manualCosts.push([sku, { value: imported.newCost, millis: startedAt }]);
    }
    return imported.product;
  });
  if (!result.products) throw new NothingToImport('No encontré cambios nuevos para aplicar.');

  await setCatalogo(products, { inventoryLogs });
  for (const [sku, { value, millis }] of result.manualCosts) rememberManualCost(sku, value, millis);
  return { ...result, costs: result.manualCosts.length };
}
