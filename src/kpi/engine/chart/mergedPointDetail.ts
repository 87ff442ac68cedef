import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import { type ChartPeriod, sumAmounts } from '@/kpi/engine/chart/chartPeriod';
import type { ChartPointDetail } from '@/kpi/engine/chart/chartPoint';
import { NONE } from '@/kpi/engine/chart/chartValueTexts';
import { storedRecords } from '@/kpi/engine/chart/storedRecords';
import type { PointTransactionSummary } from '@/kpi/engine/chart/transactionSummary';
import { monthDaysOf } from '@/kpi/engine/metrics/goalArithmetic';

/** The first of the texts that names something. */
const firstNamed = (...texts: readonly (string | undefined)[]): string =>
  texts.find((text) => text && text !== NONE) ?? NONE;

const monthOf = (day: string) => day.slice(0, 7);

/** The goal of the card's period, or of the months of the one that was chosen instead; a day stands against its month's. */
function goalIn(
  { isOfCard, days, today }: ChartPeriod,
  { meta, metasMensuales }: ChartPointDetail,
): number {
  if (!metasMensuales || isOfCard) return toFiniteNumber(meta);
  if (!days) return sumAmounts(storedRecords(metasMensuales));
  const [end = ''] = [days.end, today].sort();
  const months = monthDaysOf(days.start, end).map(monthOf);
  return sumAmounts(
    storedRecords(metasMensuales).filter(({ date }) => months.includes(monthOf(date))),
  );
}

/** The detail with its counters replaced by those of the period; null without a detail. */
export function mergedPointDetail(
  detail: ChartPointDetail | undefined,
  summary: PointTransactionSummary | null,
  domain: ChartDomain,
  period: ChartPeriod,
): ChartPointDetail | null {
  if (!detail || !summary) return detail ?? null;
  const zone = firstNamed(summary.topZone, detail.zona, detail.topZona);
  const named = {
    ...detail,
    zona: zone,
    topZona: zone,
    topCliente: firstNamed(summary.topClientName, detail.topCliente, detail.clienteTop),
  };
  if (domain === 'clientes') {
    return {
      ...named,
      clientesAtendidos: detail.clientesAtendidos || detail.clientesActivos || 0,
      topSegmento: firstNamed(detail.topSegmento),
      ventasPeriodo: summary.totalValue || detail.ventasPeriodo || 0,
    };
  }
  const goal = goalIn(period, detail);
  return {
    ...named,
    numericValue: summary.totalValue,
    pedidos: summary.uniqueOrders,
    clientesAtendidos: summary.uniqueClients,
    ticketPromedio: summary.ticketAverage,
    unidades: summary.totalUnits,
    productosVendidos: summary.productsSold,
    meta: goal,
    cumplimiento: goal > 0 ? Math.round((summary.totalValue * 100) / goal) : 0,
    topProducto: firstNamed(summary.topProduct, detail.topProducto),
    topCategoria: firstNamed(summary.topCategory, detail.topCategoria),
    topVendedor: firstNamed(summary.topSalesperson, detail.topVendedor),
  };
}
