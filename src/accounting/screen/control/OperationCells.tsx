/*
 * Holds the table cells that the tabs for deliveries, expenses and purchases share. An operation
 * is known by its kind and id together, and `operationKey` joins them to look up its last answer
 * and to tell whether it is the one running.
 */
import { type OperationKind, operationKey } from '@/accounting/screen/control/controlState';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { toAmountNumber } from '@/accounting/screen/shell/accountingTexts';
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';

interface Operation {
  kind: OperationKind;
  id: string;
}

/** Names the operation, over what its last reprocessing answered. */
export function NameCell({ kind, id, name }: Operation & { name: string }) {
  const { results } = useAccountingScreen().control;
  return (
    <td className="cell-name">
      <b>{name}</b>
      <small aria-live="polite">{results[operationKey(kind, id)]}</small>
    </td>
  );
}

export function DayCell({ day }: { day: string }) {
  return (
    <td data-label="Fecha">
      <time>{day || '—'}</time>
    </td>
  );
}

export function AmountCell({ amount }: { amount: unknown }) {
  return <td className="cell-amount">{formatAccountingAmount(toAmountNumber(amount))}</td>;
}

interface ReprocessButtonProps extends Operation {
  text?: string;
  runningText?: string;
  /**
   * Disables the button on top of the checks for running work; leaving it out locks nothing.
   */
  isLocked?: boolean;
}

export function ReprocessButton(props: ReprocessButtonProps) {
  const { kind, id, text = 'Reprocesar', runningText = 'Reprocesando...', isLocked } = props;
  const { capabilities, control } = useAccountingScreen();
  // Without the capability a dash fills the cell, so the row keeps its number of columns.
  if (!capabilities.canReprocessOperations) {
    return (
      <span className="muted" role="img" aria-label="Acción no autorizada">
        —
      </span>
    );
  }
  // Orders have a running key of their own: while one is reprocessed the other orders' buttons are
  // disabled, but those of purchases and expenses aren't, and the reverse. A bulk run disables
  // them all. Only the button whose key matches changes to `runningText`.
  const runningKey = kind === 'PEDIDO' ? control.runningDeliveryKey : control.runningOperationKey;
  return (
    <button
      className="btn small"
      type="button"
      disabled={isLocked || runningKey !== '' || control.bulkRunning}
      onClick={() => control.reprocessOperation(kind, id)}
    >
      {runningKey === operationKey(kind, id) ? runningText : text}
    </button>
  );
}
