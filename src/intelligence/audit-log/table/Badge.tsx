/*
 * Wraps content in a small label and passes its tone to the styles as data-tone; for an order's
 * state, the tone and the pill's shape are looked up from the text.
 */
import type { ReactNode } from 'react';
import { orderStateLook, type Tone } from '@/intelligence/audit-log/table/badgeTones';
import styles from './Badge.module.css';

export function Badge({ tone, children }: { tone: Tone; children: ReactNode }) {
  return (
    <span className={`badge ${styles.badge}`} data-tone={tone}>
      {children}
    </span>
  );
}

export function OrderStateBadge({ state }: { state: string }) {
  const { tone, shape = '' } = orderStateLook(state);
  return (
    <span className={`pill ${shape} ${styles.state}`} data-tone={tone}>
      {state}
    </span>
  );
}
