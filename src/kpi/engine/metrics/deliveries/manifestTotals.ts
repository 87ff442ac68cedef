import { isDateInRange, readCalendarDate } from '@/core/calendar/calendarDates';
import { rememberForList } from '@/core/lists/rememberForList';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import {
  type ManifestDeliverySummary,
  summarizeManifest,
} from '@/kpi/engine/metrics/deliveries/manifestSummary';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { ordersById } from '@/kpi/engine/metrics/orderIndex';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { filterSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { statusCode } from '@/kpi/engine/metrics/statusCode';

/** A summary has data when one of these is above 0. */
const TELLING_FIGURES = [
  'total',
  'delivered',
  'failed',
  'reenviosConteo',
  'reenviosValor',
  'anuladosConteo',
  'anuladosValor',
  'parcialesConteo',
  'parcialesValor',
  'devolucionesValor',
] as const;

const FIGURES = [...TELLING_FIGURES, 'perfect', 'punctual', 'piezasTotalesEntregadas'] as const;

const finishedBetween = rememberSliced(
  (manifests: readonly ManifiestoEntrega[], start: string, end: string) =>
    filterSliced(
      manifests,
      ({ estado, fecha, createdAt }) =>
        // Manifests from the device's cache hold their date as plain seconds.
        statusCode(estado) === 'FINALIZADO' &&
        isDateInRange(readCalendarDate(fecha || createdAt), start, end),
    ),
);

export function finishedManifests({
  manifiestos,
  startDate = '',
  endDate = '',
}: KpiContext): Sliced<readonly ManifiestoEntrega[]> {
  return finishedBetween(compactRecords(manifiestos), startDate, endDate);
}

const totalsOver = rememberForList((orders: readonly Pedido[]) =>
  rememberSliced(function* (manifests: readonly ManifiestoEntrega[]) {
    const byId = yield* ordersById(orders);
    let totals: ManifestDeliverySummary | undefined;
    for (const manifest of manifests) {
      yield;
      const summary = summarizeManifest(manifest, byId);
      if (!TELLING_FIGURES.some((figure) => summary[figure] > 0)) continue;
      if (totals) for (const figure of FIGURES) totals[figure] += summary[figure];
      else totals = summary;
    }
    return totals;
  }),
);

/** The sums over the period's finished manifests; undefined when none of them has data. */
export function* manifestTotals(
  context: KpiContext,
  allOrders: readonly Pedido[],
): Sliced<Readonly<ManifestDeliverySummary> | undefined> {
  const manifests = yield* finishedManifests(context);
  return manifests.length ? yield* totalsOver(allOrders)(manifests) : undefined;
}
