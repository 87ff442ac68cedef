/*
 * Shows the card's description as a paragraph, or nothing when it is missing or empty.
 */
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';

export function CardDescription({ view: { kpi } }: CardViewProps) {
  return kpi.description ? <p className={shared.description}>{kpi.description}</p> : null;
}
