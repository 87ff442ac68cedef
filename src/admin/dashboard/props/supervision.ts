import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';

export const supervisionProps: ScreenPropsBuilders<'CRM'> = {
  CRM({ props }) {
    const { id, displayName, name, username, roleId } = props.currentUser;
    const names = [displayName, name, username, id].map((text) => (text ?? '').trim());
    return {
      clientes: props.clientes,
      pedidos: props.allPedidos,
      ofertas: props.ofertas,
      catalogo: props.catalogo,
      currentActorId: id.trim(),
      currentActorName: names.find(Boolean),
      currentActorRole: roleId.trim(),
      users: props.adminUsers,
    };
  },
};
