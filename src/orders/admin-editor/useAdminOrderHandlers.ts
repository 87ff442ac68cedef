/*
 * Keeps the order that is open in the administrative editor, with its lock and previewed invoice
 * number, and carries out its opening, saving and closing. Each opening puts a fresh object into
 * the `opening` ref, and a save remembers the one it began with. When the write ends, the user
 * hears of it in any case, but the editor is closed or unlocked only if that same opening is still
 * current. New orders go through an `OrderCreation` kept for the whole opening, stored ones
 * through a patch of what changed.
 */
import { doc, getDoc } from 'firebase/firestore';
import { type Dispatch, type SetStateAction, useRef, useState } from 'react';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { db } from '@/core/cloud/cloudClient';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Numeracion } from '@/core/records/numeracion';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { normalizeOrderState } from '@/core/records/orderStates';
import { readNumberingList } from '@/core/records/storedConfiguration';
import { editarPedido, type NewOrder } from '@/core/services/orderServices';
import { recomputeLineSubtotals, sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import { previewInvoiceNumber, toStoredLines } from '@/orders/admin-editor/adminOrderRecords';
import {
  NO_ORDER,
  type OpenedOrder,
  openNewOrder,
  openStoredOrder,
} from '@/orders/admin-editor/openedOrder';
import { OrderCreation } from '@/orders/admin-editor/orderCreation';
import { buildEditPatch } from '@/orders/admin-editor/orderEditPatch';
import {
  type StoredOrderHandlers,
  useStoredOrderHandlers,
} from '@/orders/admin-editor/useStoredOrderHandlers';
import { buildOrderClientIndex } from '@/orders/list/orderClientIndex';

/** The order that the administrative editor works on; it outlives the editor's screen. */
export interface AdminOrderState extends OpenedOrder {
  /**
   * Changes the code alone; the seller and the prices of the lines stay as they are.
   */
  setEditingPedidoClienteId(clientCode: string | null): void;
  setEditingPedidoCreadoPor(userId: string): void;
  /**
   * Recomputes the lines' subtotals at each call, so callers needn't do it. `changeOpenedOrder`
   * doesn't: lines passed to it must come with theirs.
   */
  setOrdenActual: Dispatch<SetStateAction<ItemPedido[]>>;
  setVisitaComentario(text: string): void;
  /** The order is only being viewed, or a save is running. */
  isAdminOrdenLocked: boolean;
  setIsAdminOrdenLocked(locked: boolean): void;
  /** Previewed invoice number of a new order. */
  nextFacturaNum: string | null;
  /** Several of the order's parts in one step. */
  changeOpenedOrder(parts: Partial<OpenedOrder>): void;
}

/**
 * What the screen adds at a save. For a new order, an empty note falls back to the editor's, an
 * empty number to the previewed one and an empty state to "FACTURADO"; date and time are taken as
 * they come.
 */
export interface AdminOrderValues {
  notas?: string;
  comentario?: string;
  /** YYYY-MM-DD. */
  fecha?: string;
  /** HH:MM. */
  hora?: string;
  estado?: string;
  facturaNum?: string;
}

/** Every handler tells the user about its own outcome. */
export interface AdminOrderHandlers extends StoredOrderHandlers {
  /**
   * May return before the order is open, because the numberings sometimes have to be read first.
   */
  handleAdminAddPedido(): void;
  /** To view an order without editing it, lock the editor first. */
  handleAdminEditPedido(orderId: string): void;
  /**
   * Resolves after a refused or failed save too, so a caller can't tell the outcome from the
   * promise.
   */
  handleAdminSaveNewPedido(values?: AdminOrderValues): Promise<void>;
  handleAdminSavePedido(values?: Pick<AdminOrderValues, 'fecha' | 'hora'>): Promise<void>;
  handleAdminCloseEditor(): void;
}

const APP_VERSION = '1.8.4 (Admin)';

/**
 * The screens that closing the editor leaves for the order list; on any other the user stays where
 * they are.
 */
const EDITOR_SCREENS: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'ADMIN_PEDIDO_CREATE',
  'ADMIN_PEDIDO_EDIT',
]);

/** From the opening of an order to its end; another opening makes it the past. */
interface Opening {
  /**
   * Made at the first try to save and kept for the next ones, so that all of them carry one
   * request id.
   */
  creation?: OrderCreation;
}

interface Editor extends OpenedOrder {
  isAdminOrdenLocked: boolean;
  nextFacturaNum: string | null;
}

const CLOSED: Editor = { ...NO_ORDER, isAdminOrdenLocked: false, nextFacturaNum: null };

/** For somebody who is quicker than the App's own reading of the numberings. */
async function readNumberings(): Promise<Numeracion[]> {
  // For a missing document `get` gives undefined rather than an error; only a failed read rejects.
  const stored = await getDoc(doc(db, 'configuracion', 'maestroNumeraciones'));
  return readNumberingList(stored.get('numeraciones'));
}

