import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Pedido } from '@/core/records/orderRecord';

export type ControlExpense = GastoGeneral & {
  /** Account code that the expense belongs to, "" while unknown. */
  codigoContableAsociado: string;
};

export type ControlTab = 'PERIODOS' | 'COMPRAS' | 'GASTOS' | 'ENTREGAS' | 'INCIDENCIAS';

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

export interface ControlState extends ControlFilters {
  set(patch: Partial<ControlFilters>): void;
  bulkRunning: boolean;
  /** "COMPRA-" or "GASTO-" and the id of the record that is being reprocessed, "" for none. */
  runningOperationKey: string;
  /** Order that is being reprocessed, "" for none. */
  runningOrderId: string;
  /** Result texts by operation key or order id. */
  results: Record<string, string>;
  /** Manifest numbers by manifest id. */
  manifestNumbers: ReadonlyMap<string, string>;
  /** Latest first. */
  expenses: ControlExpense[];
  reprocessOperation(
    kind: 'COMPRA' | 'GASTO',
    record: { id: string },
    quiet?: boolean,
  ): Promise<void>;
  reprocessDelivery(order: Pedido): Promise<void>;
  reprocessSelected(): Promise<void>;
  /** Period whose status is being changed, "" for none. */
  periodRunningId: string;
  periodMessage: string;
  reconciliationPhase: '' | 'PREVISUALIZAR' | 'SINCRONIZAR';
  reconciliationMessage: string;
  /** Previews, asks, then runs. */
  reconcileHistory(): Promise<void>;
}
