/*
 * Changes the state of one order or of the whole selection, with an obligatory comment.
 * `openSingle` and `openBulk` set the target and empty the form; `confirm` validates the input and
 * starts `changeAll`, which updates the orders in turn and sums up the outcome. Annulment has a
 * permission of its own, apart from that for the other states, and `mayApply` decides both what is
 * offered and what is accepted.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import type { Pedido } from '@/core/records/orderRecord';
import { describeCreditNotes } from '@/core/rules/creditNotes';
import { toTitleCase } from '@/orders/list/orderText';
import type { PedidosListProps } from '@/orders/list/PedidosList';

export interface OrderStatusChangeInput {
  pedidos: readonly Pedido[];
  selection: readonly string[];
  clearSelection(): void;
  estadosDePedido: readonly string[];
  canChangeState: boolean;
  /**
   * Concerns "ANULADO" alone; with only this permission the dialog opens, but can offer no other
   * state.
   */
  canAnnul: boolean;
  onUpdatePedidoStatus?: PedidosListProps['onUpdatePedidoStatus'];
}

export interface OrderStatusDialogState {
  open: boolean;
  /** The single order concerned; absent when the whole selection changes. */
  order?: Pedido;
  /**
   * Values are upper case, so "Anulado" becomes "ANULADO" and matches the constant; "PENDIENTE" is
   * left out.
   */
  choices: { value: string; label: string }[];
  state: string;
  setState(state: string): void;
  /** What else the chosen state asks for; "" for nothing. */
  consequence: string;
  comment: string;
  setComment(comment: string): void;
  saving: boolean;
  confirm(): Promise<void>;
  close(): void;
}

/** The whole selection, or the id of one order. */
type Target = 'selection' | { orderId: string };

const ANNULLED = 'ANULADO';

export function useOrderStatusChange({
  pedidos,
  selection,
  clearSelection,
  estadosDePedido,
  canChangeState,
  canAnnul,
  onUpdatePedidoStatus,
}: OrderStatusChangeInput): {
  dialog: OrderStatusDialogState;
  openSingle(orderId: string): void;
  openBulk(): void;
} {
  const [target, setTarget] = useState<Target | null>(null);
  const [state, setState] = useState('');
  const [comment, setComment] = useState('');
  const { isBusy: saving, isRunning, run } = useAction();

  const mayApply = (name: string) => (name === ANNULLED ? canAnnul : canChangeState);

  // Opening and closing both go through here, so no state or comment is carried from one target to
  // the next.
  const show = (next: Target | null) => {
    setTarget(next);
    setState('');
    setComment('');
  };

  /** Whoever answers false has told the reason already. */
  const changeOne = async (orderId: string): Promise<'changed' | 'told' | 'failed'> => {
    if (!onUpdatePedidoStatus) return 'failed';
    try {
      const answer = await onUpdatePedidoStatus(orderId, state, comment.trim());
      // Only an explicit `false` counts as refused; a handler that returns nothing has changed the
      // order.
      return answer === false ? 'told' : 'changed';
    } catch (error) {
      console.error('Error cambiando el estado del pedido:', error);
      return 'failed';
    }
  };

  const changeAll = async (changing: Target) => {
    // Copied, so the orders and their count stay fixed during the run.
    const orderIds = changing === 'selection' ? [...selection] : [changing.orderId];
    let changed = 0;
    let isTold = false;
    // One after another; `changeOne` turns errors into an outcome, so a failed order doesn't stop
    // those after it.
    for (const orderId of orderIds) {
      const outcome = await changeOne(orderId);
      if (outcome === 'changed') changed += 1;
      // True only for a single order. Of five orders with two refused, the user still gets the
      // summary: 3 updated, 2 failed.
      isTold = outcome === 'told' && orderIds.length === 1;
    }
    const failed = orderIds.length - changed;

    // One success is enough to close the dialog and clear the selection, failed orders included.
    // With none, the state and comment stay for another try.
    if (changed > 0) {
      show(null);
      if (changing === 'selection') clearSelection();
    }
    // The reason for a single order would vanish behind this.
    if (failed > 0 && !isTold) {
      showErrorAlert(
        changed > 0
          ? `Se actualizaron ${changed} pedidos y ${failed} fallaron.`
          : 'No se pudo cambiar el estado. Revisa el comentario o el inventario.',
      );
    }
  };

  const confirm = async () => {
    if (!state) {
      showWarningAlert('Debes seleccionar un estado.');
      return;
    }
    // The options pass the same test, but a state chosen earlier stays set if permissions change.
    if (!mayApply(state)) {
      showErrorAlert('No tienes permiso para aplicar este estado.');
      return;
    }
    if (!comment.trim()) {
      showWarningAlert('El comentario es obligatorio para cambiar estado.');
      return;
    }
    if (target) await run(() => changeAll(target));
  };

  // Undefined also when the order is no longer in `pedidos`, which closes the dialog.
  const order =
    target && target !== 'selection' ? pedidos.find(({ id }) => id === target.orderId) : undefined;
  // The orders whose credit notes are described: the single one, or those of the selection found
  // in `pedidos`.
  const voided = () => {
    const selected = new Set(selection);
    return order ? [order] : pedidos.filter(({ id }) => selected.has(id));
  };

  return {
    dialog: {
      open: target === 'selection' || order !== undefined,
      order,
      choices: estadosDePedido
        .map((name) => ({ value: name.toUpperCase(), label: toTitleCase(name) }))
        .filter(({ value }) => value !== 'PENDIENTE' && mayApply(value)),
      state,
      setState,
      consequence: target && state === ANNULLED ? describeCreditNotes(voided()) : '',
      comment,
      setComment,
      saving,
      confirm,
      close() {
        // What a run still has to report belongs to this dialog.
        if (!isRunning()) show(null);
      },
    },
    // Refused during a run, because `show` would empty the form and change the target under it.
    openSingle(orderId) {
      if ((canChangeState || canAnnul) && !isRunning()) show({ orderId });
    },
    openBulk() {
      if ((canChangeState || canAnnul) && selection.length > 0 && !isRunning()) {
        show('selection');
      }
    },
  };
}
