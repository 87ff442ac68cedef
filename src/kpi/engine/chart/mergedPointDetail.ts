import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import type { ChartPointDetail } from '@/kpi/engine/chart/chartPoint';
import { NONE } from '@/kpi/engine/chart/chartValueTexts';
import type { PointTransactionSummary } from '@/kpi/engine/chart/transactionSummary';

/** The first of the texts that names something. */
const firstNamed = (...texts: readonly (string | undefined)[]): string =>
  texts.find((text) => text && text !== NONE) ?? NONE;

/** The detail with its counters replaced by those of the period; null without a detail. */
export function mergedPointDetail(
  detail: ChartPointDetail | undefined,
  summary: PointTransactionSummary | null,
  domain: ChartDomain,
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
  const goal = toFiniteNumber(detail.meta);
  return {
    ...named,
    numericValue: summary.totalValue,
    pedidos: summary.uniqueOrders,
    clientesAtendidos: summary.uniqueClients,
    ticketPromedio: summary.ticketAverage,
    unidades: summary.totalUnits,
    productosVendidos: summary.productsSold,
    cumplimiento: goal > 0 ? Math.round((summary.totalValue * 100) / goal) : 0,
    topProducto: firstNamed(summary.topProduct, detail.topProducto),
    topCategoria: firstNamed(summary.topCategory, detail.topCategoria),
    topVendedor: firstNamed(summary.topSalesperson, detail.topVendedor),
  };
}
