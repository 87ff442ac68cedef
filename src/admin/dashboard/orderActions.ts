import type { AdminDashboardProps } from '@/admin/dashboard/AdminDashboard';

/** Changes an order's state and, when that worked, shows it in the App's order list at once. False when it didn't. */
export type UpdateOrderStatus = AdminDashboardProps['onUpdatePedidoStatus'];

export function createOrderStatusUpdate({
  onUpdatePedidoStatus,
  setAllPedidos,
}: Pick<AdminDashboardProps, 'onUpdatePedidoStatus' | 'setAllPedidos'>): UpdateOrderStatus {
  return async (orderId, estado, comment) => {
    // The handler has told the user what went wrong.
    const isChanged = await onUpdatePedidoStatus(orderId, estado, comment).catch(() => false);
    if (isChanged === false) return false;
    setAllPedidos((orders) =>
      orders.map((order) => (order.id === orderId ? { ...order, estado } : order)),
    );
    return true;
  };
}

/** Opens orders in the editor, to be changed or only to be seen. */
export const orderOpener =
  (
    {
      setIsAdminOrdenLocked,
      handleAdminEditPedido,
    }: Pick<AdminDashboardProps, 'setIsAdminOrdenLocked' | 'handleAdminEditPedido'>,
    isLocked: boolean,
  ) =>
  (orderId: string): void => {
    setIsAdminOrdenLocked(isLocked);
    handleAdminEditPedido(orderId);
  };
