/*
 * Runs the deletion of all selected orders behind a confirmation dialog. `openDialog` needs
 * permission and a selection, and `confirm` checks both again before it calls the handler from the
 * props. Success clears the selection and closes the dialog, while a failure leaves both as they
 * are for another try.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Pedido } from '@/core/records/orderRecord';
import { describeCreditNotes } from '@/core/rules/creditNotes';
import type { PedidosListProps } from '@/orders/list/PedidosList';

export interface OrderBulkDeleteInput {
  pedidos: readonly Pedido[];
  selection: readonly string[];
  clearSelection(): void;
  canDelete: boolean;
  /**
   * Without this handler `confirm` only reports that deletion isn't available.
   */
  onDeletePedidos?: PedidosListProps['onDeletePedidos'];
}

export interface OrderBulkDelete {
  open: boolean;
  /** What the deletion leaves to do; "" for nothing. */
  consequence: string;
  deleting: boolean;
  openDialog(): void;
  close(): void;
  confirm(): Promise<void>;
}

/**
 * Truthy only for a string or an Error with more than blanks in it; other thrown values get the
 * general message.
 */
const hasText = (error: unknown) =>
  typeof error === 'string' ? error.trim() : error instanceof Error && error.message.trim();

export function useOrderBulkDelete({
  pedidos,
  selection,
  clearSelection,
  canDelete,
  onDeletePedidos,
}: OrderBulkDeleteInput): OrderBulkDelete {
  const [open, setOpen] = useState(false);
  const { isBusy: deleting, isRunning, run } = useAction();

  const confirm = async () => {
    if (!canDelete) {
      showErrorAlert('No tienes permiso para eliminar pedidos.');
      return;
    }
    if (selection.length === 0) return;

    if (!onDeletePedidos) {
      showErrorAlert('La eliminación masiva no está disponible.');
      return;
    }
    // The copy fixes the ids for the whole run, so the count in the success message is that of the
    // ids passed on.
    const orderIds = [...selection];
    await run(
      async () => {
        await onDeletePedidos(orderIds);
        clearSelection();
        setOpen(false);
        showSuccessAlert(`Se eliminaron ${orderIds.length} pedidos correctamente.`);
      },
      (error) => {
        console.error('Error eliminando pedidos:', error);
        showErrorAlert(
          hasText(error) ? getErrorText(error) : 'Error eliminando pedidos masivamente.',
        );
      },
    );
  };

  // Selected ids that are not among `pedidos` are left out, so they add nothing to the
  // consequence.
  const deleted = () => {
    const selected = new Set(selection);
    return pedidos.filter(({ id }) => selected.has(id));
  };

  return {
    open,
    consequence: open ? describeCreditNotes(deleted()) : '',
    deleting,
    openDialog() {
      if (canDelete && selection.length > 0) setOpen(true);
    },
    close() {
      // The dialog stays open until a running deletion has ended.
      if (!isRunning()) setOpen(false);
    },
    confirm,
  };
}
