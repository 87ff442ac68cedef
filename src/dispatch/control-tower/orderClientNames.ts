import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';

/** Whom an order goes to; `client` is undefined when it isn't loaded. */
export function nameOrderClient({ clienteNombre }: Pedido, client: Cliente | undefined) {
  return {
    business: client?.nombre_negocio || clienteNombre || client?.nombre || 'Sin negocio',
    contact: client?.nombre || clienteNombre,
  };
}
