/*
 * Produces the ranked lists of routes, clients, sellers and categories, and the spread of purchase
 * frequency, as chart text. Each rule takes the valid orders of everybody or of the current scope,
 * sums them under a key, and turns the largest sums into lines. The work is done in generators
 * chained with `yield*`, so a long list of orders can be paused midway. An empty ranking gives
 * empty text, which the rules replace with their own "no data" wording.
 */
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { orderLines } from '@/kpi/engine/metrics/recordReaders';
import { plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import type { OrdersInRange } from '@/kpi/engine/metrics/sales/ordersInRange';
import {
  clientsByCode,
  clientsByIdOrCode,
  productsBySku,
  routeOf,
} from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesRules } from '@/kpi/engine/metrics/sales/salesPreparation';
import { type ClientSales, salesByClient } from '@/kpi/engine/metrics/sales/salesSums';
import { addTo, ranked, type Tally, tallySliced } from '@/kpi/engine/metrics/sales/tallies';
import {
  type ChartSeriesText,
  seriesLine,
  shortenLabel,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { plainLineFigures } from '@/kpi/engine/metrics/series/lineFigures';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** Labels with the least and the most orders of their clients. */
const PURCHASE_FREQUENCIES = [
  ['1 compra', 1, 1],
  ['2-3 compras', 2, 3],
  ['4-6 compras', 4, 6],
  ['7-10 compras', 7, 10],
  ['+10 compras', 11, 999],
] as const;

/** The largest sums; "" without any. */
export function topLines(
  sums: ReadonlyMap<string, number>,
  count: number,
  labelOf = (key: string) => key,
): ChartSeriesText {
  // Labels are made after ranking and cutting, so two keys whose shortened labels look alike
  // remain separate lines with their own sums.
  return ranked(sums)
    .slice(0, count)
    .map(([key, sum]) => seriesLine(labelOf(key), sum))
    .join('\n');
}

function* topRoutes(
  { valid }: OrdersInRange,
  count: number,
  { clientes }: KpiContext,
): Sliced<ChartSeriesText> {
  const clients = clientsByCode(clientes);
  return topLines(yield* tallySliced(valid, (order) => routeOf(order, clients), plainTotal), count);
}

function* topClients(
  { valid }: OrdersInRange,
  count: number,
  labelOf: (client: ClientSales) => string,
): Sliced<ChartSeriesText> {
  // `toSorted` sorts a copy, leaving the list from `salesByClient` in its order; clients with
  // equal totals keep their relative places.
  return (yield* salesByClient(valid))
    .toSorted((a, b) => b.total - a.total)
    .slice(0, count)
    .map((client) => seriesLine(labelOf(client), client.total))
    .join('\n');
}

/** Of the period: the "chart_" lists over everybody's orders, the "ven_" lists over the scope's. */
export const TOP_LISTS: SalesRules<ChartSeriesText> = {
  *chart_rutas_comparativo(sales) {
    return (yield* topRoutes(yield* sales.all(), 10, sales.context)) || 'Sin datos';
  },

  *ven_historico_rutas(sales) {
    return (yield* topRoutes(yield* sales.scope(), 5, sales.context)) || 'Sin ventas';
  },

  *chart_clientes_top(sales) {
    // The name comes from the client record, the business names first, and falls back to the id.
    // The scope's list further down uses the name found in the sales instead, so one client can be
    // labelled differently in the two.
    const labelOf = ({ id }: ClientSales) => {
      const client = clientsByIdOrCode(sales.context.clientes).get(id);
      return shortenLabel(
        client?.razon_social || client?.nombre_negocio || client?.nombre || id || 'unknown',
        20,
      );
    };
    return (yield* topClients(yield* sales.all(), 10, labelOf)) || 'Sin datos';
  },

  *ven_historico_clientes(sales) {
    const labelOf = ({ name }: ClientSales) => shortenLabel(name || 'Sin Nombre', 18);
    return (yield* topClients(yield* sales.scope(), 5, labelOf)) || 'Sin ventas';
  },

  *ven_historico_vendedores(sales) {
    const { valid } = yield* sales.scope();
    // Sums are kept under the full name and shortened only for display; shortening first would
    // merge sellers who share their first 15 characters.
    const sums = yield* tallySliced(
      valid,
      (order) => order.vendedorNombre || 'Sin Asignar',
      plainTotal,
    );
    return topLines(sums, 5, (name) => shortenLabel(name, 15)) || 'Sin ventas';
  },

  *chart_categorias_venta(sales) {
    const products = productsBySku(sales.context.catalogo);
    const sums: Tally = new Map();
    // Amounts are taken from the lines, not from the order's total, since one order can span
    // several categories. A line whose SKU isn't in the catalogue counts under "Sin Categoría".
    yield* forEachSliced((yield* sales.all()).valid, (order) => {
      for (const line of orderLines(order)) {
        const product = products.get(line.sku);
        addTo(
          sums,
          product?.categoria || product?.linea || 'Sin Categoría',
          plainLineFigures(line).amount,
        );
      }
    });
    return topLines(sums, 8) || 'Sin datos';
  },

  *chart_frecuencia_compra(sales) {
    const clients = yield* salesByClient((yield* sales.all()).valid);
    // Both bounds are inclusive: a client with 3 orders belongs to "2-3 compras", one with 4 to
    // the next band. Bands without clients still give a line with 0, so no fallback text is
    // needed.
    return PURCHASE_FREQUENCIES.map(([label, least, most]) =>
      seriesLine(label, clients.filter(({ orders }) => orders >= least && orders <= most).length),
    ).join('\n');
  },
};
