/*
 * Lists the delivered orders for accounting, each with its outcome and a button that reprocesses
 * it. `deliveryRows` picks the orders and builds the rows, `ControlTable` filters and pages them,
 * and the cells are drawn here from the order behind each row. The message above the table comes
 * from the reconciliation that is started in the toolbar.
 */
import { ControlMessage } from '@/accounting/screen/control/ControlMessage';
import { ControlTable } from '@/accounting/screen/control/ControlTable';
import {
  deliveryRows,
  isPartialDelivery,
  waitsForApproval,
} from '@/accounting/screen/control/controlLists';
import { manifestLabel } from '@/accounting/screen/control/manifestLabel';
import {
  AmountCell,
  DayCell,
  NameCell,
  ReprocessButton,
} from '@/accounting/screen/control/OperationCells';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import styles from './Control.module.css';

/**
 * In the order of the cells below; the tick column is added by `ControlTable`.
 */
const HEADINGS = ['Documento', 'Fecha', 'Cliente', 'Entrega', 'Valor', 'Tipo', 'Acción'];

export function DeliveriesTab() {
  const { props, control } = useAccountingScreen();
  // While the orders are awaited, an empty list would read as "no hay entregas", so loading rows
  // stand in for it.
  if (useIsAwaited('orders')) return <LoadingRows />;
  // `waitsForApproval` disables both the checkbox and the button of a partial delivery whose
  // `novedadGestionada` isn't true. For the others `text` is undefined, which makes
  // `ReprocessButton` fall back to "Reprocesar".
  return (
    <>
      <p className="muted on-ground">Entregas confirmadas · filtra y busca</p>
      <ControlMessage text={control.reconciliationMessage} />
      <ControlTable
        label="Entregas"
        rows={deliveryRows(props.pedidos)}
        emptyText="No hay entregas con los filtros actuales."
        headings={HEADINGS}
        tickLabelOf={({ id, record }) => `Seleccionar ${record.facturaNum || id}`}
        isLocked={waitsForApproval}
        cellsOf={({ id, day, record }) => (
          <>
            <NameCell kind="PEDIDO" id={id} name={record.facturaNum || id} />
            <DayCell day={day} />
            <td>{record.clienteNombre}</td>
            <td className={styles.number} data-label="Entrega">
              {manifestLabel(record, control.manifestNumbers)}
            </td>
            <AmountCell amount={record.total} />
            <td className="cell-state">
              {isPartialDelivery(record) ? (
                <span className="pill waiting">Entrega parcial</span>
              ) : (
                <span className="pill ok">Entrega total</span>
              )}
            </td>
            <td className="cell-actions">
              <ReprocessButton
                kind="PEDIDO"
                id={id}
                text={waitsForApproval(record) ? 'Esperando aprobación' : undefined}
                isLocked={waitsForApproval(record)}
              />
            </td>
          </>
        )}
      />
    </>
  );
}
