/*
 * Lays out the sales figures of a route summary: total, average per visit, projection, best day
 * and counts. The amounts arrive computed, and only their formatting and the texts for absent
 * values are decided here.
 */
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import styles from '@/seller/route-panels/RouteParetoAnalysis.module.css';
import type { ResumenParetoRuta } from '@/seller/route-panels/routePareto';

export function ParetoFigures({ summary }: { summary: ResumenParetoRuta }) {
  // Without a start date the period reads as the whole history up to the end date, so periodEnd is
  // used in both cases. A best day whose date formats to an empty text shows N/A beside its
  // amount. Orders without detail are mentioned from one upwards, so a count of 0 leaves that
  // entry out.
  const info = summary.summaryInfo;
  return (
    <div className={styles.figures}>
      <p className={`${styles.figure} ${styles.total}`}>
        <span>Total Ventas Históricas en Ruta</span>
        <b>{formatCOP(summary.totalVentasRuta)}</b>
        <small>
          {info.periodStart
            ? `Periodo: ${formatDay(info.periodStart)} a ${formatDay(info.periodEnd)}`
            : `Todo el historico disponible hasta ${formatDay(info.periodEnd)}`}
        </small>
      </p>
      <p className={styles.figure}>
        <span>Prom/Visitas</span>
        <b>{formatCOP(summary.promedioVentaPorVisitaConVenta)}</b>
        <small>
          {summary.totalVisitasConVenta} visitas en {summary.totalDiasRuta} días
        </small>
      </p>
      <p className={styles.figure}>
        <span>Proyección</span>
        <b>{formatCOP(summary.ventaProyectada)}</b>
        <small>Basado en ticket promedio</small>
      </p>
      <p className={`${styles.figure} ${styles.record}`}>
        <span>Récord Día ({formatDay(summary.mejorDiaFecha) || 'N/A'})</span>
        <b>{formatCOP(summary.mejorDiaVenta)}</b>
      </p>
      <p className={styles.counts}>
        <span>Clientes en ruta: {info.clientesEnRuta}</span>
        <span>Clientes con venta: {info.clientesConVenta}</span>
        <span>Productos con venta: {info.productosConVenta}</span>
        <span>Pedidos considerados: {info.pedidosConsiderados}</span>
        {info.pedidosSinDetalle > 0 && <span>Pedidos sin detalle: {info.pedidosSinDetalle}</span>}
      </p>
    </div>
  );
}
