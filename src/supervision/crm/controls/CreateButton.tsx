/*
 * Draws a small primary button with a plus icon before its label, and calls the handler without
 * the click event.
 */
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import styles from './crmControls.module.css';

export function CreateButton({ label, onClick }: { label: string; onClick(): void }) {
  return (
    <button
      className={`btn small primary ${styles.create}`}
      type="button"
      onClick={() => onClick()}
    >
      <CrmIcon name="plus" size={15} />
      {label}
    </button>
  );
}
