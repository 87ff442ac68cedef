import { ArrowRight, ChartColumn, DollarSign, Package } from 'lucide-react';
import type { ReactNode } from 'react';
import type { AdminHomeStats } from '@/admin/home/adminHomeStats';
import { formatCOP } from '@/core/formatting/money';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { ViewIcon } from '@/shell/controls/ViewIcon';
import styles from './AdminInicioView.module.css';

export interface MonthCardsProps {
  stats: AdminHomeStats;
  onOpenIndicators(): void;
}

/** The four figures at the top of the home. */
export function MonthCards({ stats, onOpenIndicators }: MonthCardsProps) {
  const { ventasMes, countPedidos, ventasHoy, visitasMes, cumplimiento } = stats;
  return (
    <section className="kpi-grid" aria-label="Mes">
      <MonthCard
        look="kpi-item-1"
        icon={<DollarSign aria-hidden="true" />}
        title="Ventas Mes"
        value={formatCOP(ventasMes)}
        note={cumplimiento > 0 && `${cumplimiento.toFixed(1)}% Meta`}
      />
      <MonthCard
        look="kpi-item-2"
        icon={<Package aria-hidden="true" />}
        title="Pedidos Totales"
        value={formatDecimal(countPedidos)}
        note="Este Mes"
      />
      <MonthCard
        look="kpi-item-3"
        icon={<ChartColumn aria-hidden="true" />}
        title="Ventas Hoy"
        value={formatCOP(ventasHoy)}
        note="En Tiempo Real"
      />
      <MonthCard
        look="kpi-item-4"
        icon={<ViewIcon name="GESTOR_RUTAS" size={16} />}
        title="Visitas"
        value={formatDecimal(visitasMes)}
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
  value: string;
  note: ReactNode;
}

function MonthCard({ look, icon, title, value, note }: MonthCardProps) {
  return (
    <article className={look}>
      <h2 className="kpi-summary-label">
        {icon}
        {title}
      </h2>
      <p className="kpi-summary-value">{value}</p>
      {/* Without its words the line stays, or the four cards would end at different heights. */}
      <p className="kpi-summary-note">{note}</p>
    </article>
  );
}
