/*
 * Badge coloured by a tone; without one both inline colours are undefined and those of the
 * stylesheet apply.
 */
import type { ReactNode } from 'react';
import type { Tone } from '@/supervision/reports/tones';
import styles from './supervisorControls.module.css';

export function ToneBadge({ tone, children }: { tone?: Tone; children: ReactNode }) {
  return (
    <span
      className={`badge ${styles.badge}`}
      style={{ background: tone?.background, color: tone?.text }}
    >
      {children}
    </span>
  );
}
