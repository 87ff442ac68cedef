/*
 * Sums the order lines of the current local month by product and writes the ten products with the
 * most units. The month comes from today's date, so the chosen period has no effect, but a
 * narrowed scope of orders does. Ranking has to wait until all orders are summed, since a later
 * return can still lower a product.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { monthAround } from '@/core/calendar/periods';
import { toTrimmedText } from '@/core/text/trimmedText';
import { orderLines } from '@/kpi/engine/metrics/recordReaders';
import { isReturnedOrRefused } from '@/kpi/engine/metrics/sales/orderFigures';
import { ordersInRange } from '@/kpi/engine/metrics/sales/ordersInRange';
import { productsByUpperCaseSku } from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import { entryOf } from '@/kpi/engine/metrics/sales/tallies';
import {
  type ChartSeriesText,
  seriesLine,
  writeSeries,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { chartSourceOf } from '@/kpi/engine/metrics/series/chartSource';
import { type LineFigures, presentLineFigures } from '@/kpi/engine/metrics/series/lineFigures';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

interface ProductOfMonth extends LineFigures {
  sku: string;
  name: string;
  presentation: string;
}

const SHOWN_PRODUCTS = 10;
const NO_PRESENTATION = 'Estandar';

/** This month's products with the most units, returns taken off; a point's value is its pesos. */
export function* monthProductsSeries(sales: SalesPreparation): Sliced<ChartSeriesText> {
  const { start, end } = monthAround(todayLocalISODate());
  const { valid } = yield* ordersInRange(chartSourceOf(sales).orders, start, end);
  const catalogue = productsByUpperCaseSku(sales.context.catalogo);
  const products = new Map<string, ProductOfMonth>();
  yield* forEachSliced(valid, (order) => {
    // Returned or refused orders count against the product: 10 units sold and 4 returned leave 6,
    // and the pesos follow the same sign.
    const sign = isReturnedOrRefused(order) ? -1 : 1;
    for (const line of orderLines(order)) {
      const sku = toTrimmedText(line.sku).toUpperCase();
      const listed = catalogue.get(sku);
      const name =
        toTrimmedText(
          listed?.descripcion || listed?.nombre || line.descripcion || line.nombre || sku,
        ) || 'Sin nombre';
      // Lines without an sku are joined by name, whatever its case. The name shown is that of the
      // product's first line.
      const product = entryOf(products, sku || name.toUpperCase(), () => ({
        sku,
        name,
        presentation: NO_PRESENTATION,
        amount: 0,
        units: 0,
      }));
      // Looked for again on each line until one is found, because the first line of a product may
      // state none.
      if (product.presentation === NO_PRESENTATION) {
        const stated = listed?.presentacion || listed?.unidad || line.presentacion || line.unidad;
        product.presentation = toTrimmedText(stated) || NO_PRESENTATION;
      }
      const { amount, units } = presentLineFigures(line);
      product.amount += sign * amount;
      product.units += sign * units;
    }
  });
  // Products whose returns equal or exceed their sales drop out, so fewer than ten may remain. On
  // equal units the higher amount goes first.
  const best = [...products.values()]
    .filter(({ units }) => units > 0)
    .sort((a, b) => b.units - a.units || b.amount - a.amount)
    .slice(0, SHOWN_PRODUCTS);
  // With no product left, writeSeries answers with its placeholder line.
  return yield* writeSeries(best, ({ sku, name, presentation, amount, units }) => {
    const ventas = Math.round(amount);
    return seriesLine(name, ventas, {
      sku: sku || name,
      unidades: units,
      ventas,
      numericValue: ventas,
      presentacion: presentation,
    });
  });
}
