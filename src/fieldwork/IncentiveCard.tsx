/*
 * Draws one incentive as a card with its dates, a status pill, four figures and, if there is one,
 * the linked offer. It holds no state: the parent works out the status and the offer's name, and
 * the card only fills in texts for blank fields.
 */
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import type { Incentivo } from '@/core/records/incentivo';
import type { IncentiveStatus } from '@/fieldwork/ownIncentives';
import styles from './MyIncentivesView.module.css';

interface IncentiveCardProps {
  incentive: Incentivo;
  status: IncentiveStatus;
  linkedOfferName: string | undefined;
}

const STATUS_PILLS: Record<IncentiveStatus, string> = {
  VIGENTE: 'pill ok',
  PRÓXIMO: 'pill scheduled',
  FINALIZADO: 'pill',
};

export function IncentiveCard({ incentive, status, linkedOfferName }: IncentiveCardProps) {
  // A reward type other than MONEY, also a missing one, is shown by its description, with "Premio"
  // when that is blank.
  const reward =
    incentive.rewardType === 'MONEY'
      ? formatCOP(incentive.bonusAmount)
      : incentive.rewardDescription || 'Premio';
  // The labels double as React keys below, so they must stay distinct. A missing target or
  // threshold reads as 0, so the last figure becomes "0%".
  const figures = [
    ['Meta:', incentive.targetValue || 0],
    ['Métrica:', incentive.metricType || 'N/A'],
    ['Recompensa:', reward],
    ['Umbral:', `${incentive.winningThreshold || 0}%`],
  ];
  return (
    <article className={`card ${styles.incentive}`}>
      <header>
        <div>
          <h3>{incentive.title || 'Incentivo'}</h3>
          <p className="muted">{`${formatDay(incentive.startDate) || '--'} a ${formatDay(incentive.endDate) || '--'}`}</p>
        </div>
        <span className={STATUS_PILLS[status]}>{status}</span>
      </header>
      <div className={styles.figures}>
        {figures.map(([label, value]) => (
          <p key={label}>
            <b>{label}</b> {value}
          </p>
        ))}
      </div>
      {linkedOfferName ? (
        <p className={styles.linked}>{`Oferta vinculada: ${linkedOfferName}`}</p>
      ) : null}
    </article>
  );
}
