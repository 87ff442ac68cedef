import { useWorkingMoment } from '@/controls/useWorkingDate';
import { monthsSince } from '@/routes/creator/channel-rules/channelRules';
import { inactivityTag } from '@/routes/creator/view/creatorLabels';
import styles from './ClientList.module.css';

/** Days or months since the last visit; 'Sin Datos' without one. */
export function InactivityBadge({ lastVisit }: { lastVisit?: unknown }) {
  const { text, color } = inactivityTag(monthsSince(lastVisit, useWorkingMoment()));
  return (
    <span className={`badge ${styles.age}`} style={{ '--age': color }}>
      {text}
    </span>
  );
}
