import { newRequestId } from '@/core/documents/requestIds';
import type { Numeracion } from '@/core/records/numeracion';
import {
  type CreatedOrder,
  editarPedido,
  enviarPedido,
  type NewOrder,
  type OrderCreationOptions,
} from '@/core/services/orderServices';

/**
 * Sends one order until the server has it: every try carries the same request id, so there is one invoice. Never fetch
 * this file at the first save: a browser that once failed to get it, without a connection, doesn't ask again.
 */
export class OrderCreation {
  readonly #requestId = newRequestId();
  /** What the tries so far held. */
  readonly #sent = new Set<string>();

  async send(
    order: NewOrder,
    options: OrderCreationOptions,
    onNumeraciones: (numeraciones: Numeracion[]) => void,
  ): Promise<CreatedOrder> {
    const { vendedorId, vendedorNombre } = options;
    this.#sent.add(JSON.stringify([order, vendedorId]));
    const created = await enviarPedido(
      order,
      { ...options, requestId: this.#requestId },
      onNumeraciones,
    );
    if (this.#sent.size === 1) return created;

    // The server may have answered with the order of an earlier try.
    const { facturaNum, estado, ...content } = order;
    const { updatedAtMs } = await editarPedido(
      created.pedidoId,
      { ...content, vendedorId, vendedorNombre },
      { expectedUpdatedAtMs: created.updatedAtMs },
    );
    return { ...created, updatedAtMs };
  }
}
