import type { ReactNode } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { useMinuteClock } from '@/controls/useMinuteClock';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { CountBadge } from '@/supervision/crm/controls/CountBadge';
import {
  type CrmDashboardStats,
  computeCrmDashboardStats,
} from '@/supervision/crm/crmDashboardStats';
import { formatCrmMoney } from '@/supervision/crm/crmFormats';
import type { CrmIconName } from '@/supervision/crm/crmIcons';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { PIPELINE_STAGES } from '@/supervision/crm/pipelineStages';
import type { CrmTaskSummary } from '@/supervision/tasks/taskSummary';
import styles from './CrmDashboard.module.css';

export interface CrmDashboardProps {
  tasksTitle: string;
  /** Null until they are there. */
  tasks: CrmTaskSummary | null;
  onOpenTasks(): void;
}

export function CrmDashboard({ tasksTitle, tasks, onOpenTasks }: CrmDashboardProps) {
  const { write, opportunities, activities, quotes, loading } = useCrmScreen();
  const now = useMinuteClock();
  if (loading.opportunities || loading.activities) return <LoadingRows />;
  const stats = computeCrmDashboardStats(opportunities, activities, quotes, now);
  const taskTone = tasks && tasks.overdue > 0 ? 'overdue' : 'calm';

  return (
    <>
      <div className={styles.tiles}>
        {write.has('tareas:ver') && (
          <button
            className={`${styles.tile} ${styles.tasks}`}
            type="button"
            data-tone={tasks?.total ? taskTone : undefined}
            onClick={onOpenTasks}
          >
            <span className={styles.title}>
              {tasksTitle}
              <CrmIcon name="clipboard" size={24} />
            </span>
            {tasks ? (
              <>
                <strong>{tasks.pending}</strong>
                <small>
                  {tasks.overdue > 0 ? `${tasks.overdue} vencidas` : 'Sin tareas vencidas'}
                </small>
                <CountBadge count={tasks.alerts} />
              </>
            ) : (
              <small>Cargando...</small>
            )}
          </button>
        )}
        <Tile title="Pipeline Total" icon="target" figure={formatCrmMoney(stats.valorPipeline)}>
          {stats.oportunidadesAbiertas} oportunidades abiertas
        </Tile>
        <Tile
          title="Negocios Ganados"
          icon="dollarSign"
          figure={formatCrmMoney(stats.valorGanado)}
        />
        <Tile
          title="Tasa de Conversión"
          icon="trendingUp"
          figure={`${stats.tasaConversion.toFixed(1)}%`}
        />
        <Tile title="Actividades" icon="clipboardCheck" figure={stats.actividadesPendientes}>
          {stats.actividadesVencidas > 0 && (
            <span className={styles.overdue}>{stats.actividadesVencidas} vencidas</span>
          )}
        </Tile>
      </div>
      <Funnel counts={stats.porEtapa} />
      <div className={styles.tiles}>
        <Tile
          title="Cotizaciones Activas"
          icon="fileText"
          figure={formatCrmMoney(stats.valorCotizaciones)}
        >
          {stats.cotizacionesEnviadas} cotizaciones enviadas
        </Tile>
        <Tile title="Actividades Próximas" icon="calendar" figure={stats.actividadesEstaSemana}>
          pendientes esta semana
        </Tile>
      </div>
    </>
  );
}

function Tile(props: {
  title: string;
  icon: CrmIconName;
  figure: ReactNode;
  children?: ReactNode;
}) {
  return (
    <section className={styles.tile} aria-label={props.title}>
      <span className={styles.title}>
        {props.title}
        <CrmIcon name={props.icon} size={24} />
      </span>
      <strong>{props.figure}</strong>
      <small>{props.children}</small>
    </section>
  );
}

function Funnel({ counts }: { counts: CrmDashboardStats['porEtapa'] }) {
  const largest = Math.max(1, ...Object.values(counts));
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">Embudo de Conversión</h2>
      </header>
      <ol className={`card-content ${styles.funnel}`}>
        {PIPELINE_STAGES.map(({ id, label, color }) => (
          <li key={id} style={{ '--tone': color, '--share': `${(counts[id] / largest) * 100}%` }}>
            <strong>{counts[id]}</strong>
            <span>{label}</span>
          </li>
        ))}
      </ol>
    </section>
  );
}
