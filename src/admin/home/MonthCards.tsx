/*
 * Draws sales of the month, number of orders, sales of today and visits as cards of one shape.
 * Unknown figures travel as null down to the single card, which puts a loading placeholder in
 * their place, while the titles are there from the start. The last card also holds the button that
 * leads to the detailed indicators.
 */
import { ArrowRight, ChartColumn, DollarSign, Package } from 'lucide-react';
import type { ReactNode } from 'react';
import type { AdminHomeStats } from '@/admin/home/adminHomeStats';
import { ViewIcon } from '@/controls/ViewIcon';
import { formatCOP } from '@/core/formatting/money';
import { formatDecimal } from '@/core/formatting/numberFormats';
import styles from './AdminInicioView.module.css';

export interface MonthCardsProps {
  /** Null while they aren't known. */
  stats: AdminHomeStats | null;
  onOpenIndicators(): void;
}

/** The four figures at the top of the home. */
export function MonthCards({ stats, onOpenIndicators }: MonthCardsProps) {
  // `stats &&` passes null on as "not known", whereas a counted 0 is formatted and shown like any
  // other figure. The note on the goal needs more than 0 per cent: 75 gives "75.0% Meta", and 0
  // gives false, for which React draws nothing.
  return (
    <section className="kpi-grid" aria-label="Mes">
      <MonthCard
        look="kpi-item-1"
        icon={<DollarSign aria-hidden="true" />}
        title="Ventas Mes"
        value={stats && formatCOP(stats.ventasMes)}
        note={stats && stats.cumplimiento > 0 && `${stats.cumplimiento.toFixed(1)}% Meta`}
      />
      <MonthCard
        look="kpi-item-2"
        icon={<Package aria-hidden="true" />}
        title="Pedidos Totales"
        value={stats && formatDecimal(stats.countPedidos)}
        note="Este Mes"
      />
      <MonthCard
        look="kpi-item-3"
        icon={<ChartColumn aria-hidden="true" />}
        title="Ventas Hoy"
        value={stats && formatCOP(stats.ventasHoy)}
        note="En Tiempo Real"
      />
      <MonthCard
        look="kpi-item-4"
        icon={<ViewIcon name="GESTOR_RUTAS" size={16} />}
        title="Visitas"
        value={stats && formatDecimal(stats.visitasMes)}
        note={
          <>
            Realizadas
            <button
              className={`reach ${styles.open}`}
              type="button"
              aria-label="Ver tablero detallado"
              title="Ver tablero detallado"
              onClick={() => onOpenIndicators()}
            >
              <ArrowRight aria-hidden="true" />
            </button>
          </>
        }
      />
    </section>
  );
}

interface MonthCardProps {
  look: string;
  icon: ReactNode;
  title: string;
  /**
   * Already formatted. Null alone means that the figure isn't known yet.
   */
  value: string | null;
  /**
   * May be null or false, which leaves the line empty.
   */
  note: ReactNode;
}

function MonthCard({ look, icon, title, value, note }: MonthCardProps) {
  // `??` lets only null or undefined bring the placeholder. Its hidden words tell a screen reader
  // what the grey shape can't.
  return (
    <article className={look}>
      <h2 className="kpi-summary-label">
        {icon}
        {title}
      </h2>
      <p className="kpi-summary-value">
        {value ?? (
          <span className={`bone ${styles.bone}`}>
            <span className="visually-hidden">Cargando...</span>
          </span>
        )}
      </p>
      {/* Without its words the line stays, or the four cards would end at different heights. */}
      <p className="kpi-summary-note">{note}</p>
    </article>
  );
}
