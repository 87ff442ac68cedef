/*
 * Decides which expensive data groups may load, from the user's role and the open screen. A table
 * gives each group its permissions and its screens per role category. On each render the hook
 * filters the groups by permission, adds those that the current screen needs to the ones requested
 * before, and turns the result into flags. The request list is tied to session and role, so it
 * starts over when either changes.
 */
import { useState } from 'react';
import type { KnownScreenId } from '@/controls/navigation/screenIds';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  KPI_DATA_PERMISSIONS,
  type RolePermissions,
  roleIdHasAnyPermission,
} from '@/core/permissions/permissionPolicy';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { MerchandiserScreenId } from '@/merchandiser/home/merchandiserScreens';
import type { SellerScreenId } from '@/seller/controller/sellerController';

/**
 * Of the three screen fields just the one matching `categoriaRol` is looked at. `habilitada` holds
 * back the "cargar…" flags alone: screens opened while it is false still add to the request list.
 */
export interface DeferredQueriesInput {
  habilitada: boolean;
  identidadSesion: string;
  categoriaRol: RoleCategory | null;
  vistaAdministrativa: string;
  pantallaVendedor: string;
  pantallaMercaderista: string;
  rolAsignado: RolePermissions | null;
}

/** "cargar…": load the data now; "permitir…": the role may see it at all. */
export interface DeferredQueries {
  cargarKpis: boolean;
  cargarOfertas: boolean;
  cargarComentarios: boolean;
  cargarRemuneracion: boolean;
  cargarIncentivos: boolean;
  permitirKpis: boolean;
  permitirOfertas: boolean;
  permitirComentarios: boolean;
  permitirRemuneracion: boolean;
  permitirIncentivos: boolean;
}

/** A group of data that is expensive to load. */
type DataFamily = 'kpis' | 'ofertas' | 'comentarios' | 'remuneracion' | 'incentivos';

interface FamilyRule {
  /** One of them is enough. */
  permissions: readonly PermissionId[];
  /** Screens that need the family. */
  admin: readonly KnownScreenId[];
  vendedor: readonly SellerScreenId[];
  mercaderista: readonly MerchandiserScreenId[];
}

/**
 * A screen missing from a list doesn't request that group, even for a role with the right:
 * 'ofertas:ver' requests no offers on the admin screen DASHBOARD but does on REPORTES. A new
 * screen that needs such data has to be added here.
 */
const FAMILIES: Readonly<Record<DataFamily, FamilyRule>> = {
  kpis: {
    permissions: KPI_DATA_PERMISSIONS,
    admin: [
      'DASHBOARD',
      'KPI_CONFIG',
      'KPI_VIEW',
      'KPI_CHARTS',
      'CLIENTE_KPI',
      'PROVEEDOR_KPI',
      'REPORTES',
      'INCENTIVOS',
      'VENTAS_LIST',
      'AJUSTES',
      'SALUD_INVENTARIO',
    ],
    vendedor: [
      'KPI',
      'RUTA_KPI',
      'CLIENTE_KPI_FACTURACION',
      'PARETO_VIEW',
      'COMISIONES_VIEW',
      'INCENTIVOS_VIEW',
    ],
    mercaderista: [
      'KPI',
      'AVANCE',
      'CLIENTE_KPI',
      'PARETO_VIEW',
      'COMISIONES_VIEW',
      'INCENTIVOS_VIEW',
    ],
  },
  ofertas: {
    permissions: [
      'ofertas:ver',
      'ofertas:crear',
      'ofertas:editar',
      'ofertas:eliminar',
      'ofertas:activar_desactivar',
      'incentivos:ver',
    ],
    admin: [
      'OFERTAS',
      'INCENTIVOS',
      'KPI_VIEW',
      'REPORTES',
      'SALUD_INVENTARIO',
      'ADMIN_PEDIDO_CREATE',
      'ADMIN_PEDIDO_EDIT',
    ],
    vendedor: ['OFERTAS', 'REGISTRAR_VENTA', 'CAMBIOS_DEVOLUCIONES', 'INCENTIVOS_VIEW'],
    mercaderista: [
      'OFERTAS',
      'FACTURAR',
      'SUGERIDO',
      'CAMBIOS_DEVOLUCIONES',
      'NO_VENTA',
      'INCENTIVOS_VIEW',
    ],
  },
  comentarios: {
    permissions: [
      'clientes:ver',
      'clientes:ver_detalle',
      'clientes:ver_kpi',
      'clientes:ver_seguimiento',
      'clientes:agregar_comentarios',
      'reportes:clientes',
    ],
    admin: [
      'CLIENTES_LIST',
      'CLIENTES_VIEW',
      'CLIENTES_VIEW_ONLY',
      'CLIENTE_COMENTARIOS',
      'CLIENTE_VISITAS_LIST',
      'CLIENTE_KPI',
      'PROVEEDOR_KPI',
      'KPI_CONFIG',
      'KPI_VIEW',
      'KPI_CHARTS',
      'REPORTES',
      'AJUSTES',
    ],
    vendedor: ['CLIENTE', 'VISITA', 'REGISTRAR_VENTA', 'CLIENTE_KPI_FACTURACION', 'KPI'],
    mercaderista: [
      'VISITA',
      'VISITA_HISTORIAL',
      'CLIENTE',
      'CREAR_CLIENTE',
      'CLIENTE_KPI',
      'KPI',
      'FACTURAR',
      'SUGERIDO',
      'HISTORIAL',
      'NO_VENTA',
    ],
  },
  remuneracion: {
    permissions: [
      'incentivos:ver',
      'incentivos:ver_progreso',
      'kpi:ver_cliente',
      'kpi:ver_global',
      'reportes:ver',
      'ventas:ver',
    ],
    admin: [
      'DASHBOARD',
      'INCENTIVOS',
      'KPI_CONFIG',
      'KPI_VIEW',
      'KPI_CHARTS',
      'CLIENTE_KPI',
      'PROVEEDOR_KPI',
      'REPORTES',
      'VENTAS_LIST',
      'AJUSTES',
      'SALUD_INVENTARIO',
    ],
    vendedor: ['KPI', 'RUTA_KPI', 'CLIENTE_KPI_FACTURACION', 'COMISIONES_VIEW', 'INCENTIVOS_VIEW'],
    mercaderista: ['KPI', 'AVANCE', 'CLIENTE_KPI', 'COMISIONES_VIEW', 'INCENTIVOS_VIEW'],
  },
  incentivos: {
    permissions: [
      'incentivos:ver',
      'incentivos:crear',
      'incentivos:editar',
      'incentivos:eliminar',
      'incentivos:ver_progreso',
    ],
    admin: ['INCENTIVOS', 'KPI_CHARTS', 'VENTAS_LIST', 'REPORTES', 'AJUSTES'],
    vendedor: ['COMISIONES_VIEW', 'INCENTIVOS_VIEW'],
    mercaderista: ['COMISIONES_VIEW', 'INCENTIVOS_VIEW'],
  },
};

