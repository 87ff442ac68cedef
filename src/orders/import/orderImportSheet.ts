/*
 * Turns the rows of a sheet into import lines, each with a verdict. For each row,
 * `parseOrderImportRows` finds the cells by their column heads, reads them with the date, hour and
 * number readers, looks the product up by SKU and has `faultOf` judge the result. Cells that can't
 * be read don't throw: they become defaults such as today, 08:00 or 0, and a line with a fault is
 * kept with its reason.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { sheetRowNumber } from '@/core/files/faultyRows';
import { readCellNumber, type SheetCell, type SheetRow } from '@/core/files/spreadsheet';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { getPriceInList } from '@/core/rules/priceLists';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { ImportedOrderState, OrderImportLine } from '@/orders/import/orderImportRecords';

/** Older products hold their code as `codigo`. */
type CatalogProduct = Producto & { codigo?: string };

const MILLIS_A_DAY = 86_400_000;
/** Day number of 1970-01-01 in spreadsheets. */
const EPOCH_DAY = 25_569;

/** Heads under which a column may stand, the preferred one first. */
const columns = {
  order: ['numero_pedido', 'pedido', 'factura', 'id'],
  date: ['fecha', 'date'],
  hour: ['hora', 'time', 'hour'],
  state: ['estado', 'status', 'situacion'],
  seller: ['vendedor', 'asesor', 'comercial'],
  client: ['cliente_codigo', 'cliente', 'id_cliente', 'nit'],
  sku: ['sku_producto', 'sku', 'referencia', 'item'],
  quantity: ['cantidad', 'qty', 'unidades'],
  price: ['precio_unitario', 'precio', 'valor'],
  notes: ['observaciones', 'notas'],
  payment: ['forma_pago', 'medio_pago', 'pago'],
} as const;

type Column = keyof typeof columns;
type Cells = Partial<Record<Column, SheetCell>>;

/**
 * The text of a cell must equal one of these once trimmed and in capitals. 'en ruta' is found,
 * 'EN_RUTA' isn't and becomes 'PENDIENTE'.
 */
const states: readonly ImportedOrderState[] = [
  'FACTURADO',
  'ANULADO',
  'EN RUTA',
  'ENTREGADO',
  'PENDIENTE',
];

/** The day of the cell as YYYY-MM-DD; a date that can't be read counts as today. */
export function readImportDate(cell: SheetCell | undefined, now: Date): string {
  // Day 0 would be 1899-12-30, so it is treated as a cell without a date.
  if (typeof cell === 'number' && cell !== 0) {
    // Rounding down drops the time of day: 45000.9 gives 19431 days after 1970. The result is
    // built and written in UTC, so the zone of the machine can't move it to another day.
    const day = new Date((Math.floor(cell) - EPOCH_DAY) * MILLIS_A_DAY);
    // A number such as 1e15 is beyond what a `Date` holds, and `toISOString` would throw.
    if (!Number.isNaN(day.getTime())) return day.toISOString().slice(0, 10);
  }
  const text = toTrimmedText(cell);
  // The text must start with the day; a time may follow. '15/03/2023' isn't recognised and gives
  // today.
  return /^\d{4}-\d{2}-\d{2}(?!\d)/.exec(text)?.[0] ?? todayLocalISODate(now);
}

const toHour = (hours: number, minutes: number) =>
  [hours, minutes].map((part) => String(part).padStart(2, '0')).join(':');

/** The time of day as HH:MM; "08:00" when the cell holds none. */
export function readImportHour(cell: SheetCell | undefined): string {
  if (typeof cell === 'number') {
    // To the millisecond: day numbers aren't exact, and 14:30 would become 14:29.
    const seconds = Math.floor(Number(((cell % 1) * 86_400).toFixed(3)));
    // For 45000.75 there are 64,800 seconds after midnight: 64,800 / 3600 is 18, with no minutes
    // left.
    if (seconds > 0) return toHour(Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60));
    // With less than a second left, a number between 0 and 1 is a time just after midnight. A
    // whole number is a day without a time.
    return cell > 0 && cell < 1 ? '00:00' : '08:00';
  }
  const [, hourText, minutes, half] =
    /(\d{1,2}):(\d{2})(?::\d{2})?(?:\s*([ap])[.\s]*m)?/i.exec(toTrimmedText(cell)) ?? [];
  // Without a match this is `NaN`, which fails the comparison below and leads to the default hour.
  let hour = Number(hourText);
  // 12 counts as 0 before the half is added: 12:10 AM is 00:10 and 2:30 PM is 14:30. Hours above
  // 12 are already on the 24-hour clock and stay as they are.
  if (half && hour <= 12) hour = (hour % 12) + (half.toLowerCase() === 'p' ? 12 : 0);
  return hour < 24 && Number(minutes) < 60 ? toHour(hour, Number(minutes)) : '08:00';
}

