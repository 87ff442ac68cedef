/*
 * Turns one month of a client's orders into a single series line with a large JSON detail. Each
 * order line is read into a name, figures and a presentation, with the catalogue filling gaps, and
 * is then used twice: added to its product's sum and listed as a transaction. The month's total
 * and its days come from the order totals instead, so they need not equal the sum of the products.
 * Client name and place are taken from the context, not from the orders.
 */
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { monthLabel } from '@/kpi/engine/metrics/monthNames';
import { orderLines } from '@/kpi/engine/metrics/recordReaders';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';
import { dayOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { productsByTrimmedSku } from '@/kpi/engine/metrics/sales/recordLookups';
import { entryOf } from '@/kpi/engine/metrics/sales/tallies';
import type { ChartDrilldownRecord } from '@/kpi/engine/metrics/series/chartDrilldown';
import {
  addToDateSeries,
  type DateSeriesPoint,
  dateSeriesPoints,
  seriesLine,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { presentLineFigures } from '@/kpi/engine/metrics/series/lineFigures';
import { productLabelWithPresentation } from '@/kpi/engine/metrics/series/productLabel';
import { orderNumberOf } from '@/kpi/engine/metrics/series/saleRecords';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/**
 * Serves both for a single order line and for the running sum of a product.
 */
interface ProductBought {
  name: string;
  sku: string;
  /** Pesos. */
  amount: number;
  units: number;
  presentacion: string;
}

const clientNameOf = ({ clientData }: KpiContext) =>
  clientData?.nombre_negocio || clientData?.nombre || 'Cliente';

function readLine(line: ItemPedido, { catalogo }: KpiContext): ProductBought {
  const sku = toTrimmedText(line.sku);
  const product = productsByTrimmedSku(catalogo).get(sku);
  // What the line itself says goes before the catalogue, so a product renamed there keeps the name
  // it was sold under. An sku that isn't listed leaves `product` undefined, and the line's own
  // texts have to do.
  return {
    name: firstFilledText(line.descripcion, line.nombre, product?.nombre, sku, 'Producto'),
    sku,
    ...presentLineFigures(line),
    presentacion: firstFilledText(
      line.presentacion,
      line.presentation,
      line.unidad,
      product?.presentacion,
      product?.unidad,
    ),
  };
}

function transactionOf(
  order: Pedido,
  bought: ProductBought,
  context: KpiContext,
): ChartDrilldownRecord {
  // Seller and category are fixed texts, so grouping these records by either gives one group.
  return {
    date: dayOf(order),
    amount: bought.amount,
    units: bought.units,
    clientName: clientNameOf(context),
    clientId: order.clienteId || context.forcedContextId,
    productName: bought.name,
    sku: bought.sku,
    presentacion: bought.presentacion,
    salespersonName: 'N/A',
    zone: context.clientLocation,
    city: context.clientData?.ciudad,
    hood: context.clientData?.barrio,
    orderId: orderNumberOf(order) || 'N/A',
    category: 'General',
  };
}

/** A month of one client's purchases. They are few, so the point carries its lines with it. */
export function* clientMonthLine(
  month: string,
  orders: readonly Pedido[],
  context: KpiContext,
): Sliced<string> {
  const transactions: ChartDrilldownRecord[] = [];
  const products = new Map<string, ProductBought>();
  const byDate = new Map<string, DateSeriesPoint>();
  let total = 0;
  yield* forEachSliced(orders, (order) => {
    const amount = parseMoneyText(order.total);
    total += amount;
    addToDateSeries(byDate, dayOf(order), amount, 0);
    for (const line of orderLines(order)) {
      const bought = readLine(line, context);
      // The presentation is part of the key, so a box and a single piece of one sku stay apart,
      // while "AB-1::Caja" and "ab-1::caja" fall together. A line without sku is told apart by its
      // name.
      const key = `${bought.sku || bought.name}::${bought.presentacion}`.toLowerCase();
      // The entry starts at 0 because the additions below also run for the line that creates it. A
      // first line of 3 units would otherwise count as 6. Name and presentation stay as that first
      // line spells them.
      const product = entryOf(products, key, () => ({ ...bought, amount: 0, units: 0 }));
      product.amount += bought.amount;
      product.units += bought.units;
      transactions.push(transactionOf(order, bought, context));
    }
  });
  const productosDetalle = [...products.values()].sort((a, b) => b.amount - a.amount);
  // Undefined when the orders have no lines; the fields below then fall back to their own
  // defaults.
  const [top] = productosDetalle;
  // Needs at least one order, since the average ticket divides by their number. The line's value
  // is rounded to whole pesos, while `numericValue` keeps the exact total.
  return seriesLine(monthLabel(month), Math.round(total), {
    transactions,
    numericValue: total,
    pedidos: orders.length,
    clientesAtendidos: 1,
    ticketPromedio: total / orders.length,
    topCliente: clientNameOf(context),
    topProducto: top ? productLabelWithPresentation(top.name, top.presentacion) : 'N/A',
    topProductoPresentacion: top?.presentacion ?? '',
    productosDetalle,
    topVendedor: 'N/A',
    zona: context.clientLocation || 'N/A',
    unidades: productosDetalle.reduce((sum, { units }) => sum + units, 0),
    productosVendidos: products.size,
    seriesByDate: dateSeriesPoints(byDate),
  });
}
