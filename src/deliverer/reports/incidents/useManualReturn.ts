/*
 * Holds the state of the form for one manual return, new or stored, from filling it by an order
 * lookup to saving it. The lookup replaces the product lines, so it remembers which order they
 * came from and protects corrections made to them. The storage call is chosen by whether a stored
 * return was given.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Pedido } from '@/core/records/orderRecord';
import {
  type Devolucion,
  EMPTY_RETURN,
  findOrderForReturn,
  type ReturnDraft,
  withOrder,
} from '@/deliverer/reports/incidents/manualReturn';
import {
  createReturn,
  newReturnId,
  updateReturn,
} from '@/deliverer/reports/incidents/manualReturnStorage';

export interface ManualReturnInput {
  /** The return to edit; null for a new one. */
  stored: Devolucion | null;
  allPedidos: readonly Pedido[];
  /** Who fills the form. */
  responsable: string;
  /** The form is finished or given up. */
  onDone(): void;
}

function tellFailure(error: unknown): void {
  console.error('Error guardando devolución:', error);
  showErrorAlert('Error al guardar la devolución');
}

export function useManualReturn({ stored, allPedidos, responsable, onDone }: ManualReturnInput) {
  // Fixed on the first render, so a second attempt after a failed save writes the same document
  // instead of adding another return.
  const [id] = useState(() => stored?.id ?? newReturnId());
  const [draft, setDraft] = useState<ReturnDraft>(
    () => stored ?? { ...EMPTY_RETURN, fecha: todayLocalISODate(), responsable },
  );
  /** The order whose lines the form has, with whatever was corrected in them. */
  const [loadedOrderId, setLoadedOrderId] = useState(draft.pedidoId);
  const saving = useAction();
  // Builds on the latest state, so several changes made before a render do not undo one another.
  const change = (fields: Partial<ReturnDraft>) => setDraft((before) => ({ ...before, ...fields }));

  const lookupOrderForReturn = () => {
    // Leaving the field untouched must not reload the lines and lose what was corrected.
    if (draft.pedidoId === loadedOrderId) return;
    const order = findOrderForReturn(draft.pedidoId, allPedidos);
    if (!order) return;
    // Typing the invoice number of the loaded order finds that same order again: its id replaces
    // the typed text and the lines stay. Another order replaces them. With no match, the typed
    // text remains as pedidoId.
    setDraft(
      order.id === loadedOrderId ? { ...draft, pedidoId: order.id } : withOrder(draft, order),
    );
    setLoadedOrderId(order.id);
  };

  const saveDevolucion = () => {
    if (!draft.clienteNombre.trim() || !draft.motivoPrincipal || draft.productos.length === 0) {
      return showErrorAlert(
        'Complete los campos obligatorios: Cliente, Motivo y al menos un producto',
      );
    }
    // A rejected write skips both the success message and onDone, so the form is not closed with
    // unsaved data.
    saving.run(async () => {
      await (stored ? updateReturn(id, draft, stored) : createReturn(id, draft));
      showSuccessAlert(
        stored ? 'Devolución actualizada correctamente' : 'Devolución registrada correctamente',
      );
      onDone();
    }, tellFailure);
  };

  return { draft, isSaving: saving.isBusy, change, lookupOrderForReturn, saveDevolucion };
}
