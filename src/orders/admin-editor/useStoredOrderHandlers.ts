import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import type { ShowSavedOrder } from '@/core/history/useOrdersStore';
import {
  confirmAction,
  showErrorAlert,
  showSuccessAlert,
  showWarningAlert,
} from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { resolveMessage } from '@/core/messages/messageCatalog';
import type { Pedido } from '@/core/records/orderRecord';
import {
  getInventoryTransition,
  type InventoryTransition,
  NON_STOCK_STATES,
  normalizeOrderState,
} from '@/core/records/orderStates';
import { withCreditNotes } from '@/core/rules/creditNotes';
import { eliminarPedido, readStoredVersion } from '@/core/services/orderServices';
import { readCollected } from '@/dispatch/manifests/manifestOutcome';
import {
  actualizarEstadoPedido,
  type OrderStateChangeOptions,
} from '@/dispatch/manifests/orderStateChange';

/** What is done to orders without opening them. Every handler tells the user about its own outcome. */
export interface StoredOrderHandlers {
  /** Asks for confirmation and returns at once. */
  onDeletePedido(orderId: string): void;
  /** Asks nothing; rejects with a summary text when some orders could not be deleted. */
  onDeletePedidos(orderIds: string[]): Promise<void>;
  /** False when the state was not changed; then the user knows why. */
  onUpdatePedidoStatus(orderId: string, newState: string, comment: string): Promise<boolean>;
}

const MAX_NAMED_FAILURES = 5;

/** For the audit log, and for the person who changed the state. */
const STOCK_EFFECTS: Record<InventoryTransition, { audit: string; notice: string }> = {
  ADD: { audit: 'reintegro', notice: ' Inventario reintegrado.' },
  SUBTRACT: { audit: 'descuento', notice: ' Inventario disminuido.' },
  NONE: { audit: 'sin ajuste', notice: '' },
};

const orderName = (order: Pedido | undefined, orderId: string) => order?.facturaNum || orderId;

/** Whoever invoices again what the client had paid for means a delivered order, not one that is to go out. */
const isPaidAndSetAside = ({ estado, registroEntrega }: Pedido) =>
  ['ENVIADO', ...NON_STOCK_STATES].includes(normalizeOrderState(estado)) &&
  readCollected(registroEntrega).all > 0;

function describeStateChange(
  state: string,
  comment: string,
  effect: InventoryTransition,
): OrderStateChangeOptions {
  const isAnnulled = state === 'ANULADO';
  const deed = isAnnulled ? 'Anulación manual' : 'Cambio manual de estado';
  return {
    motivo: comment,
    auditoria: {
      origen: 'CAMBIO_ESTADO_PEDIDO',
      accion: 'CAMBIO_ESTADO_MANUAL',
      detalleGestion: `${deed} con comentario: ${comment} | Inventario: ${STOCK_EFFECTS[effect].audit}`,
    },
    camposAdicionales: {
      comentarioCambioEstadoManual: comment,
      ...(isAnnulled && { novedadObservacion: comment }),
    },
  };
}

async function changeState(
  order: Pedido,
  newState: string,
  comment: string,
  showSaved: ShowSavedOrder,
): Promise<boolean> {
  const before = normalizeOrderState(order.estado);
  const wanted = normalizeOrderState(newState);
  const isDeliveredAgain = wanted === 'FACTURADO' && isPaidAndSetAside(order);
  const after = isDeliveredAgain ? 'ENTREGADO' : wanted;
  if (!after) {
    showErrorAlert('PEDIDO_CAMBIAR_ESTADO_ERROR_NO_ENCONTRADO', [newState]);
    return false;
  }
  if (before === after) {
    showWarningAlert(`El pedido ya está en estado "${after}".`);
    return false;
  }
  if (!comment) {
    showWarningAlert('El cambio de estado manual requiere comentario obligatorio.');
    return false;
  }
  // Whatever the order still holds comes back, also after a failed delivery.
  const isEmptied = NON_STOCK_STATES.has(after) && !NON_STOCK_STATES.has(before);
  const effect = isEmptied ? 'ADD' : getInventoryTransition(before, after);
  const change = describeStateChange(after, comment, effect);
  // What went wrong with its delivery is still to be settled.
  if (isDeliveredAgain) change.camposAdicionales = { comentarioCambioEstadoManual: '' };
  try {
    await actualizarEstadoPedido(order.id, after, change);
  } catch (error) {
    showErrorAlert('PEDIDO_CAMBIAR_ESTADO_ERROR_INVENTARIO', [after, getErrorText(error)]);
    return false;
  }
  showSaved({ ...order, estado: after }, await readStoredVersion(order.id).catch(() => 0));
  const { notice } = STOCK_EFFECTS[effect];
  const name = orderName(order, order.id);
  showSuccessAlert(`Estado del pedido ${name} cambiado de "${before}" a "${after}".${notice}`);
  return true;
}

export function useStoredOrderHandlers(app: AppHandlerContext): StoredOrderHandlers {
  // Calls no hook, so the compiler has to be told to keep the handlers' identity.
  'use memo';
  const { registrarCambioLocal } = app;
  const { obtenerPedidoPorIdLocal, mostrarPedidoGuardado, eliminarPedidosLocales } = app.pedidos;

  const takeFromList = (orderIds: string[]) =>
    registrarCambioLocal('pedidos', eliminarPedidosLocales(orderIds).length);
  const showSaved: ShowSavedOrder = (...saved) =>
    registrarCambioLocal('pedidos', mostrarPedidoGuardado(...saved).length);

  const deleteOne = async (orderId: string, name: string) => {
    try {
      await eliminarPedido(orderId);
    } catch (error) {
      showErrorAlert('PEDIDO_ELIMINAR_ERROR', [getErrorText(error)]);
      return;
    }
    takeFromList([orderId]);
    showSuccessAlert('PEDIDO_ELIMINADO_EXITO', [name]);
  };

  return {
    onDeletePedido(orderId) {
      const order = obtenerPedidoPorIdLocal(orderId);
      const name = orderName(order, orderId);
      const question = resolveMessage('PEDIDO_ELIMINAR_CONFIRMAR', [name]);
      confirmAction(withCreditNotes(question, order ? [order] : []), () =>
        deleteOne(orderId, name),
      );
    },

    async onDeletePedidos(orderIds) {
      const wanted = new Set(orderIds.map((id) => id.trim()).filter(Boolean));
      const deleted = new Set<string>();
      const failures: string[] = [];
      for (const orderId of wanted) {
        const name = orderName(obtenerPedidoPorIdLocal(orderId), orderId);
        await eliminarPedido(orderId).then(
          () => deleted.add(orderId),
          (error: unknown) => failures.push(`${name}: ${getErrorText(error)}`),
        );
      }
      if (deleted.size) takeFromList([...deleted]);
      if (!failures.length) return;
      const named = failures.slice(0, MAX_NAMED_FAILURES).join('; ');
      throw new Error(
        `Se eliminaron ${deleted.size} de ${wanted.size} pedidos. No eliminados: ${named}`,
      );
    },

    async onUpdatePedidoStatus(orderId, newState, comment) {
      const order = obtenerPedidoPorIdLocal(orderId);
      if (order) return changeState(order, newState, comment.trim(), showSaved);
      showErrorAlert('PEDIDO_NO_ENCONTRADO_GENERICO');
      return false;
    },
  };
}
