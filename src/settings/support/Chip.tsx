/*
 * Draws a small badge, applying the given colours as inline styles over the shared badge class.
 */
import type { SupportColors } from '@/settings/support/supportVocabulary';

/** Grey without colours. */
export function Chip({ label, color, background }: { label: string } & Partial<SupportColors>) {
  return (
    <span className="badge" style={{ color, backgroundColor: background }}>
      {label}
    </span>
  );
}
