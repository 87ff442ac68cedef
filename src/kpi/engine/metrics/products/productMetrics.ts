/*
 * Works out the product indicators of a period from the lines of its orders.
 * `computeProductMetric` narrows the orders to the valid ones, sums their lines by SKU and answers
 * two keys directly from those sums; other keys go to a rule in a table, and only if a line was
 * sold. The rules about the best seller first pick the SKU by its full sales, then gather one line
 * of it from each order and describe those. The work is done in generators, so each step has to be
 * delegated to with `yield*` to get its result.
 */
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { unitsByUnidades } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { aggregateByKey } from '@/kpi/engine/metrics/indicatorAggregates';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import { compactRecords, orderLines } from '@/kpi/engine/metrics/recordReaders';
import { ordersInRange } from '@/kpi/engine/metrics/sales/ordersInRange';
import { clientsByCode, productsBySku, routeOf } from '@/kpi/engine/metrics/sales/recordLookups';
import {
  addTo,
  entryOf,
  highestBy,
  highestKey,
  type Tally,
  tallySliced,
} from '@/kpi/engine/metrics/sales/tallies';
import { shortenLabel } from '@/kpi/engine/metrics/series/chartSeriesText';
import { topLines } from '@/kpi/engine/metrics/series/topLists';
import {
  forEachSliced,
  rememberSliced,
  type Sliced,
  sumSliced,
} from '@/kpi/engine/metrics/slicedMetric';

/** An order with its first line of one product. */
interface ProductSale {
  order: Pedido;
  line: ItemPedido;
}

type ProductRule = (orders: readonly Pedido[], context: KpiContext) => Sliced<MetricResult>;

const SHOWN_PRODUCTS = 50;

const amountOf = ({ line }: ProductSale) => toFiniteNumber(line.subtotal);

/** Pesos by SKU, and of the lines without one, if there are any. */
const lineSums = rememberSliced(function* (orders: readonly Pedido[]) {
  const bySku: Tally = new Map();
  yield* forEachSliced(orders, (order) => {
    for (const { sku, subtotal } of orderLines(order))
      addTo(bySku, sku || '', toFiniteNumber(subtotal));
  });
  // The empty key held the lines without a SKU. It is taken out so that it can't win as best or
  // worst product. `undefined` says that there were no such lines, 0 that their amounts came to
  // nothing.
  const withoutSku = bySku.get('');
  bySku.delete('');
  return { bySku, withoutSku };
});

/**
 * One entry for each order that has the SKU, with its first matching line only. An order with two
 * lines of A, 100 and 50, brings 100 to whatever is built on this, while `lineSums` counts 150.
 */
const salesOfSku = rememberSliced(function* (orders: readonly Pedido[], sku: string) {
  const sales: ProductSale[] = [];
  yield* forEachSliced(orders, (order) => {
    const line = orderLines(order).find((item) => item.sku === sku);
    if (line) sales.push({ order, line });
  });
  return sales;
});

/** The SKU with the highest sales, or the lowest; the first met wins a tie. */
export function* topSkuBySales(
  orders: readonly Pedido[],
  mode: 'BEST' | 'WORST' = 'BEST',
): Sliced<string | undefined> {
  const { bySku } = yield* lineSums(orders);
  // Negated sums turn the lowest into the highest: of 500, 300, 100 and 100 the third wins with
  // -100, ahead of its equal.
  return highestBy(bySku, ([, sum]) => (mode === 'BEST' ? sum : -sum))?.[0];
}

const productName = (sku: string, { catalogo }: KpiContext) =>
  productsBySku(catalogo).get(sku)?.nombre || sku;

const nameAndSales = (mode: 'BEST' | 'WORST', withoutSku: string): ProductRule =>
  function* (orders, context) {
    const sku = yield* topSkuBySales(orders, mode);
    // Reached when all lines of the period lack a SKU. With no lines at all `computeProductMetric`
    // answers 0 before a rule runs.
    if (!sku) return withoutSku;
    const amount = yield* sumSliced(yield* salesOfSku(orders, sku), amountOf);
    return `${productName(sku, context)}\n${formatCOP(amount)}`;
  };

