// The services that write orders come with the first write: most people who start the application only read.

export async function startOrderCreation() {
  const { OrderCreation } = await import('@/orders/admin-editor/orderCreation');
  return new OrderCreation();
}

type Services = typeof import('@/orders/services/orderServices');
type StateChange = typeof import('@/orders/services/orderStateChange');

export const editarPedido: Services['editarPedido'] = async (...args) =>
  (await import('@/orders/services/orderServices')).editarPedido(...args);

export const eliminarPedido: Services['eliminarPedido'] = async (...args) =>
  (await import('@/orders/services/orderServices')).eliminarPedido(...args);

export const actualizarEstadoPedido: StateChange['actualizarEstadoPedido'] = async (...args) =>
  (await import('@/orders/services/orderStateChange')).actualizarEstadoPedido(...args);
