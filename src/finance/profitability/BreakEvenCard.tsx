import { CircleCheck, TriangleAlert } from 'lucide-react';
import { useState } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { BreakEvenFigures } from '@/finance/profitability/breakEven';
import { THIS_MONTH } from '@/finance/profitability/summaryPeriod';
import { useBreakEven } from '@/finance/profitability/useBreakEven';
import shared from '@/finance/shared/finance.module.css';
import { Panel } from '@/finance/shared/Panel';
import { formatPesos, sumOf } from '@/finance/shared/pesos';
import { PeriodSelector } from './PeriodSelector';
import styles from './profitability.module.css';

const PARTS = [
  { part: 'realExpenses', label: 'Gastos Reales', color: 'var(--primary-deep)' },
  { part: 'scheduledPayments', label: 'Pagos Programados', color: '#06b6d4' },
  { part: 'budgetToSpend', label: 'Presupuesto por gastar', color: '#f59e0b' },
] as const;

function verdictOf({ periodHoldsToday, covered, cashSurplus }: BreakEvenFigures): string {
  const amount = formatPesos(Math.abs(cashSurplus));
  if (periodHoldsToday) return covered ? '¡Proyección cubierta!' : `Faltan ${amount}`;
  return `${covered ? 'Superávit' : 'Déficit'} de Caja: ${amount}`;
}

/** Clockwise from the top; what no part fills stays grey. */
function ringOf({ shares }: BreakEvenFigures): string {
  const arcs = PARTS.map(
    ({ color }, place) =>
      `${color} 0 ${sumOf(PARTS.slice(0, place + 1), ({ part }) => shares[part])}%`,
  );
  return `conic-gradient(${arcs.join(', ')}, var(--border) 0)`;
}

function Coverage({ figures }: { figures: BreakEvenFigures }) {
  const { periodHoldsToday, covered, totalToCover } = figures;
  return (
    <div className={styles.breakEven}>
      <div className={styles.chart}>
        <div className={styles.ring} style={{ background: ringOf(figures) }}>
          <div>
            <small>Total Gastos</small>
            <b>{formatPesos(totalToCover)}</b>
          </div>
        </div>
        <ul>
          {PARTS.map(({ part, label, color }) => (
            <li key={part} style={{ '--dot': color }}>
              <span>{label}</span>
              <b className="num">{figures.shares[part].toFixed(1)}%</b>
            </li>
          ))}
        </ul>
      </div>
      <div className={styles.goal}>
        {periodHoldsToday ? 'Meta de Venta' : 'Venta Real'}
        <strong className={shared.figure}>
          {formatPesos(periodHoldsToday ? figures.salesNeeded : figures.ingresos)}
        </strong>
        <b className={covered ? shared.gain : styles.short}>
          {covered ? <CircleCheck aria-hidden="true" /> : <TriangleAlert aria-hidden="true" />}
          {verdictOf(figures)}
        </b>
      </div>
      <div className="layout-stack-md">
        <b>Composición de cobertura</b>
        <dl className="facts">
          {PARTS.map(({ part, label }) => (
            <div key={part}>
              <dt>{label}</dt>
              <dd>{formatPesos(figures[part])}</dd>
            </div>
          ))}
          <div>
            <dt>
              <b>Total a cubrir</b>
            </dt>
            <dd>
              <b>{formatPesos(totalToCover)}</b>
            </dd>
          </div>
        </dl>
      </div>
    </div>
  );
}

export function BreakEvenCard({
  catalogo,
  allPedidos,
}: {
  catalogo: Producto[];
  allPedidos: Pedido[];
}) {
  const [period, setPeriod] = useState(THIS_MONTH);
  const { figures, hasFailed, retry } = useBreakEven({ ...period, pedidos: allPedidos, catalogo });
  return (
    <Panel
      title="Punto de Equilibrio"
      subtitle={
        <>
          Cobertura de gastos
          {figures && !hasFailed && (
            <>
              {' · '}
              <b>Margen {(figures.margin * 100).toFixed(1)}%</b>
            </>
          )}
        </>
      }
      aside={
        <PeriodSelector
          label="Periodo del punto de equilibrio"
          period={period}
          onChange={setPeriod}
        />
      }
    >
      {hasFailed ? (
        <LoadFailure message="No fue posible calcular el punto de equilibrio." onRetry={retry} />
      ) : figures ? (
        <Coverage figures={figures} />
      ) : (
        <LoadingRows rows={2} />
      )}
    </Panel>
  );
}
