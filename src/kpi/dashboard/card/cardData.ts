import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { AdminUser } from '@/core/users/adminUsers';
import type { KpiCycleConfig } from '@/kpi/dashboard/card/kpiCycleConfig';
import type { KpiDashboardContext, KpiViewScope } from '@/kpi/dashboard/grid/dashboardViews';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';

/** Whose figures the cards of a dashboard show, and by which calendar. */
export interface CardScope {
  context: KpiDashboardContext;
  /** A user's id, a client's code or a provider's id. */
  forcedContextId?: string;
  forcedContextName?: string;
  viewScope: KpiViewScope;
  /** Absent for the whole company. */
  user?: AdminUser;
  cycle: KpiCycleConfig;
  remuneracionRules: readonly RemuneracionRule[];
  /** The local day, YYYY-MM-DD. */
  day: string;
}

/** What the cards compute from. Compared by identity: a new one makes every card ask the engine again. */
export type CardRecords = Pick<
  KpiContext,
  | 'peds'
  | 'visits'
  | 'globalPeds'
  | 'globalVisits'
  | 'catalogo'
  | 'clientes'
  | 'manifiestos'
  | 'auditorias'
  | 'zonasDistribucion'
  | 'gastos'
  | 'adminUsers'
  | 'achievements'
  | 'allComentarios'
  | 'clientData'
  | 'clientSegment'
  | 'clientChannel'
  | 'clientLocation'
>;
