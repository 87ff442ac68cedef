import { useRead } from '@/controls/useRead';
import { CardHeading } from '@/kpi/dashboard/card/CardHeading';
import { CardSurface } from '@/kpi/dashboard/card/CardSurface';
import { CardWaiting } from '@/kpi/dashboard/card/CardWaiting';
import type { CardRecords, CardScope } from '@/kpi/dashboard/card/cardData';
import { kpiPeriodLabel } from '@/kpi/dashboard/card/cardTexts';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import {
  computeSalesCard,
  type SalesCardResult,
  salesCardFrame,
} from '@/kpi/dashboard/sales-view/salesCardResult';
import { KpiCardBody } from '@/kpi/engine/card/KpiCardBody';
import { kpiCardIcon } from '@/kpi/engine/icons/kpiCardIcons';

export interface SalesKpiCardProps {
  kpi: SysKpiDefinition;
  scope: CardScope;
  /** Null while the history loads. */
  records: CardRecords | null;
}

/** What a card shows at once when the screen opens again; forgotten with its definition. */
const lastResults = new WeakMap<SysKpiDefinition, SalesCardResult>();

async function computeAndKeep({ kpi, scope, records }: SalesKpiCardProps, signal: AbortSignal) {
  if (!records) return undefined;
  const result = await computeSalesCard(kpi, scope, records, signal);
  if (!signal.aborted) lastResults.set(kpi, result);
  return result;
}

export function SalesKpiCard(props: SalesKpiCardProps) {
  const { kpi, scope, records } = props;
  const { data, isLoading, failure } = useRead(
    kpi.fieldKey,
    (signal) => computeAndKeep(props, signal),
    {
      refreshOn: [kpi, scope, records],
    },
  );
  const result = data ?? lastResults.get(kpi);
  const frame = salesCardFrame(kpi, scope);

  return (
    <CardSurface kpi={kpi} aria-busy={isLoading || !records}>
      <CardHeading
        icon={kpiCardIcon(kpi.iconKey ?? '') ?? kpiCardIcon('money')}
        title={kpi.label}
        caption={kpiPeriodLabel(kpi, scope.day)}
      />
      {result && (
        <KpiCardBody
          kpi={kpi}
          val={result.value}
          target={result.target}
          challengeVal={result.challengeValue}
          challengeTarget={frame.challenge?.targetValue}
          challengeDailyTarget={result.challengeDailyTarget}
          isMoney={kpi.type === 'CURRENCY'}
          isPct={kpi.type === 'PERCENTAGE'}
          themeColor={kpi.cardIconColor}
          subMetricsList={result.subMetrics}
          cycleConfig={frame}
          zonasDistribucion={records?.zonasDistribucion}
        />
      )}
      {failure ? (
        <p className="muted">No se pudo calcular este indicador.</p>
      ) : (
        !result && <CardWaiting />
      )}
    </CardSurface>
  );
}
