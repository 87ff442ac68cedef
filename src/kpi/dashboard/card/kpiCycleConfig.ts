import type { CicloComercial } from '@/kpi/engine/commercialCycle';

/** The commercial cycle as the cards take it. */
export interface KpiCycleConfig
  extends Pick<
    CicloComercial,
    'startDate' | 'endDate' | 'includeSaturdays' | 'excludedDates' | 'challenge'
  > {
  /** A definition of the cycle exists. */
  configured: boolean;
}