const FAMILY_NAMES = Object.keys(FAMILIES) as DataFamily[];

/** What is open may be a text that names no screen. */
const isAmong = (screens: readonly string[], open: string) => screens.includes(open);

function isNeeded(family: DataFamily, input: DeferredQueriesInput): boolean {
  const { admin, vendedor, mercaderista } = FAMILIES[family];
  switch (input.categoriaRol) {
    case 'admin':
      return isAmong(admin, input.vistaAdministrativa);
    case 'vendedor':
      return isAmong(vendedor, input.pantallaVendedor);
    case 'mercaderista':
      return isAmong(mercaderista, input.pantallaMercaderista);
    // Supervisors have no screen list: offers are needed on whatever screen is open, the other
    // groups on none.
    case 'supervisor':
      return family === 'ofertas';
    // Covers 'entregador' and a null category, which request nothing even with full access.
    default:
      return false;
  }
}

/**
 * Without a role nothing is permitted, so no group loads before the role is there.
 */
function isPermitted(family: DataFamily, role: RolePermissions | null): boolean {
  return role !== null && roleIdHasAnyPermission(role.id, FAMILIES[family].permissions, [role]);
}

/** Which of five expensive groups of data the open screen needs; once needed, a group stays loaded. */
export function useDeferredQueries(input: DeferredQueriesInput): DeferredQueries {
  const { habilitada, identidadSesion, rolAsignado } = input;
  // User 'u-1' with role 'r-1' gives 'u-1|r-1'. A role that arrives later changes it from
  // 'u-1|sin-rol', which loses nothing, as no group can be requested without a role.
  const identity = `${identidadSesion}|${rolAsignado?.id ?? 'sin-rol'}`;
  const [requested, setRequested] = useState<{ identity: string; families: DataFamily[] }>({
    identity,
    families: [],
  });

  // A list kept for another identity is ignored in this same render, not just after the state
  // update.
  const earlier = requested.identity === identity ? requested.families : [];
  const permitted = FAMILY_NAMES.filter((family) => isPermitted(family, rolAsignado));
  // A group has to be permitted now to join, so a screen opened without the right leaves no
  // request behind for later.
  const joining = permitted.filter(
    (family) => !earlier.includes(family) && isNeeded(family, input),
  );
  const families = [...earlier, ...joining];
  // Setting state while rendering makes React render again at once. The condition ends this: on
  // the next pass the joined groups are in `earlier` and the identity matches, so nothing is set.
  // Without it React would stop with an error for too many renders.
  if (joining.length || requested.identity !== identity) setRequested({ identity, families });

  const mayLoad = (family: DataFamily) => permitted.includes(family);
  // The right is checked again because `families` keeps groups whose permission has gone since;
  // they load again if it returns under the same role. After a move from DASHBOARD to PEDIDOS_LIST
  // with 'dashboard:ver', `earlier` is ['kpis'] and `joining` is empty, so `cargarKpis` stays
  // true.
  const loads = (family: DataFamily) => habilitada && mayLoad(family) && families.includes(family);
  return {
    cargarKpis: loads('kpis'),
    cargarOfertas: loads('ofertas'),
    cargarComentarios: loads('comentarios'),
    cargarRemuneracion: loads('remuneracion'),
    cargarIncentivos: loads('incentivos'),
    permitirKpis: mayLoad('kpis'),
    permitirOfertas: mayLoad('ofertas'),
    permitirComentarios: mayLoad('comentarios'),
    permitirRemuneracion: mayLoad('remuneracion'),
    permitirIncentivos: mayLoad('incentivos'),
  };
}