/** In a row the first head counts under which it has a value. */
function createCellReader(): (row: SheetRow) => Cells {
  // Lives as long as the reader, so each distinct head is folded once and not again for every row.
  const heads = new Map<string, string>();
  const toHead = (text: string) => {
    const head = heads.get(text) ?? foldText(text);
    heads.set(text, head);
    return head;
  };
  return (row) => {
    const values = new Map<string, SheetCell>();
    for (const [text, value] of Object.entries(row)) {
      const head = toHead(text);
      // Blank cells are left out so that another head can fill the column: with an empty 'Pedido',
      // the order number comes from 'Factura'.
      if (value === undefined || toTrimmedText(value) === '') continue;
      // Two heads may fold to the same text; the first one with a value keeps its place.
      if (!values.has(head)) values.set(head, value);
    }
    const cells: Cells = {};
    for (const [column, aliases] of Object.entries(columns) as [Column, readonly string[]][]) {
      // The sequence of the aliases decides, not that of the columns in the sheet.
      const head = aliases.find((alias) => values.has(alias));
      if (head) cells[column] = values.get(head);
    }
    return cells;
  };
}

function indexBySku(products: readonly CatalogProduct[]): Map<string, CatalogProduct> {
  const index = new Map<string, CatalogProduct>();
  for (const product of products) {
    const sku = normalizeSkuKey(product.sku || product.codigo || product.id);
    // A later product replaces an earlier one with the same key. Empty keys are left out, so a row
    // without a SKU finds no product.
    if (sku) index.set(sku, product);
  }
  return index;
}

/** For a row without a price. Older products hold the general price in a field of its own, others among their lists. */
function usualPrice(product: Producto | undefined): number {
  if (!product) return 0;
  const listed = getPriceInList(product, { id: 'general', nombre: 'General' });
  // A price of 0 counts as missing and passes on to the next source; the cost comes last.
  return product.precio_general || listed || product.costo || 0;
}

/** Why the line can't be imported; "" when it can. */
function faultOf(line: OrderImportLine, isKnown: boolean, isCatalogEmpty: boolean): string {
  // Only the first fault is told, so the sequence of the checks matters: a row without a client
  // and without a SKU says 'Sin cliente'.
  if (!line.numero_pedido) return 'Sin pedido';
  if (!line.cliente_codigo) return 'Sin cliente';
  if (!line.vendedor) return 'Sin vendedor';
  if (!line.sku_producto) return 'Sin SKU';
  if (!isKnown) return isCatalogEmpty ? 'DB Vacía' : 'Producto no existe';
  if (line.cantidad <= 0) return 'Cantidad 0';
  return line.precio_unitario < 0 ? 'Precio negativo' : '';
}

/** One line with its verdict for each row that names an order or a product. */
export function parseOrderImportRows(
  rows: readonly SheetRow[],
  products: readonly CatalogProduct[],
): OrderImportLine[] {
  const readCells = createCellReader();
  const catalog = indexBySku(products);
  const lines: OrderImportLine[] = [];
  for (const [place, row] of rows.entries()) {
    const cells = readCells(row);
    const numero_pedido = toTrimmedText(cells.order);
    const sku_producto = normalizeSkuKey(cells.sku);
    // Rows with neither are skipped, so a line's index isn't its row's index; `place` still counts
    // them.
    if (!numero_pedido && !sku_producto) continue;

    const product = catalog.get(sku_producto);
    const state = toTrimmedText(cells.state).toUpperCase();
    // The date cell also supplies the hour when there is no hour cell: '2023-03-15 18:30' fills
    // both. Only a missing price cell gets the usual price; one that can't be read becomes 0.
    const line: OrderImportLine = {
      fila: sheetRowNumber(row, place),
      numero_pedido,
      fecha: readImportDate(cells.date, new Date()),
      hora: readImportHour(cells.hour ?? cells.date),
      estado: states.find((name) => name === state) ?? 'PENDIENTE',
      vendedor: toTrimmedText(cells.seller),
      cliente_codigo: toTrimmedText(cells.client),
      sku_producto,
      cantidad: readCellNumber(cells.quantity) ?? 0,
      precio_unitario:
        cells.price === undefined ? usualPrice(product) : (readCellNumber(cells.price) ?? 0),
      observaciones: cells.notes,
      forma_pago: cells.payment,
      nombre_producto: product?.nombre ?? 'NO ENCONTRADO',
      categoria: product ? product.categoria || 'General' : '-',
      presentacion: product?.presentacion || '-',
      _isValid: false,
      _error: '',
    };
    // Comes last because it reads the finished fields; `_isValid` is derived from it so that the
    // two can't disagree.
    line._error = faultOf(line, product !== undefined, catalog.size === 0);
    line._isValid = line._error === '';
    lines.push(line);
  }
  return lines;
}
