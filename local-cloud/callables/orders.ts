import type { Callables } from '../contract';
import { actualizarEstadoPedidoSeguro } from './orders/changeOrderState';
import { crearPedidoSeguro } from './orders/createOrder';
import { eliminarPedidoSeguro } from './orders/deleteOrder';
import { editarPedidoSeguro } from './orders/editOrder';
import { importarPedidosMasivosSeguro } from './orders/importOrders';

export const callables: Callables = {
  crearPedidoSeguro,
  editarPedidoSeguro,
  actualizarEstadoPedidoSeguro,
  eliminarPedidoSeguro,
  importarPedidosMasivosSeguro,
};
