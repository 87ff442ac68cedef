/*
 * Sums up a list of incidents as six cards and, below them, a bar for each of the most frequent
 * causes. `incidentFigures` does the counting in one call, and the markup adds just labels and bar
 * widths. The figures cover exactly the list passed in, so the caller decides whether filters
 * apply.
 */
import { formatCOP } from '@/core/formatting/money';
import { FigureCard } from '@/deliverer/reports/FigureCard';
import type { NovedadEntrega } from '@/deliverer/reports/incidents/deliveryIncidents';
import { incidentCauseLabel } from '@/deliverer/reports/incidents/incidentCauses';
import { incidentFigures } from '@/deliverer/reports/incidents/incidentRows';
import styles from '@/deliverer/reports/Reports.module.css';

/** Percent; a shorter bar couldn't hold its count. */
const SHORTEST_BAR = 10;

export function IncidentFigures({ incidents }: { incidents: readonly NovedadEntrega[] }) {
  const { total, partial, failed, fromDeliveries, affected, affectedRate, topCauses } =
    incidentFigures(incidents);
  // Each entry is kicker, label, value, line and foot. The kicker is also the React key, so it
  // must stay unique among the cards.
  const cards = [
    ['OVERVIEW', 'Total Novedades', total, 'Registros acumulados', 'Actualizado en tiempo real'],
    ['DELIVERY', 'Parciales', partial, 'Con modificación de pedido', 'Estado de entrega parcial'],
    [
      'STATUS',
      'Rechazados / Anulados',
      failed,
      'No entregados, rechazados y anulados',
      'Incluye anulaciones',
    ],
    [
      'SOURCE',
      'Desde Entregas',
      fromDeliveries,
      'Integración EntregadorPanel',
      'Conectado con módulo de entregas',
    ],
    ['REVENUE', 'Monto Afectado', formatCOP(affected), 'Impacto económico total', 'Moneda COP'],
    [
      'RATIO',
      'Tasa Afectación',
      `${affectedRate}%`,
      'Sobre el valor original',
      'Indicador porcentual',
    ],
  ] as const;

  // A bar's width is the share of incidents with that cause: 12 of 40 gives 30%, while 2 of 40
  // would give 5% and is raised to 10%. A cause in the list implies at least one incident, so the
  // division never meets a zero total.
  return (
    <>
      <div className={styles.figureCards}>
        {cards.map(([kicker, label, value, line, foot]) => (
          <FigureCard key={kicker} kicker={kicker} label={label} value={value}>
            <p>{line}</p>
            <small>{foot}</small>
          </FigureCard>
        ))}
      </div>
      {topCauses.length > 0 && (
        <dl className={`card ${styles.causes}`}>
          {topCauses.map(([cause, count]) => (
            <div key={cause}>
              <dt>{incidentCauseLabel(cause)}</dt>
              <dd style={{ width: `${Math.max(SHORTEST_BAR, (count / total) * 100)}%` }}>
                {count}
              </dd>
            </div>
          ))}
        </dl>
      )}
    </>
  );
}
