/*
 * Lists the expenses with the account each is debited to, and a button that reprocesses each one.
 * The shared control state holds the expenses along with the state of their read, and an inner
 * function picks what stands under the heading: no access, loading, failure or the table.
 */
import { ControlMessage, NoAccessLine } from '@/accounting/screen/control/ControlMessage';
import { ControlTable } from '@/accounting/screen/control/ControlTable';
import { expenseDebitText, expenseRows } from '@/accounting/screen/control/controlLists';
import {
  AmountCell,
  DayCell,
  NameCell,
  ReprocessButton,
} from '@/accounting/screen/control/OperationCells';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import styles from './Control.module.css';

/**
 * In the order of the cells below, after the tick column.
 */
const HEADINGS = ['Cuenta', 'Fecha', 'Beneficiario', 'Valor', 'Detalle', 'Acción'];

export function ExpensesTab() {
  const { props, control } = useAccountingScreen();
  const { expenses, loadingExpenses, expensesFailure, reloadExpenses } = control;

  const list = () => {
    // Access is checked before the state of the read, so a role without it sees neither loading
    // rows nor a failure with its retry.
    if (!props.puedeVerGastos) return <NoAccessLine />;
    if (loadingExpenses) return <LoadingRows />;
    // A failure takes the table's place only while there is nothing to show. If a later read
    // fails, the expenses already held stay on screen with the failure above them.
    if (expensesFailure && expenses.length === 0) {
      return <LoadFailure message={expensesFailure} onRetry={reloadExpenses} />;
    }
    return (
      <>
        <ControlMessage text={expensesFailure} />
        <ControlTable
          label="Gastos"
          rows={expenseRows(expenses)}
          emptyText="No hay gastos con los filtros actuales."
          headings={HEADINGS}
          tickLabelOf={({ id }) => `Seleccionar gasto ${id}`}
          cellsOf={({ id, day, record }) => (
            <>
              <NameCell kind="GASTO" id={id} name={record.cuentaContable || 'Gasto'} />
              <DayCell day={day} />
              <td>{record.beneficiario || 'Beneficiario'}</td>
              <AmountCell amount={record.monto} />
              <td className={`muted ${styles.wide}`}>{expenseDebitText(record)}</td>
              <td className="cell-actions">
                <ReprocessButton kind="GASTO" id={id} />
              </td>
            </>
          )}
        />
      </>
    );
  };

  return (
    <>
      <p className="muted on-ground">Gastos del año · filtra y busca</p>
      {list()}
    </>
  );
}
