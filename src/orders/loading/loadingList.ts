import { isAnnulledUnderEitherName, unitsByUnidades } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { toTrimmedText } from '@/core/text/trimmedText';

/** Calendar dates, YYYY-MM-DD; "" for none. Without an end the start alone counts. */
export interface LoadingRange {
  start: string;
  end: string;
}

export const ALL_SELLERS = 'TODAS';

export type LoadingOrder = 'categoria' | 'nombre' | 'cantidad';

/** A seller or a municipality with what the range holds of it. */
export interface LoadingOption {
  valor: string;
  cantidadPedidos: number;
  totalUnidades: number;
}

/** What has to be loaded of one product. */
export interface LoadingRow {
  sku: string;
  /** By which it is ticked off: the SKU, which all combos share, so theirs has the name too. */
  mark: string;
  nombre: string;
  categoria: string;
  presentacion: string;
  /** Units. */
  cantidad: number;
  unidad: string;
}

export interface LoadingSummary {
  orders: number;
  rows: number;
  units: number;
  marked: number;
  /** Percent of the rows, whole. */
  progress: number;
}

const spanish = new Intl.Collator('es');

/** The day that the order names, whatever its time. */
export const orderDate = ({ fecha }: Pedido) => String(fecha ?? '').split('T', 1)[0] ?? '';

export const sellerKey = ({ vendedorNombre, creado_por, creadoPor }: Pedido) =>
  vendedorNombre || creado_por || creadoPor || 'SIN VENDEDOR';

export const municipalityKey = ({ ciudad }: Pedido) =>
  toTrimmedText(ciudad).toUpperCase() || 'SIN MUNICIPIO';

const sum = <T>(items: readonly T[], amountOf: (item: T) => number) =>
  items.reduce((total, item) => total + amountOf(item), 0);

const groupBy = <T>(items: readonly T[], keyOf: (item: T) => string) => {
  const groups = new Map<string, T[]>();
  for (const item of items) {
    const key = keyOf(item);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
};

/** The orders of these days that aren't voided. */
export function ordersOfRange(orders: readonly Pedido[], { start, end }: LoadingRange): Pedido[] {
  const last = end || start;
  return orders.filter((order) => {
    const date = orderDate(order);
    if (!date || !start || date < start || date > last) return false;
    return !isAnnulledUnderEitherName(order);
  });
}

const listOptions = (orders: readonly Pedido[], keyOf: (order: Pedido) => string) =>
  Array.from(
    groupBy(orders, keyOf),
    ([valor, group]): LoadingOption => ({
      valor,
      cantidadPedidos: group.length,
      totalUnidades: sum(group, ({ items }) => sum(items ?? [], unitsByUnidades)),
    }),
  );

/** Most orders first. */
export const listSellers = (orders: readonly Pedido[]) =>
  listOptions(orders, sellerKey).sort((a, b) => b.cantidadPedidos - a.cantidadPedidos);

export const listMunicipalities = (orders: readonly Pedido[]) =>
  listOptions(orders, municipalityKey).sort((a, b) => spanish.compare(a.valor, b.valor));

export const ordersOfSeller = (orders: Pedido[], seller: string) =>
  seller === ALL_SELLERS ? orders : orders.filter((order) => sellerKey(order) === seller);

/** None chosen means all. */
export const ordersOfMunicipalities = (orders: Pedido[], municipalities: readonly string[]) =>
  municipalities.length
    ? orders.filter((order) => municipalities.includes(municipalityKey(order)))
    : orders;

const isCombo = ({ sku }: ItemPedido) => sku === 'COMBO';

const nameCombo = ({ sku, nombre }: ItemPedido) => `${sku} ${nombre ?? ''}`;

export type ProductsBySku = ReadonlyMap<string, Producto>;

/** One line as it stands on the list. */
export function toLoadingRow(line: ItemPedido, products: ProductsBySku): LoadingRow {
  const product = products.get(line.sku);
  const sku = line.sku || 'S/C';
  return {
    sku,
    mark: isCombo(line) ? nameCombo(line) : sku,
    nombre: line.nombre ?? '',
    categoria: product?.categoria || 'Sin Categoría',
    presentacion: product?.presentacion || line.unidad || 'N/A',
    cantidad: unitsByUnidades(line),
    unidad: line.unidad || 'Und',
  };
}

/** One row for each key, and for each combo, named after the first line of it, in the order in which they are met. */
export function addUpLines(
  orders: readonly Pedido[],
  products: ProductsBySku,
  keyOf: (line: ItemPedido) => string,
): LoadingRow[] {
  const rows = new Map<string, LoadingRow>();
  for (const line of orders.flatMap(({ items }) => items ?? [])) {
    const key = isCombo(line) ? nameCombo(line) : keyOf(line);
    const row = rows.get(key);
    if (row) row.cantidad += unitsByUnidades(line);
    else rows.set(key, toLoadingRow(line, products));
  }
  return [...rows.values()];
}

/** Lines without a SKU stand apart by their names. */
export const listLoadingRows = (orders: readonly Pedido[], products: ProductsBySku) =>
  addUpLines(orders, products, ({ sku, nombre }) => sku || nombre || '');

export function searchRows(rows: LoadingRow[], search: string): LoadingRow[] {
  const wanted = search.toLowerCase();
  if (!wanted) return rows;
  return rows.filter(({ nombre, sku, categoria }) =>
    [nombre, sku, categoria].some((text) => text.toLowerCase().includes(wanted)),
  );
}

export const byName = (a: LoadingRow, b: LoadingRow) => spanish.compare(a.nombre, b.nombre);

const comparisons: Record<LoadingOrder, (a: LoadingRow, b: LoadingRow) => number> = {
  categoria: (a, b) => spanish.compare(a.categoria, b.categoria) || byName(a, b),
  nombre: byName,
  cantidad: (a, b) => b.cantidad - a.cantidad,
};

export const sortRows = (rows: readonly LoadingRow[], order: LoadingOrder) =>
  [...rows].sort(comparisons[order]);

export interface LoadingBlock {
  categoria: string;
  rows: LoadingRow[];
  units: number;
}

/** Of rows that stand in the order of their categories. */
export const groupByCategory = (rows: readonly LoadingRow[]) =>
  Array.from(
    groupBy(rows, ({ categoria }) => categoria),
    ([categoria, group]): LoadingBlock => ({
      categoria,
      rows: group,
      units: sum(group, ({ cantidad }) => cantidad),
    }),
  );

export function summarizeLoading(
  orders: number,
  rows: readonly LoadingRow[],
  marks: ReadonlySet<string>,
): LoadingSummary {
  const marked = rows.filter(({ mark }) => marks.has(mark)).length;
  return {
    orders,
    rows: rows.length,
    units: sum(rows, ({ cantidad }) => cantidad),
    marked,
    progress: rows.length ? Math.round((marked * 100) / rows.length) : 0,
  };
}
