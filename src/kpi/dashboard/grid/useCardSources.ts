import type { CardScope } from '@/kpi/dashboard/card/cardData';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import {
  definitionMetricKeys,
  isAuditMetric,
  ZONE_METRIC_KEYS,
} from '@/kpi/dashboard/grid/definitionMetricKeys';
import { auditsSource, useKpiSource, zonesSource } from '@/kpi/dashboard/grid/kpiLiveSources';
import { useManifests } from '@/kpi/dashboard/grid/useManifests';

const NONE: readonly never[] = [];

/** The live lists that only some cards need. */
export function useCardSources(
  shown: readonly SysKpiDefinition[],
  scope: CardScope,
  needsManifests: (metricKey: string) => boolean,
) {
  const keys = shown.flatMap(definitionMetricKeys);
  const zones = useKpiSource(
    zonesSource,
    keys.some((key) => ZONE_METRIC_KEYS.has(key)),
  );
  const manifests = useManifests(shown, scope, needsManifests);
  const audits = useKpiSource(auditsSource, keys.some(isAuditMetric));
  return {
    zonasDistribucion: zones ?? NONE,
    manifiestos: manifests ?? NONE,
    auditorias: audits ?? NONE,
    /** The card's figure would be 0 for want of a list that is on its way. */
    isAwaitedBy: (card: SysKpiDefinition) =>
      definitionMetricKeys(card).some(
        (key) =>
          (!audits && isAuditMetric(key)) ||
          (!manifests && needsManifests(key)) ||
          // Without zones this one asks for some to be drawn.
          (!zones && key === 'ven_top_zona'),
      ),
  };
}
