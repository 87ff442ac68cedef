/*
 * Shows one indicator, from its definition and the dashboard's scope to the finished card. The
 * frame settles period, working days and challenge; the cache key is made from that frame, and
 * `useCardResult` gives the result for the key. The body appears once there is a result, with a
 * placeholder before that and a message on failure. Figures come from the result, but the
 * challenge target and the cycle settings come straight from the frame.
 */
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { CardHeading } from '@/kpi/dashboard/card/CardHeading';
import { CardSurface } from '@/kpi/dashboard/card/CardSurface';
import { CardWaiting } from '@/kpi/dashboard/card/CardWaiting';
import { cardCacheKey } from '@/kpi/dashboard/card/cardCacheKey';
import type { CardRecords, CardScope } from '@/kpi/dashboard/card/cardData';
import { buildCardFrame } from '@/kpi/dashboard/card/cardFrame';
import { cardScopeLabel, kpiPeriodLabel } from '@/kpi/dashboard/card/cardTexts';
import { useCardResult } from '@/kpi/dashboard/card/useCardResult';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { KpiCardBody } from '@/kpi/engine/card/KpiCardBody';
import { kpiCardIcon } from '@/kpi/engine/icons/kpiCardIcons';

export interface KpiCardProps {
  /** As shown, with the phone's fields already applied. */
  kpi: SysKpiDefinition;
  /** Place in the shown list, from 0. */
  index: number;
  /**
   * Feeds the frame, the key and the caption alike, so all three speak of the same user, client
   * and day.
   */
  scope: CardScope;
  /** Null while they are incomplete: the card then computes nothing and shows its last numbers. */
  records: CardRecords | null;
  zonasDistribucion: readonly ZonaDistribucion[];
  isChartsAnalysisView: boolean;
  /** Begins to compute at once instead of in idle time. */
  priorityRender?: boolean;
}

/** One indicator of the dashboard. */
export function KpiCard(props: KpiCardProps) {
  const { kpi, index, scope, records, priorityRender, zonasDistribucion, isChartsAnalysisView } =
    props;
  // Must come before the key, which includes the frame's dates, days off and challenge. It is
  // rebuilt on each render, yet equal contents give the same key text.
  const frame = buildCardFrame(kpi, scope);
  const cacheKey = cardCacheKey(kpi, index, frame, scope);
  const { result, isBusy, failure } = useCardResult({
    kpi,
    index,
    cacheKey,
    scope,
    records,
    priorityRender,
  });
  // A provider's dashboard counts as false here, like the company's.
  const isClientContext = scope.context === 'CLIENT';

  // A failure doesn't hide an earlier result: both the numbers and the message are then shown. The
  // placeholder needs neither to be there. Goals missing from a result read as a target of 0, and
  // `meta_mensual` is shown as money whatever its stored type.
  return (
    <CardSurface kpi={kpi} className={kpi.hideOnMobile ? 'mobile-hidden' : ''} aria-busy={isBusy}>
      <CardHeading
        icon={kpiCardIcon(kpi.iconKey || 'chart')}
        title={kpi.label}
        caption={[kpiPeriodLabel(kpi, scope.day), cardScopeLabel(isClientContext, scope.viewScope)]
          .filter(Boolean)
          .join(' • ')}
      />
      {result ? (
        <KpiCardBody
          kpi={kpi}
          val={result.value}
          target={result.goals?.target ?? 0}
          challengeVal={result.challengeValue ?? 0}
          challengeTarget={frame.challenge?.targetValue}
          challengeDailyTarget={result.goals?.challengeDailyTarget}
          commercialChallengeGoal={result.goals?.commercialChallengeGoal}
          isMoney={kpi.type === 'CURRENCY' || kpi.fieldKey === 'meta_mensual'}
          isPct={kpi.type === 'PERCENTAGE'}
          themeColor={kpi.cardIconColor}
          subMetricsList={result.subMetrics}
          cycleConfig={frame}
          isPartOfCompany={scope.user !== undefined}
          isClientContext={isClientContext}
          isChartsAnalysisView={isChartsAnalysisView}
          zonasDistribucion={zonasDistribucion}
        />
      ) : (
        !failure && <CardWaiting />
      )}
      {failure && <p className="muted">No se pudo calcular este indicador.</p>}
    </CardSurface>
  );
}
