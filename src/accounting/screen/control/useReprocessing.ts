import { useState } from 'react';
import {
  deliveryRows,
  expenseRows,
  purchaseRows,
  waitsForApproval,
} from '@/accounting/screen/control/controlLists';
import {
  type ControlExpense,
  type ControlFilters,
  type OperationKind,
  operationKey,
  type Reprocessing,
} from '@/accounting/screen/control/controlState';
import {
  incidentTextOf,
  reprocessFailureText,
  reprocessResultText,
} from '@/accounting/screen/control/reprocessTexts';
import type { AccountingScreenBase } from '@/accounting/screen/shell/accountingScreen';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import { reprocessAccountingOperation } from '@/accounting/services/accountingOperations';
import type { IncidenciaContable } from '@/accounting/services/accountingRecords';
import { useAction } from '@/controls/useAction';

export const reloadBooks = (base: AccountingScreenBase) =>
  Promise.all([base.reloadVouchers(), base.reloadIncidents()]);

/** In the order in which they were ticked; what has left the list meanwhile is passed over. */
function ticked<T extends { id: string }>(ids: readonly string[], list: readonly T[]): T[] {
  const byId = new Map(list.map((entry) => [entry.id, entry]));
  return ids.flatMap((id) => byId.get(id) ?? []);
}

export function useReprocessing(
  base: AccountingScreenBase,
  { tab, selectedIds }: ControlFilters,
  expenses: ControlExpense[],
  onBulkDone: (ids: string[]) => void,
): Reprocessing {
  const { props, incidencias, setScreenMessage } = base;
  const paid = useAction();
  const delivery = useAction();
  const incident = useAction();
  const bulk = useAction();
  const [pressed, setPressed] = useState({ paid: '', delivery: '', incident: '' });
  const [results, setResults] = useState<Record<string, string>>({});
  const [incidentMessage, setIncidentMessage] = useState('');

  const tell = (kind: OperationKind, id: string, text: string) =>
    setResults((last) => ({ ...last, [operationKey(kind, id)]: text }));

  const reprocess = async (kind: OperationKind, id: string) => {
    tell(kind, id, 'Procesando...');
    tell(kind, id, reprocessResultText(kind, await reprocessAccountingOperation(kind, id)));
  };
  const tellFailure = (kind: OperationKind, id: string) => (error: unknown) =>
    tell(kind, id, reprocessFailureText(kind, error));

  const reprocessOperation = (kind: OperationKind, id: string) => {
    if (bulk.isRunning()) return;
    const [slot, action] = kind === 'PEDIDO' ? ['delivery', delivery] : ['paid', paid];
    void action.run(
      async () => {
        setPressed((last) => ({ ...last, [slot]: operationKey(kind, id) }));
        await reprocess(kind, id);
        await reloadBooks(base);
      },
      tellFailure(kind, id),
    );
  };

  const tellIncidentFailure = (error: unknown) => {
    const text = failureText(error, 'No fue posible reprocesar la incidencia.');
    setIncidentMessage(text);
    setScreenMessage(text);
  };

  const reprocessIncident = ({ id, sourceType, sourceId }: IncidenciaContable) =>
    void incident.run(async () => {
      setPressed((last) => ({ ...last, incident: id }));
      setIncidentMessage('');
      setIncidentMessage(incidentTextOf(await reprocessAccountingOperation(sourceType, sourceId)));
      await reloadBooks(base);
    }, tellIncidentFailure);

  const reprocessEach = async (kind: OperationKind, rows: readonly { id: string }[]) => {
    for (const { id } of ticked(selectedIds, rows)) {
      await reprocess(kind, id).catch(tellFailure(kind, id));
    }
  };

  const reprocessTicked = {
    PERIODOS: async () => {},
    COMPRAS: () => reprocessEach('COMPRA', purchaseRows(props.facturasCompra)),
    GASTOS: () => reprocessEach('GASTO', expenseRows(expenses)),
    ENTREGAS: () =>
      reprocessEach(
        'PEDIDO',
        deliveryRows(props.pedidos).filter(({ record }) => !waitsForApproval(record)),
      ),
    INCIDENCIAS: async () => {
      setIncidentMessage('');
      const open = incidencias.filter(({ status }) => status === 'ABIERTA');
      for (const { sourceType, sourceId } of ticked(selectedIds, open)) {
        await reprocessAccountingOperation(sourceType, sourceId).catch(tellIncidentFailure);
      }
    },
  };

  const reprocessSelected = () =>
    void bulk.run(async () => {
      await reprocessTicked[tab]();
      await reloadBooks(base);
      onBulkDone(selectedIds);
    });

  return {
    bulkRunning: bulk.isBusy,
    runningOperationKey: paid.isBusy ? pressed.paid : '',
    runningDeliveryKey: delivery.isBusy ? pressed.delivery : '',
    runningIncidentId: incident.isBusy ? pressed.incident : '',
    results,
    incidentMessage,
    reprocessOperation,
    reprocessIncident,
    reprocessSelected,
  };
}
