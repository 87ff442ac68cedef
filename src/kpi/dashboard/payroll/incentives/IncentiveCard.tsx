import { Pencil, Trash2, Users } from 'lucide-react';
import { createElement } from 'react';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCount } from '@/core/formatting/numberFormats';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Incentivo } from '@/core/records/incentivo';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { AdminUser } from '@/core/users/adminUsers';
import { getUserDisplayName } from '@/core/users/userNames';
import type { FieldRecords } from '@/kpi/dashboard/payroll/achievedAmount';
import { computeIncentiveProgress, payoutState } from '@/kpi/dashboard/payroll/incentiveProgress';
import { isMoneyMetric } from '@/kpi/dashboard/payroll/incentives/incentiveDraft';
import {
  incentiveColorPair,
  incentiveIcon,
} from '@/kpi/dashboard/payroll/incentives/incentiveLooks';
import { ProgressBar } from '@/kpi/dashboard/payroll/ProgressBar';
import { useAchievedAmount } from '@/kpi/dashboard/payroll/useAchievedAmount';
import styles from './Incentives.module.css';

export interface IncentiveCardProps {
  incentive: Incentivo;
  rules: readonly RemuneracionRule[];
  records: FieldRecords;
  onEdit(): void;
  onDelete(): void;
  onPay(): void;
}

function collaboratorName(userId: string, users: readonly AdminUser[]): string {
  if (userId === 'ALL') return 'Todos';
  const user = users.find(({ id }) => id === userId);
  return user ? getUserDisplayName(user, userId).toUpperCase() : 'USUARIO DESCONOCIDO';
}

export function IncentiveCard({
  incentive,
  rules,
  records,
  onEdit,
  onDelete,
  onPay,
}: IncentiveCardProps) {
  const { title, category, assignedUserId, startDate, endDate, bonusAmount = 0 } = incentive;
  const { has } = usePermissions();
  const { amount, isMeasuring } = useAchievedAmount(incentive, records);
  const progress = computeIncentiveProgress(incentive, amount ?? 0, rules);
  const payout = payoutState(incentive, progress, rules, useWorkingDate());
  const { main, soft } = incentiveColorPair(incentive);
  const seesProgress = has('incentivos:ver_progreso');
  const isContest = category === 'CONCURSO';
  const sign = isMoneyMetric(incentive.metricType) ? '$\u00a0' : '';

  return (
    <article
      className={`card ${styles.card}`}
      aria-label={title}
      aria-busy={isMeasuring}
      style={{ '--main': main, '--soft': soft }}
    >
      <header className={styles.spread}>
        <span className={styles.icon}>
          {createElement(incentiveIcon(incentive), { 'aria-hidden': true })}
        </span>
        {assignedUserId === 'ALL' && (
          <span className={styles.team}>
            <Users size={14} aria-hidden="true" /> EQUIPO
          </span>
        )}
        {has('incentivos:editar') && (
          <button className="icon-btn" type="button" aria-label="Editar" onClick={onEdit}>
            <Pencil aria-hidden="true" />
          </button>
        )}
        {has('incentivos:eliminar') && (
          <button
            className="icon-btn danger"
            type="button"
            aria-label="Eliminar"
            onClick={onDelete}
          >
            <Trash2 aria-hidden="true" />
          </button>
        )}
      </header>
      <div>
        <small className="muted">{title.includes('Reto Oferta') ? 'RETO OFERTA' : category}</small>
        <h3>{title}</h3>
        <small className="muted">{collaboratorName(assignedUserId, records.users)}</small>
      </div>
      {(startDate || endDate) && (
        <p className={`${styles.spread} ${styles.dates}`}>
          <span>Inicia: {formatDay(startDate) || 'N/A'}</span>
          <span>Termina: {formatDay(endDate) || 'N/A'}</span>
        </p>
      )}
      {seesProgress && (
        <div className="layout-stack-sm">
          {amount === undefined ? (
            <p className="loading">Cargando...</p>
          ) : (
            <p className={styles.spread}>
              <strong>{progress.percent.toFixed(0)}%</strong>
              <small className="num">{`${sign}${formatCount(amount)} / ${formatCount(progress.target)}`}</small>
            </p>
          )}
          <ProgressBar percent={progress.percent} color={main} />
        </div>
      )}
      <footer className={styles.spread}>
        <div>
          <small className="muted">RECOMPENSA</small>
          <p>
            <strong>
              {isContest ? incentive.rewardDescription : `$\u00a0${formatCount(bonusAmount)}`}
            </strong>
          </p>
        </div>
        {seesProgress && isContest && progress.isWon && <span className="pill ok">Ganado</span>}
        {seesProgress && !isContest && has('liquidaciones:editar') && (
          <button
            className={`btn small ${payout.enabled ? 'primary' : ''} ${payout.dimmed ? styles.dimmed : ''}`}
            type="button"
            disabled={!payout.enabled}
            onClick={onPay}
          >
            {payout.text}
          </button>
        )}
      </footer>
    </article>
  );
}
