/*
 * Builds the props of two accounting screens from the dashboard's context, without state of its
 * own.
 */
import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import {
  EXPENSE_VIEW_PERMISSIONS,
  getAllowedExpenseAccounts,
  isExpenseAccountRestricted,
} from '@/core/permissions/permissionPolicy';

export const accountingProps: ScreenPropsBuilders<'CONTABILIDAD' | 'BUZON_ERP'> = {
  // Missing company data become empty strings. Either of two permissions opens the purchases. For
  // the expense accounts, null means that the role isn't restricted by account; a restricted role
  // gets the list of those it may see.
  CONTABILIDAD: ({ props, permissions, allFacturasCompra }) => ({
    nombreEmpresa: props.appSettings.companyName ?? '',
    nit: props.appSettings.companyNit ?? '',
    usuarioId: props.currentUser.id,
    pedidos: props.allPedidos,
    facturasCompra: allFacturasCompra,
    contactsSource: props.clientes,
    puedeVerCompras: permissions.roleAllowsAny(['compras:ver', 'reportes:compras']),
    puedeVerGastos: permissions.roleAllowsAny(EXPENSE_VIEW_PERMISSIONS),
    cuentasGastoPermitidas: isExpenseAccountRestricted(permissions.rolePermissions)
      ? getAllowedExpenseAccounts(permissions.role)
      : null,
  }),

  BUZON_ERP: ({ props }) => ({ currentUser: props.currentUser, roles: props.roles }),
};