/** Called once, by the App, which hands the result to the administrative dashboard. */
export function useAdminOrderHandlers(
  app: AppHandlerContext,
): AdminOrderState & AdminOrderHandlers {
  const { adminUsers, clientes, numeraciones, establecerNumeraciones } = app;
  const { registrarCambioLocal, setAdminView, currentActor, resolveActorName } = app;
  const { obtenerPedidoPorIdLocal, mostrarPedidoGuardado, referenciaPedidos } = app.pedidos;
  const [editor, setEditor] = useState(CLOSED);
  // A ref and not state, because a save compares it after waiting, when the values of its own
  // render are out of date. The object's identity is what counts.
  const opening = useRef<Opening>({});

  // Merges into the newest state, so several changes in one event add up instead of replacing each
  // other.
  const change = (parts: Partial<Editor>) => setEditor((present) => ({ ...present, ...parts }));

  const chosenClient = () =>
    buildOrderClientIndex(clientes).find({ clienteId: editor.editingPedidoClienteId ?? '' })
      ?.client;

  const handleAdminCloseEditor = () => {
    // Makes a save that is still running a past one: it will still tell its outcome, but no longer
    // touch the editor.
    opening.current = {};
    // The seller and the note are left out of the reset and stay as they were; every opening sets
    // both anew.
    const { editingPedidoCreadoPor, visitaComentario, ...closed } = CLOSED;
    change(closed);
    // A save may end after its user has gone elsewhere.
    setAdminView((view) => (EDITOR_SCREENS.has(view) ? 'PEDIDOS_LIST' : view));
  };

  /** Locks the editor while `write` runs, and closes it when that went well. */
  const save = async (write: (current: Opening) => Promise<() => void>, failure: string) => {
    // Taken before the wait, to be compared afterwards.
    const current = opening.current;
    change({ isAdminOrdenLocked: true });
    // Success and failure both become a message to show, so a failed write doesn't reject the
    // handler's promise.
    const outcome = await write(current).then(
      (tellSuccess) => ({ isSaved: true, tell: tellSuccess }),
      (error: unknown) => ({
        isSaved: false,
        tell: () => showErrorAlert(failure, [getErrorText(error)]),
      }),
    );
    outcome.tell();
    // If the user began a new order while this one was being saved, the alert above still appears,
    // but the new order is neither closed nor has its lock changed.
    if (opening.current !== current) return;
    if (outcome.isSaved) handleAdminCloseEditor();
    else change({ isAdminOrdenLocked: false });
  };

  const createOrder = async (order: NewOrder, current: Opening) => {
    const vendedorId = editor.editingPedidoCreadoPor;
    const { actorId, actorName } = currentActor();
    const people = {
      vendedorId,
      vendedorNombre: resolveActorName(vendedorId, vendedorId),
      creadoPorId: actorId,
      creadoPorNombre: actorName,
    };
    // After a failed try the same object sends again. It knows what the earlier tries held and can
    // bring the order up to date if the server had already created it.
    current.creation ??= new OrderCreation();
    const { pedidoId, numeroFactura, updatedAtMs } = await current.creation.send(
      order,
      { ...people, appVersion: APP_VERSION },
      establecerNumeraciones,
    );
    // The order as the local list shows it. The later entries win over those in `order`: the
    // server's number replaces the previewed one, with the order's id where the server gave none,
    // and the state is normalized.
    const created = {
      ...order,
      id: pedidoId,
      facturaNum: numeroFactura ?? pedidoId,
      ...people,
      creadoPor: actorName,
      estado: normalizeOrderState(order.estado),
    } as Pedido;
    // The argument is worked out first, so the order is already in the local list when the change
    // is registered with that list's length.
    registrarCambioLocal('pedidos', mostrarPedidoGuardado(created, updatedAtMs).length);
    return () => showSuccessAlert('PEDIDO_NUEVO_EXITO', [created.facturaNum]);
  };

  const startOrder = (numberings: Numeracion[]) => {
    const nextFacturaNum = previewInvoiceNumber(numberings, referenciaPedidos.current);
    // Checked before anything is touched: without a number to preview, the order that was open
    // stays open.
    if (!nextFacturaNum) {
      showErrorAlert('PEDIDO_NUEVO_ERROR_NO_NUMERACION');
      return;
    }
    // A new object also drops the former `creation`, so this order gets a request id of its own.
    opening.current = {};
    change({
      ...openNewOrder(clientes, adminUsers, new Date()),
      isAdminOrdenLocked: false,
      nextFacturaNum,
    });
    setAdminView('ADMIN_PEDIDO_CREATE');
  };

  const handlers: Omit<AdminOrderHandlers, keyof StoredOrderHandlers> = {
    handleAdminAddPedido() {
      if (numeraciones.length) startOrder(numeraciones);
      else {
        // `startOrder` runs only if the read succeeds; a failed one is told and opens nothing.
        readNumberings().then(startOrder, (error: unknown) => showErrorAlert(getErrorText(error)));
      }
    },

    handleAdminEditPedido(orderId) {
      const order = obtenerPedidoPorIdLocal(orderId);
      if (!order) {
        showErrorAlert('PEDIDO_EDITAR_NO_ENCONTRADO');
        return;
      }
      opening.current = {};
      // Replaces each part of the order, so nothing of the former one remains. The lock is left
      // alone, which is why a caller who only wants to view can set it beforehand.
      change({ ...openStoredOrder(order, adminUsers), nextFacturaNum: null });
      setAdminView('ADMIN_PEDIDO_EDIT');
    },

    async handleAdminSaveNewPedido(values) {
      // Gives the first text that applies, or false when both are chosen. This and the checks
      // below come before `save`, so a refused order never locks the editor.
      const missing = !editor.editingPedidoClienteId
        ? 'Por favor seleccione un cliente'
        : !editor.editingPedidoCreadoPor && 'Por favor seleccione un vendedor (asignar a)';
      if (missing) {
        showErrorAlert('PEDIDO_NUEVO_ERROR_CLIENTE_VENDEDOR', [missing]);
        return;
      }
      const client = chosenClient();
      if (!client) {
        showErrorAlert('PEDIDO_NUEVO_ERROR_CLIENTE_NO_ENCONTRADO');
        return;
      }
      if (!editor.ordenActual.length) {
        showErrorAlert('PEDIDO_NUEVO_ERROR_VACIO');
        return;
      }
      const total = sumLineSubtotals(editor.ordenActual);
      // Only a warning; an order of zero is saved all the same.
      if (total === 0) showWarningAlert('PEDIDO_NUEVO_ADVERTENCIA_TOTAL_CERO');
      const note = values?.notas || values?.comentario || editor.visitaComentario;
      const order: NewOrder = {
        clienteId: client.codigo,
        clienteNombre: client.nombre_negocio || client.nombre,
        items: toStoredLines(editor.ordenActual),
        total,
        canal: client.canal,
        ciudad: client.ciudad,
        notas: note,
        // What the documents print and the deliverer reads.
        comentario: note,
        fecha: values?.fecha,
        hora: values?.hora,
        estado: values?.estado || 'FACTURADO',
        facturaNum: values?.facturaNum || editor.nextFacturaNum || undefined,
      };
      await save((current) => createOrder(order, current), 'PEDIDO_NUEVO_ERROR');
    },

    async handleAdminSavePedido(values) {
      const orderId = editor.editingPedidoId;
      if (!orderId) {
        showErrorAlert('PEDIDO_GUARDAR_SIN_ID');
        return;
      }
      const stored = obtenerPedidoPorIdLocal(orderId);
      if (!stored) {
        showErrorAlert('PEDIDO_GUARDAR_NO_ENCONTRADO_LOCAL');
        return;
      }
      // Worked out before the editor is locked, from the order as it stood at the press. `stored`
      // serves as the basis of comparison only where the sheet has no `asOpened`.
      const patch = buildEditPatch({
        edited: editor,
        stored,
        client: chosenClient(),
        users: adminUsers,
        schedule: { fecha: values?.fecha, hora: values?.hora },
      });
      await save(async () => {
        await editarPedido(orderId, patch);
        return () => showSuccessAlert('PEDIDO_ACTUALIZADO_EXITO', [stored.facturaNum || orderId]);
      }, 'PEDIDO_ACTUALIZADO_ERROR');
    },

    handleAdminCloseEditor,
  };

  // The last spread calls a hook, so no early return may be put anywhere above it.
  return {
    ...editor,
    setEditingPedidoClienteId: (editingPedidoClienteId) => change({ editingPedidoClienteId }),
    setEditingPedidoCreadoPor: (editingPedidoCreadoPor) => change({ editingPedidoCreadoPor }),
    setOrdenActual: (update) =>
      setEditor((present) => {
        // An updater gets the newest lines, including changes of the same event that haven't been
        // rendered yet.
        const lines = typeof update === 'function' ? update(present.ordenActual) : update;
        return { ...present, ordenActual: recomputeLineSubtotals(lines) };
      }),
    setVisitaComentario: (visitaComentario) => change({ visitaComentario }),
    setIsAdminOrdenLocked: (isAdminOrdenLocked) => change({ isAdminOrdenLocked }),
    changeOpenedOrder: change,
    ...handlers,
    ...useStoredOrderHandlers(app),
  };
}
