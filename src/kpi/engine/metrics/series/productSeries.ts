/*
 * Builds the chart of products by amount sold. One pass over the orders that aren't annulled, of
 * every date, groups their lines by product, adding to the product's amount and units only for
 * days in the period. Products with a positive amount are then sorted and written one by one, and
 * only at that moment are a product's top seller, client, zone and month worked out from its
 * stored lines. Each point also registers a resolver that goes through the orders again to list
 * the product's lines when called.
 */
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { AdminUser } from '@/core/users/adminUsers';
import { monthAbbreviation } from '@/kpi/engine/metrics/monthNames';
import { orderLines } from '@/kpi/engine/metrics/recordReaders';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';
import { dayOf, isReturnedOrRefused, sellerIdOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { withoutAnnulled } from '@/kpi/engine/metrics/sales/ordersInRange';
import { productsBySku, shownUserName, usersById } from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import { addTo, entryOf, type Tally } from '@/kpi/engine/metrics/sales/tallies';
import {
  type ChartDrilldownRecord,
  registerDrilldown,
} from '@/kpi/engine/metrics/series/chartDrilldown';
import {
  addToDateSeries,
  type ChartSeriesText,
  type DateSeriesPoint,
  dateSeriesPoints,
  seriesLine,
  writeSeries,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { chartSourceOf } from '@/kpi/engine/metrics/series/chartSource';
import { filledLineFigures, type LineFigures } from '@/kpi/engine/metrics/series/lineFigures';
import {
  clientKeyOf,
  type OrderLookups,
  orderLookups,
} from '@/kpi/engine/metrics/series/orderLookups';
import { orderNumberOf, orderRecord } from '@/kpi/engine/metrics/series/saleRecords';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** What is read of an order once for all its lines. */
interface Sale {
  day: string;
  /**
   * Decided once for the order; lines outside the period are kept too, since the series by date
   * needs them.
   */
  isInPeriod: boolean;
  number: string;
  sellerId: string;
  clientKey: string;
  zone: string;
  monthName: string;
}

/**
 * A product with its lines of every date; `amount` and `units` are of the period. Its other sums are made when its
 * point is written, so that those of thousands of products don't stand in memory together.
 */
interface ProductSales extends LineFigures {
  key: string;
  name: string;
  listed: Producto | undefined;
  /**
   * The figures here already carry their sign, negative for a returned or refused order, so later
   * sums just add them. Lines of one order point to the same `sale` object.
   */
  lines: (LineFigures & { sale: Sale })[];
}

type Users = ReadonlyMap<string, AdminUser>;

/**
 * Lines without a sku all fall under the one key 'unknown', whatever their names.
 */
const productKeyOf = (line: ItemPedido) => line.sku || 'unknown';

const categoryOf = (product: Producto | undefined) =>
  product?.categoria || product?.category || 'Sin categoría';

/**
 * A returned or refused order counts against the product: 5 units sold and 2 returned leave 3.
 */
const signOf = (order: Pedido) => (isReturnedOrRefused(order) ? -1 : 1);

/** The key with the highest sum; of equal sums the first by its text. */
function topKey(sums: Tally): string {
  let top = 'N/A';
  // Starting below any number lets a negative sum win when there is nothing better; an empty tally
  // leaves 'N/A'.
  let highest = Number.NEGATIVE_INFINITY;
  for (const [key, sum] of sums) {
    // On a tie the later text is skipped, so the order in which keys were added doesn't matter: B
    // with 50 and then A with 50 gives A.
    if (sum < highest || (sum === highest && key.localeCompare(top) > 0)) continue;
    top = key;
    highest = sum;
  }
  return top;
}

/**
 * Makes the sums that `ProductSales` leaves out, in one pass over the product's lines.
 */
function describeSales({ lines }: ProductSales, lookups: OrderLookups, users: Users) {
  const bySeller: Tally = new Map();
  const byClient: Tally = new Map();
  const byZone: Tally = new Map();
  const byMonthName: Tally = new Map();
  const orders = new Set<string>();
  const byDate = new Map<string, DateSeriesPoint>();
  for (const { sale, amount, units } of lines) {
    // Comes before the period check on purpose: the series by date covers every date, while all
    // tallies below are of the period.
    addToDateSeries(byDate, sale.day, amount, units);
    if (!sale.isInPeriod) continue;
    // A set of numbers, because an order may hold the same product on several lines and must count
    // once.
    orders.add(sale.number);
    addTo(bySeller, sale.sellerId, amount);
    addTo(byClient, sale.clientKey, amount);
    addTo(byZone, sale.zone, amount);
    if (sale.monthName) addTo(byMonthName, sale.monthName, amount);
  }
  // Sums are net of returns, so a seller whose sales of the product came back drops in the
  // ranking.
  const [sellerId, clientKey, zona] = [topKey(bySeller), topKey(byClient), topKey(byZone)];
  return {
    topVendedor: shownUserName(users.get(sellerId)) || sellerId,
    topCliente: lookups.clientByKey(clientKey)?.nombre || clientKey,
    topZona: zona,
    zona,
    topMes: topKey(byMonthName),
    pedidos: orders.size,
    clientesAtendidos: byClient.size,
    seriesByDate: dateSeriesPoints(byDate),
  };
}

function sellerNameOf(order: Pedido, users: Users): string {
  const id = sellerIdOf(order);
  const name = order.vendedorNombre || 'Desconocido';
  // The user's name replaces the order's text only if that text is missing or merely repeats the
  // id; any other written name stands, even when the user is known.
  return ((name === 'Desconocido' || name === id) && shownUserName(users.get(id))) || name;
}

/** Gives the resolver of a product's lines of every date. */
const recordsOfProducts =
  (orders: readonly Pedido[], lookups: OrderLookups, users: Users) =>
  (key: string, category: string) =>
  () => {
    // Records are built when the resolver is called, not when the point is written; until then it
    // holds just references to the orders and lookups.
    const records: ChartDrilldownRecord[] = [];
    for (const order of orders) {
      for (const line of orderLines(order)) {
        // The same key as in the grouping, so the records come from the same lines that the point
        // was summed from. They cover every date, not just the period.
        if (productKeyOf(line) !== key) continue;
        const client = lookups.resolveOrderClient(order);
        const { amount, units } = filledLineFigures(line);
        records.push({
          ...orderRecord(order, client, lookups),
          amount: signOf(order) * amount,
          units: signOf(order) * units,
          city: client?.ciudad || order.ciudad || '',
          hood: client?.barrio || '',
          salespersonName: sellerNameOf(order, users),
          category,
        });
      }
    }
    return records;
  };

/** A point for each product with sales in the period, returns taken off, the largest first. */
export function* productSeries(sales: SalesPreparation): Sliced<ChartSeriesText> {
  const source = chartSourceOf(sales);
  // Not narrowed to the period here: the series by date and the historic totals need the older
  // orders.
  const orders = yield* withoutAnnulled(source.orders);
  const lookups = yield* orderLookups(sales);
  const catalogue = productsBySku(sales.context.catalogo);
  const products = new Map<string, ProductSales>();
  const namesWithoutSku = new Set<string>();
  yield* forEachSliced(orders, (order) => {
    const day = dayOf(order);
    const sign = signOf(order);
    // Client, zone and seller are resolved once for the order and shared by its lines, rather than
    // looked up again for each line.
    const sale: Sale = {
      day,
      isInPeriod: source.isInPeriod(day),
      number: orderNumberOf(order),
      sellerId: sellerIdOf(order) || 'unknown',
      clientKey: clientKeyOf(order),
      zone: lookups.resolveClientZone(lookups.resolveOrderClient(order), order),
      monthName: monthAbbreviation(day),
    };
    for (const line of orderLines(order)) {
      const key = productKeyOf(line);
      // The first line of a product creates its entry. Its name comes from the catalogue, then
      // from that line's description, and last from the key itself.
      const product = entryOf(products, key, () => {
        const listed = catalogue.get(key);
        const name = listed?.descripcion || listed?.nombre || line.descripcion || key;
        return { key, name, listed, amount: 0, units: 0, lines: [] };
      });
      // Under the shared key 'unknown' these products can't be told apart, so their distinct names
      // are gathered for the historic count.
      if (!line.sku && line.nombre) namesWithoutSku.add(line.nombre);
      const { amount, units } = filledLineFigures(line);
      product.lines.push({ sale, amount: sign * amount, units: sign * units });
      // The line is stored above before this exit; moving the check up would cut older dates out
      // of the series.
      if (!sale.isInPeriod) continue;
      product.amount += sign * amount;
      product.units += sign * units;
    }
  });

  const everSold = [...products.values()];
  // The shared entry is left out and its distinct names are counted instead: 40 products with a
  // sku and lines without one named "Bolsa" and "Caja" give 42.
  const totalHistoricoProductos =
    everSold.filter(({ key }) => key !== 'unknown').length + namesWithoutSku.size;
  // Categories of all products ever sold, not just those in the chart; a product missing from the
  // catalogue adds none.
  const categories = new Set(
    everSold.map(({ listed }) => listed?.categoria || listed?.linea).filter(Boolean),
  );
  const users = usersById(sales.users);
  const recordsOf = recordsOfProducts(orders, lookups, users);
  // A product whose returns equal or exceed its sales in the period gets no point: 100 sold and
  // 100 returned is 0 and drops out.
  const points = everSold.filter(({ amount }) => amount > 0).sort((a, b) => b.amount - a.amount);
  // The drilldown key joins the period and the product key, so the same product in two periods has
  // separate entries.
  return yield* writeSeries(points, (product) => {
    const { key, listed, units } = product;
    const categoria = categoryOf(listed);
    return seriesLine(product.name, product.amount, {
      categoria,
      topCategoria: categoria,
      presentacion: listed?.presentacion || listed?.unidad || 'Estándar',
      unidades: units,
      unidadesVendidas: units,
      stock: parseMoneyText(listed?.stock ?? listed?.stock_disponible),
      totalHistoricoProductos,
      totalHistoricoCategorias: categories.size,
      ...describeSales(product, lookups, users),
      lazyDetailRef: registerDrilldown(
        `chart_historico_productos::${sales.start}::${sales.end}::${key}`,
        recordsOf(key, categoria),
        source.orders,
      ),
    });
  });
}
