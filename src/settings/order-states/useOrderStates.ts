/*
 * Holds the state and the operations behind the order states screen. Creating, editing and
 * deleting share one path: check the name, build a complete new list from `states`, await
 * `saveStates`, then report and clear the working copy. A failed save skips those last steps, so
 * what was typed remains.
 */
import { useState } from 'react';
import type { SaveShared } from '@/controls/app/handlerTypes';
import { useAction } from '@/controls/useAction';
import { confirmAction, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { EstadoPedido } from '@/core/records/estadoPedido';
import { alertAfter } from '@/settings/alertAfter';

/**
 * Compared after `toStateName`, so these must be written in capitals.
 */
const PROTECTED_NAMES = ['FACTURADO', 'ANULADO'];
const BLANK: Omit<EstadoPedido, 'id'> = { nombre: '', action: 'NONE' };

/**
 * The form in which names are stored and compared: " entregado " becomes "ENTREGADO".
 */
const toStateName = (text: string) => text.trim().toUpperCase();
const newStateId = () => `status-${Date.now()}`;

export function useOrderStates(states: EstadoPedido[], saveStates: SaveShared<EstadoPedido[]>) {
  const [draft, setDraft] = useState(BLANK);
  const [edited, setEdited] = useState<EstadoPedido | null>(null);
  const { isBusy, run } = useAction();
  // `name` must already have gone through `toStateName`; the stored names go through it here.
  // `exceptId` lets a state keep its own name when only its action changes.
  const isTaken = (name: string, exceptId?: string) =>
    states.some(({ id, nombre }) => id !== exceptId && toStateName(nombre) === name);

  const create = () => {
    const nombre = toStateName(draft.nombre);
    if (!nombre) return showWarningAlert('El nombre del estado es obligatorio');
    if (isTaken(nombre)) return showWarningAlert('Ese estado ya existe en la lista');
    run(async () => {
      await saveStates([...states, { id: newStateId(), nombre, action: draft.action }]);
      showSuccessAlert('Estado creado correctamente');
      setDraft(BLANK);
    }, alertAfter('Error al guardar'));
  };

  const saveEdited = () => {
    if (!edited) return;
    const { id, action } = edited;
    const nombre = toStateName(edited.nombre);
    if (!nombre) return showWarningAlert('El nombre no puede estar vacío');
    if (isTaken(nombre, id)) return showWarningAlert('Ya existe otro estado con ese nombre');
    run(async () => {
      await saveStates(
        states.map((state) => (state.id === id ? { ...state, nombre, action } : state)),
      );
      showSuccessAlert('Estado actualizado');
      setEdited(null);
    }, alertAfter('Error al actualizar'));
  };

  const remove = ({ id, nombre }: EstadoPedido) => {
    if (PROTECTED_NAMES.includes(toStateName(nombre))) {
      return showWarningAlert('No se puede eliminar un estado crítico del sistema');
    }
    confirmAction(`¿Estás seguro de eliminar el estado "${nombre || id}"?`, async () => {
      await run(async () => {
        await saveStates(states.filter((state) => state.id !== id));
        showSuccessAlert('Estado eliminado correctamente');
        // Looks at the row open now, since another may have been opened meanwhile. Only the form
        // of the deleted state is closed.
        setEdited((last) => (last?.id === id ? null : last));
      }, alertAfter('Error al eliminar'));
    });
  };

  return { draft, setDraft, edited, setEdited, isBusy, create, saveEdited, remove };
}
