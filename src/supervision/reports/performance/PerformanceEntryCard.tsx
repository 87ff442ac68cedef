/*
 * Shows one performance entry with its moment, icon, type, author and text. The icon and badge
 * take the same tone from entryLook, so they can't differ in colour.
 */
import controls from '@/supervision/supervisor/controls/supervisorControls.module.css';
import { ToneBadge } from '@/supervision/supervisor/controls/ToneBadge';
import type { DesempenoLog } from '../performanceLogRecord';
import { entryLook, formatEntryMoment } from './entryLooks';
import styles from './Performance.module.css';

export function PerformanceEntryCard({ entry }: { entry: DesempenoLog }) {
  const { Icon, tone } = entryLook(entry.type);
  // An internal activity shows its category in capitals in place of the type, or "GENERAL" when it
  // has none. Other entries show the stored type itself, not the label that the entry dialog
  // offers for it.
  const isInternal = entry.type === 'ACTIVIDAD_INTERNA';
  return (
    <article className={`card card-content ${styles.entry}`}>
      <div className={styles.when}>
        <small className="muted">{formatEntryMoment(entry.createdAt)}</small>
        <Icon aria-hidden="true" style={{ background: tone.background, color: tone.text }} />
      </div>
      <div className="layout-stack-md">
        <div className={controls.chips}>
          <ToneBadge tone={tone}>
            {isInternal ? (entry.internalCategory || 'GENERAL').toUpperCase() : entry.type}
          </ToneBadge>
          <small className="muted">
            {isInternal ? 'Registrado por: ' : 'Por: '}
            <b>{entry.adminName}</b>
          </small>
        </div>
        <p className={controls.written}>{entry.content}</p>
        {entry.relatedTitle && <p className={styles.reference}>🔗 Ref: {entry.relatedTitle}</p>}
      </div>
    </article>
  );
}
