/*
 * Reduces a card's figures to one JSON string, so that two renders can be compared with a plain
 * string comparison. Zone details join in for the top-zone card alone; for other cards that place
 * holds false.
 */
import type { CardView } from '@/kpi/engine/card/cardView';
import { findZone, splitTopZoneValue } from '@/kpi/engine/card/topZone';

function zoneSignature({ val, zonasDistribucion }: CardView): unknown[] {
  const zone = findZone(zonasDistribucion, splitTopZoneValue(val).zoneName);
  // A zone that isn't found leaves undefined here, which JSON writes as null.
  return [
    zonasDistribucion.length,
    zone?.id || zone?.nombre,
    zone?.color,
    zone?.coordenadas?.length,
  ];
}

/** Changes when the card shows other figures, and only then. */
export function contentSignature(view: CardView): string {
  const { kpi, commercialChallengeGoal: goal } = view;
  return JSON.stringify([
    kpi.id || kpi.fieldKey,
    view.val,
    view.target,
    view.challengeValue,
    view.challengeTarget,
    view.challengeDailyTarget,
    goal?.label,
    goal?.targetValue,
    view.subMetricsList.map(({ id, value }) => [id, value]),
    kpi.fieldKey === 'ven_top_zona' && zoneSignature(view),
  ]);
}