const ofBestSeller = (
  describe: (sales: readonly ProductSale[], context: KpiContext) => Sliced<MetricResult>,
): ProductRule =>
  function* (orders, context) {
    const sku = yield* topSkuBySales(orders);
    return sku ? yield* describe(yield* salesOfSku(orders, sku), context) : 0;
  };

const sumByClient = (sales: readonly ProductSale[]) =>
  tallySliced(sales, ({ order }) => order.clienteId, amountOf);

/** These give 0 for a period in which no line was sold. */
const RULES_OF_SOLD_LINES = new Map<string, ProductRule>(
  Object.entries<ProductRule>({
    prod_best_seller: nameAndSales('BEST', 'Sin Ventas'),
    prod_worst_seller: nameAndSales('WORST', 'N/A'),

    *prod_pareto_count(orders) {
      // Lines without a SKU join the rows as a single one that has an amount but no `sku`; it is 0
      // when there are none.
      const { bySku, withoutSku = 0 } = yield* lineSums(orders);
      const rows = Array.from(bySku, ([sku, amount]) => ({ sku, amount }));
      return aggregateByKey([...rows, { amount: withoutSku }], 'sku', 'amount', 'PARETO_COUNT');
    },

    /** The mean number of clients that bought a product. */
    *prod_cobertura(orders) {
      // A set for each SKU, so a client who buys the same product again counts once for it.
      const buyers = new Map<string, Set<string>>();
      yield* forEachSliced(orders, (order) => {
        for (const { sku } of orderLines(order)) {
          if (sku) entryOf(buyers, sku, () => new Set()).add(order.clienteId);
        }
      });
      // Without any SKU the size, 0, is itself the answer, which avoids 0 / 0.
      return buyers.size && (yield* sumSliced(buyers.values(), ({ size }) => size)) / buyers.size;
    },

    prod_best_seller_qty: ofBestSeller((sales) =>
      sumSliced(sales, ({ line }) => unitsByUnidades(line)),
    ),
    prod_best_seller_inv_count: ofBestSeller((sales) => sumSliced(sales, () => 1)),
    prod_best_seller_cli_count: ofBestSeller(function* (sales) {
      return (yield* sumByClient(sales)).size;
    }),
    prod_best_seller_top_route: ofBestSeller(function* (sales, { clientes }) {
      const clients = clientsByCode(clientes);
      return (
        highestKey(yield* tallySliced(sales, ({ order }) => routeOf(order, clients), amountOf)) ??
        'N/A'
      );
    }),
    prod_best_seller_top_client: ofBestSeller(function* (sales) {
      // Amounts are summed by client id, since the name can differ from order to order. The name
      // shown is the one on that client's last order in the list.
      const clientId = highestKey(yield* sumByClient(sales));
      return (
        sales.findLast(({ order }) => order.clienteId === clientId)?.order.clienteNombre || 'N/A'
      );
    }),
  }),
);

/** The "prod_" keys, over the period's orders that aren't annulled. Throws without `peds` or `catalogo`. */
export function* computeProductMetric(
  metricKey: string,
  context: KpiContext,
): Sliced<MetricResult> {
  const { peds, catalogo, startDate = '', endDate = '' } = context;
  if (!peds || !catalogo) throw new Error('Faltan los pedidos o el catálogo del indicador.');
  const key = metricKey.toLowerCase();
  const { valid } = yield* ordersInRange(peds, startDate, endDate);
  // Rules ask `lineSums` again with this same list. Pass `valid` on as it is: a copy would be a
  // different list, and the remembered sums would not be found by it.
  const { bySku, withoutSku } = yield* lineSums(valid);
  if (key === 'prod_historico_unidades') {
    return (
      topLines(bySku, SHOWN_PRODUCTS, (sku) => shortenLabel(productName(sku, context), 15)) ||
      'Sin movimiento'
    );
  }
  // Has to come before the check for sold lines: in a period without sales each active product
  // counts here, where a rule would give 0.
  if (key === 'prod_sin_rotacion') {
    return compactRecords(catalogo).filter(({ activo, sku }) => activo && !bySku.has(sku)).length;
  }
  const rule = RULES_OF_SOLD_LINES.get(key);
  // Compared with `undefined` and not tested for truth, because lines without a SKU may add up to
  // 0 and are sold lines all the same.
  return rule && (bySku.size || withoutSku !== undefined) ? yield* rule(valid, context) : 0;
}
