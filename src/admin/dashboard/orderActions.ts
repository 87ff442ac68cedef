import type { AdminDashboardProps } from '@/admin/dashboard/AdminDashboard';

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
