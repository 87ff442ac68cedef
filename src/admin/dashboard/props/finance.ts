import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import { tellUnreadExpenses } from '@/admin/dashboard/useProviderContext';

export const financeProps: ScreenPropsBuilders<
  'UTILIDAD' | 'FLUJO_DE_CAJA' | 'GASTOS_REGISTRO' | 'GASTOS_GENERALES'
> = {
  UTILIDAD: ({ props }) => ({
    catalogo: props.catalogo,
    allPedidos: props.allPedidos,
    currentUser: props.currentUser,
    nit: props.appSettings.companyNit,
    contactsSource: props.clientes,
  }),

  FLUJO_DE_CAJA: ({ props }) => ({
    allPedidos: props.allPedidos,
    catalogo: props.catalogo,
  }),

  GASTOS_REGISTRO: ({ props }) => ({
    currentUser: props.currentUser,
    roles: props.roles,
    nit: props.appSettings.companyNit,
    contactsSource: props.clientes,
  }),

  GASTOS_GENERALES: ({ props, provider }) => ({
    currentUser: props.currentUser,
    roles: props.roles,
    nit: props.appSettings.companyNit,
    contactsSource: props.clientes,
    onViewProvider: (name) => void provider.onViewProvider(name).catch(tellUnreadExpenses),
  }),
};
