/*
 * Lists the entries that recentActivity merges from the supervisor's interventions and audits.
 * Loading rows show while either list is awaited, and the empty message only once both have come
 * and yielded nothing. Entries that are already there are drawn below the loading rows.
 */
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { toneOfColor } from '@/supervision/reports/tones';
import { SupervisorViewHeader } from '../controls/SupervisorViewHeader';
import styles from '../controls/supervisorControls.module.css';
import { ToneBadge } from '../controls/ToneBadge';
import { formatSupervisorDate } from '../supervisorDates';
import { recentActivity } from './homeLists';
import type { OwnRecords } from './useOwnRecords';

export function RecentActivityView({ records }: { records: OwnRecords }) {
  // Comes sorted and cut to at most six, so it is mapped as is. Each key is prefixed with the kind
  // of record, so an audit and an intervention with equal ids don't clash.
  const entries = recentActivity(records);
  return (
    <>
      <SupervisorViewHeader
        look="CLOCK"
        title="Actividad"
        subtitle="Últimos movimientos del supervisor."
      />
      {records.isAwaited && <LoadingRows />}
      {!records.isAwaited && entries.length === 0 && (
        <EmptyState
          list={null}
          message="Aún no hay actividad registrada en el módulo supervisor."
        />
      )}
      <div className="layout-stack-md">
        {entries.map(({ key, title, badge, color, detail, fecha }) => (
          <article key={key} className="card card-content layout-stack-sm">
            <div className={styles.headline}>
              <strong>{title}</strong>
              <ToneBadge tone={toneOfColor(color)}>{badge}</ToneBadge>
            </div>
            <p className={styles.written}>{detail}</p>
            <small className="muted">{formatSupervisorDate(fecha)}</small>
          </article>
        ))}
      </div>
    </>
  );
}
