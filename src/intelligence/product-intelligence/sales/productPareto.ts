/*
 * Ranks the sold products by value and gives each its share and the running share, together with
 * totals for the whole table. The orders are first walked in slices under an abort signal, and
 * each sold line is added to the tally of its SKU. After the walk the sets become counts and the
 * rows are sorted. The percentages come last, because both need the grand total and the running
 * one also needs the final order of the rows.
 */
import { toISODateString } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import { forEachInSlices } from '@/core/lists/slicedWork';
import { unitsByQtyUnlessZero } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { toTrimmedText } from '@/core/text/trimmedText';
import { totalOf } from '@/intelligence/shared/figures';
import { soldLines } from '@/intelligence/soldLines';

export interface ProductParetoRow {
  sku: string;
  nombre: string;
  presentacion: string;
  totalUnidades: number;
  /** Pesos. */
  totalVenta: number;
  pedidosCount: number;
  clientesCount: number;
  /** Percent of all sales. */
  participacionPct: number;
  /** Percent of this row and those above it. */
  acumuladoPct: number;
  /** Date text. */
  ultimaVenta: string;
}

export interface ProductParetoSummary {
  /** Pesos. */
  totalVenta: number;
  totalUnidades: number;
  productosConVenta: number;
  clientesConVenta: number;
  pedidosConsiderados: number;
}

/** A row while the orders are walked. */
interface Tally {
  row: ProductParetoRow;
  product: Producto | undefined;
  /**
   * Sets rather than counters, so that an order with two lines of the SKU, or a client with
   * several orders, counts once.
   */
  orders: Set<string>;
  clients: Set<string>;
  /** YYYY-MM-DD of `ultimaVenta`. */
  lastDay: string;
}

const { compare: compareNames } = new Intl.Collator('es');

function newTally(sku: string, product: Producto | undefined): Tally {
  const row = {
    sku,
    nombre: sku,
    presentacion: '',
    totalUnidades: 0,
    totalVenta: 0,
    pedidosCount: 0,
    clientesCount: 0,
    participacionPct: 0,
    acumuladoPct: 0,
    ultimaVenta: '',
  };
  return { row, product, orders: new Set(), clients: new Set(), lastDay: '' };
}

async function tallySales(
  orders: readonly Pedido[],
  catalogo: readonly Producto[],
  signal: AbortSignal,
): Promise<Tally[]> {
  // Trimmed like the SKUs of the lines, or the lookup would miss; of entries with the same SKU the
  // last one wins.
  const products = new Map(catalogo.map((product) => [toTrimmedText(product.sku), product]));
  const dayOf = readOnce<string, string>(toISODateString);
  const tallies = new Map<string, Tally>();
  const count = (order: Pedido) => {
    const { id, facturaNum, clienteId, fecha = '' } = order;
    // Without an id or invoice number, client and date text together stand for the order, so two
    // such orders with the same pair count as one.
    const orderKey = toTrimmedText(id || facturaNum || `${clienteId}_${fecha}`);
    const client = toTrimmedText(clienteId);
    const day = dayOf(fecha);
    for (const line of soldLines(order)) {
      const sku = toTrimmedText(line.sku);
      const units = unitsByQtyUnlessZero(line);
      // A skipped line leaves no trace: it adds no order, no client and no last sale either.
      if (!sku || units <= 0) continue;
      let tally = tallies.get(sku);
      if (!tally) {
        tally = newTally(sku, products.get(sku));
        tallies.set(sku, tally);
      }
      const { row, product } = tally;
      // The row starts with its SKU as the name; the first real name found, the line's before the
      // catalogue's, then stays.
      if (row.nombre === sku) row.nombre = line.nombre || product?.nombre || sku;
      row.presentacion ||= line.presentacion || product?.presentacion || '';
      row.totalUnidades += units;
      // A subtotal that reads as 0 gives way to units times price: 3 units at 2000 add 6000.
      row.totalVenta += toFiniteNumber(line.subtotal) || units * toFiniteNumber(line.precio);
      tally.orders.add(orderKey);
      if (client) tally.clients.add(client);
      // Days compare as YYYY-MM-DD text, so the orders may come in any sequence; within one day
      // the text met first stays.
      if (!row.ultimaVenta || day > tally.lastDay) {
        row.ultimaVenta = fecha;
        tally.lastDay = day;
      }
    }
  };
  await forEachInSlices(orders, count, signal);
  return [...tallies.values()];
}

/** Every product sold in the orders, the greatest value first. */
export async function buildProductPareto(
  validOrders: readonly Pedido[],
  catalogo: readonly Producto[],
  signal: AbortSignal,
): Promise<{ rows: ProductParetoRow[]; summary: ProductParetoSummary }> {
  const rows = (await tallySales(validOrders, catalogo, signal))
    .map(({ row, orders, clients }) => ({
      ...row,
      pedidosCount: orders.size,
      clientesCount: clients.size,
    }))
    .sort(
      (a, b) =>
        b.totalVenta - a.totalVenta ||
        b.totalUnidades - a.totalUnidades ||
        compareNames(a.nombre, b.nombre),
    );
  const totalVenta = totalOf(rows, (row) => row.totalVenta);
  let running = 0;
  for (const row of rows) {
    // Sales of 600, 300 and 100 give shares of 60, 30 and 10, and running shares of 60, 90 and
    // 100. When the total isn't positive, each share is 0 and nothing is divided by zero.
    row.participacionPct = totalVenta > 0 ? (row.totalVenta / totalVenta) * 100 : 0;
    running += row.participacionPct;
    // The sum of fractions can drift slightly past 100.
    row.acumuladoPct = Math.min(100, running);
  }
  // Adding up the rows' client counts would count a client once for each product bought, so the
  // orders are asked instead.
  const clients = new Set(validOrders.map(({ clienteId }) => toTrimmedText(clienteId)));
  clients.delete('');
  return {
    rows,
    summary: {
      totalVenta,
      totalUnidades: totalOf(rows, (row) => row.totalUnidades),
      productosConVenta: rows.length,
      clientesConVenta: clients.size,
      pedidosConsiderados: validOrders.length,
    },
  };
}
