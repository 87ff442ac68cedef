import { CardDescription } from '@/kpi/engine/card/CardDescription';
import { ChallengeArea } from '@/kpi/engine/card/ChallengeArea';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { SubMetricsBlock } from '@/kpi/engine/card/SubMetricsBlock';

/** What most views end with: challenges, the description where they show it, and secondary metrics. */
export function CardFoot({ view, withDescription }: CardViewProps & { withDescription?: boolean }) {
  return (
    <>
      <ChallengeArea view={view} />
      {withDescription && <CardDescription view={view} />}
      <SubMetricsBlock view={view} />
    </>
  );
}
