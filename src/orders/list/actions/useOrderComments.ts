/*
 * Keeps the comment dialog: which order is open, what was typed, and whether it is being written.
 * The stored note feeds the form until the user edits it; `save` then writes it through
 * `saveOrderNote` and hands the changed order to `onPedidoGuardado`. Openings are compared by
 * identity, not by order id, so the end of an earlier save can't close or unlock a dialog opened
 * since, even for the same order.
 */
import { useRef, useState } from 'react';
import { useLiveForm } from '@/controls/useLiveForm';
import type { ShowSavedOrder } from '@/core/history/useOrdersStore';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Pedido } from '@/core/records/orderRecord';
import { readStoredVersion } from '@/core/services/orderServices';
import type { Usuario } from '@/core/users/userRecords';
import { noteFields, saveOrderNote } from '@/orders/list/actions/orderNoteService';

export interface OrderCommentsInput {
  pedidos: readonly Pedido[];
  onPedidoGuardado: ShowSavedOrder;
  currentUser?: Usuario | null;
  canEdit: boolean;
}

export interface OrderCommentsDialog {
  /** Null while closed. */
  order: Pedido | null;
  text: string;
  setText(text: string): void;
  saving: boolean;
  save(): Promise<void>;
  close(): void;
}

/** One opening of the dialog: without a connection it can be left while its text still waits to be written. */
interface Opening {
  orderId: string;
}

/** Comments of orders; each saved comment also stands in the client's log. */
export function useOrderComments({
  pedidos,
  onPedidoGuardado,
  currentUser,
  canEdit,
}: OrderCommentsInput): {
  openOrderComments(orderId: string): void;
  dialog: OrderCommentsDialog;
} {
  const [opening, setOpening] = useState<Opening | null>(null);
  /** The opening whose text is being written. */
  const [written, setWritten] = useState<Opening | null>(null);
  // Set at once, unlike state, so a second click before the next render doesn't write twice.
  const running = useRef<Opening | null>(null);

  // Looked up on every render, so the dialog follows changes in the list and closes if the order
  // leaves it.
  const order = opening ? pedidos.find(({ id }) => id === opening.orderId) : undefined;
  // The first field with text wins: an empty `notas` with "Call" in `comentario` shows "Call".
  const note = order?.notas || order?.comentario || order?.observaciones || '';
  const { form, edits, edit, isOvertaken } = useLiveForm({ text: note }, opening);
  const { text } = form;

  const save = async () => {
    if (!canEdit || !opening || !order || running.current === opening || isOvertaken()) return;
    if (edits.text === undefined) {
      // It reads as it is stored, perhaps by a colleague meanwhile.
      setOpening(null);
      showSuccessAlert('Comentario guardado correctamente');
      return;
    }
    running.current = opening;
    setWritten(opening);
    try {
      await saveOrderNote(order, text, currentUser);
      // The note is already written here, so failing to read its version gives 0 instead of an
      // error about saving.
      const version = await readStoredVersion(order.id).catch(() => 0);
      // The receipts print `comentario`.
      onPedidoGuardado({ ...order, ...noteFields(order, text), comentario: text }, version);
      // Leaves alone a dialog that was opened while this one was being written.
      setOpening((current) => (current === opening ? null : current));
      showSuccessAlert('Comentario guardado correctamente');
    } catch (error) {
      console.error('Error guardando comentario:', error);
      showErrorAlert('Error al guardar el comentario');
    }
    // Another opening may have started its own save meanwhile, and its mark must stay.
    if (running.current === opening) running.current = null;
    setWritten((current) => (current === opening ? null : current));
  };

  return {
    openOrderComments(orderId) {
      if (canEdit && pedidos.some(({ id }) => id === orderId)) setOpening({ orderId });
    },
    dialog: {
      order: order ?? null,
      text,
      setText: (typed) => edit({ text: typed }),
      saving: written !== null && written === opening,
      save,
      close: () => setOpening(null),
    },
  };
}
