import { toISODateString } from '@/core/calendar/calendarDates';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import { buildCardFrame } from '@/kpi/dashboard/card/cardFrame';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { applyMobileConfig } from '@/kpi/dashboard/grid/applyMobileConfig';
import { definitionMetricKeys } from '@/kpi/dashboard/grid/definitionMetricKeys';
import { manifestsSource, useKpiSource } from '@/kpi/dashboard/grid/kpiLiveSources';

/** The first of the earliest month that one of the cards looks at, on any device; "" when one has no start. */
function firstDayLookedAt(cards: readonly SysKpiDefinition[], scope: CardScope): string {
  const [earliest] = cards
    .flatMap((card) => [card, applyMobileConfig(card, true)])
    .map((card) => buildCardFrame(card, scope))
    .flatMap((frame) => [frame, frame.challenge ?? frame])
    .map(({ startDate }) => toISODateString(startDate))
    .sort();
  return earliest ? `${earliest.slice(0, 7)}-01` : '';
}

/** The manifests of the months that the shown cards ask about, live while one of them does. */
export function useManifests(
  shown: readonly SysKpiDefinition[],
  scope: CardScope,
  needsManifests: (metricKey: string) => boolean,
): readonly ManifiestoEntrega[] | null {
  const cards = shown.filter((card) => definitionMetricKeys(card).some(needsManifests));
  return useKpiSource(manifestsSource(firstDayLookedAt(cards, scope)), cards.length > 0);
}
