import { doc, getDocFromServer } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { callFunction } from '@/core/documents/callables';
import { newRequestId } from '@/core/documents/requestIds';
import { getErrorText } from '@/core/messages/errorText';
import type { Numeracion } from '@/core/records/numeracion';
import { getOrderVersion, type Pedido } from '@/core/records/orderRecord';

/** An order to be created: the server gives the id and, where none is sent, the invoice number and the state. */
export type NewOrder = Partial<Omit<Pedido, 'id'>>;

/** The fields of an order that an edit changes. */
export type OrderPatch = Partial<Omit<Pedido, 'id'>>;

export interface OrderCreationOptions {
  vendedorId?: string;
  vendedorNombre?: string;
  creadoPorId?: string;
  creadoPorNombre?: string;
  appVersion?: string;
  /** Repeating a creation with the same id gives the first order again; made by the service when absent. */
  requestId?: string;
}

export interface CreatedOrder {
  pedidoId: string;
  /** Null when the server gave no number. */
  numeroFactura: string | null;
  updatedAtMs: number;
}

export interface OrderEditResult {
  /** Version of the order after the edit. */
  updatedAtMs: number;
  /** Further answers of the server. */
  [key: string]: unknown;
}

export interface OrderEditOptions {
  /** Version the editor started from; without it the service takes the stored one just before sending. */
  expectedUpdatedAtMs?: number;
  /** "APROBACION_PARCIAL" approves a partial delivery, together with `reintegroKey`. */
  modo?: string;
  /** "registro_entrega:" and the id of the delivery record. */
  reintegroKey?: string;
  /** Receives the result as soon as the edit stands with its version, before the caller gets it. */
  onPrimaryWriteCommitted?(result: OrderEditResult): void;
}

/** Orders that one call of the import takes. */
const IMPORT_BATCH = 50;

/** Orders whose edit is under way on this device. */
const orderSavesInFlight = new Set<string>();

/** Milliseconds of the stored order's last change; 0 for one without any time. Rejects when it isn't there. */
export async function readStoredVersion(orderId: string): Promise<number> {
  const order = (await getDocFromServer(doc(db, 'pedidos', orderId))).data();
  if (!order) throw new Error(`Pedido ${orderId} no encontrado.`);
  return getOrderVersion(order);
}

/** The version that the stored order really has after a write, in milliseconds. */
async function confirmPedidoVersion(
  orderId: string,
  reportedMs: number | undefined,
): Promise<number> {
  if (Number.isFinite(reportedMs) && Number(reportedMs) > 0) return Number(reportedMs);
  const version = await readStoredVersion(orderId);
  if (version > 0) return version;
  throw new Error(`No fue posible confirmar la versión del pedido ${orderId}.`);
}

/** Creates an order; `onNumeraciones` receives the numberings after the server took the number. */
export async function enviarPedido(
  order: NewOrder,
  options: OrderCreationOptions,
  onNumeraciones?: (numeraciones: Numeracion[]) => void | Promise<void>,
): Promise<CreatedOrder> {
  const requestId = String(options.requestId || newRequestId());
  const { pedidoId, numeroFactura, updatedAtMs, numeraciones } = await callFunction<
    Partial<CreatedOrder> & { pedidoId: string; numeraciones?: Numeracion[] }
  >('crearPedidoSeguro', { pedido: order, opciones: { ...options, requestId } });
  const version = await confirmPedidoVersion(pedidoId, updatedAtMs);
  if (onNumeraciones && Array.isArray(numeraciones)) {
    try {
      await onNumeraciones(numeraciones);
    } catch (error) {
      console.warn(
        '[enviarPedido] El pedido se creó, pero no se actualizó el estado local de numeraciones.',
        error,
      );
    }
  }
  return { pedidoId, numeroFactura: numeroFactura || null, updatedAtMs: version };
}

/** Rejects when the stored version moved, and when an edit of the same order is still running. */
export async function editarPedido(
  orderId: string,
  patch: OrderPatch,
  { expectedUpdatedAtMs, modo, reintegroKey, onPrimaryWriteCommitted }: OrderEditOptions = {},
): Promise<OrderEditResult> {
  if (!orderId) throw new Error('pedidoId es requerido');
  if (orderSavesInFlight.has(orderId)) {
    throw new Error(
      'Ya hay un guardado en curso para esta factura. Espera su confirmación antes de volver a guardar.',
    );
  }
  orderSavesInFlight.add(orderId);
  try {
    const given = Number(expectedUpdatedAtMs ?? Number.NaN);
    const expected =
      Number.isFinite(given) && given >= 0 ? given : await readStoredVersion(orderId);
    const answer = await callFunction<Partial<OrderEditResult> | null>('editarPedidoSeguro', {
      pedidoId: orderId,
      patch,
      opciones: { expectedUpdatedAtMs: expected, modo, reintegroKey },
    });
    const updatedAtMs = await confirmPedidoVersion(orderId, answer?.updatedAtMs);
    const result = { ...answer, updatedAtMs };
    onPrimaryWriteCommitted?.(result);
    return result;
  } finally {
    orderSavesInFlight.delete(orderId);
  }
}

export async function eliminarPedido(orderId: string): Promise<void> {
  const pedidoId = orderId.trim();
  if (!pedidoId) throw new Error('pedidoId es requerido');
  await callFunction('eliminarPedidoSeguro', { pedidoId });
}

/** An import that ended before its last order. */
export class OrderImportError extends Error {
  constructor(
    message: string,
    /** Orders, from the front of the list, that the server has taken: they must not be sent again. */
    readonly sentCount: number,
    options?: ErrorOptions,
  ) {
    super(message, options);
    this.name = 'OrderImportError';
  }
}

/** Sends any number of orders in batches, one after another; rejects with an `OrderImportError`. */
export async function importarPedidosMasivos(orders: NewOrder[]): Promise<void> {
  for (let start = 0; start < orders.length; start += IMPORT_BATCH) {
    const pedidos = orders.slice(start, start + IMPORT_BATCH);
    try {
      await callFunction('importarPedidosMasivosSeguro', { pedidos });
    } catch (cause) {
      throw new OrderImportError(getErrorText(cause), start, { cause });
    }
  }
}
