import type {
  AccountingPeriodStatus,
  IncidenciaContable,
} from '@/accounting/services/accountingRecords';
import type { GastoGeneral } from '@/core/records/expenseRecord';

export type ControlExpense = GastoGeneral & {
  /** Account code that the expense belongs to, "" while unknown. */
  codigoContableAsociado: string;
};

export type ControlTab = 'PERIODOS' | 'COMPRAS' | 'GASTOS' | 'ENTREGAS' | 'INCIDENCIAS';

export const CONTROL_PAGE_SIZE = 15;

export interface ControlFilters {
  tab: ControlTab;
  search: string;
  /** YYYY-MM-DD or "". */
  start: string;
  /** YYYY-MM-DD or "". */
  end: string;
  page: number;
  /** In the order in which they were ticked. */
  selectedIds: string[];
}

/** Another tab, search or range is another list: it begins on its first page, with nothing ticked. */
export function changeFilters(
  last: ControlFilters,
  patch: Partial<ControlFilters>,
): ControlFilters {
  const next = { ...last, ...patch };
  const isSameList = (['tab', 'search', 'start', 'end'] as const).every(
    (filter) => next[filter] === last[filter],
  );
  return isSameList ? next : { ...next, page: 1, selectedIds: [] };
}

export type OperationKind = 'COMPRA' | 'GASTO' | 'PEDIDO';

/** Names an operation among those of all kinds. */
export const operationKey = (kind: OperationKind, id: string): string => `${kind}-${id}`;

export interface ControlExpenses {
  /** Latest first; empty until the section has been open. */
  expenses: ControlExpense[];
  /** The first read is under way. */
  loadingExpenses: boolean;
  /** "" unless the last read failed. */
  expensesFailure: string;
  reloadExpenses(): void;
}

export interface Reprocessing {
  bulkRunning: boolean;
  /** Key of the purchase or expense that is being reprocessed, "" for none. */
  runningOperationKey: string;
  /** Key of the order that is being reprocessed, "" for none. */
  runningDeliveryKey: string;
  runningIncidentId: string;
  /** What the last reprocessing answered, by operation key. */
  results: Record<string, string>;
  /** Why the incident that was last reprocessed is still there. */
  incidentMessage: string;
  reprocessOperation(kind: OperationKind, id: string): void;
  reprocessIncident(incident: IncidenciaContable): void;
  reprocessSelected(): void;
}

export interface PeriodChanges {
  isPeriodChanging: boolean;
  periodMessage: string;
  /** Asks first. */
  requestPeriodStatusChange(periodId: string, target: AccountingPeriodStatus): void;
}

export interface Reconciliation {
  reconciliationPhase: '' | 'PREVISUALIZAR' | 'SINCRONIZAR';
  reconciliationMessage: string;
  /** Previews, asks, then runs. */
  reconcileHistory(): void;
}

export interface ControlState
  extends ControlFilters,
    ControlExpenses,
    Reprocessing,
    PeriodChanges,
    Reconciliation {
  set(patch: Partial<ControlFilters>): void;
  /** By manifest id. */
  manifestNumbers: ReadonlyMap<string, string>;
}
