/*
 * Assembles in one hook what the home screens work with: the session, its role, the views, the
 * shared lists and the handlers that change them. The order of the calls follows the data: the
 * session gives the role, role and views go into the shared data, and the lists from there feed
 * the current user, the suggested visits and the seller's route. These are then gathered into one
 * context object, so that the handler hooks work on the same lists and setters as the screens. No
 * hook call is conditional; what doesn't apply to a role is switched off by an argument.
 */
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import type { Cliente } from '@/core/records/cliente';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { currentActor, resolveActorName } from '@/core/users/actors';
import type { AdminUser } from '@/core/users/adminUsers';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { Sesion } from '@/core/users/sessionRecord';
import { createInventoryLogger, type LogInventoryChange } from '@/products/costing/inventoryLog';
import type { DatosRutaVendedor } from '@/seller/day-route/sellerRouteData';
import { useSellerDayRoute } from '@/seller/day-route/useSellerDayRoute';
import { effectiveRole } from '@/shell/app/effectiveRole';
import { sessionUser } from '@/shell/app/sessionUser';
import { useSesionAplicacion } from '@/shell/app/useSesionAplicacion';
import { type SharedData, useSharedData } from '@/shell/data/useSharedData';
import { type SubsystemHandlers, useSubsystemHandlers } from '@/shell/handlers/subsystemHandlers';
import { buildSuggestedVisits, type VisitaSugerida } from '@/shell/handlers/suggestedVisits';
import { type ClientHandlers, useClientHandlers } from '@/shell/handlers/useClientHandlers';
import { type MapModalState, useMapModal } from '@/shell/handlers/useMapModal';
import {
  type PurchaseInvoiceHandlers,
  usePurchaseInvoiceHandlers,
} from '@/shell/handlers/usePurchaseInvoiceHandlers';
import { useVisitHandlers, type VisitHandlers } from '@/shell/handlers/useVisitHandlers';
import { type MainViews, useMainViews } from '@/shell/navigation/useMainViews';
import { verifySessionIdentity } from '@/shell/session/sessionIdentity';
import { type AssignedRole, useAssignedRole } from '@/shell/session/useAssignedRole';
import { type SessionLifecycle, useSessionLifecycle } from '@/shell/session/useSessionLifecycle';
import { useUnsentWrites } from '@/shell/session/useUnsentWrites';

/** What the App holds for the homes, for as long as the session lasts. */
export interface Application {
  sesion: Sesion | null;
  /** "" without a session. */
  idRol: string;
  categoria: RoleCategory | null;
  /**
   * Null without a session.
   */
  currentUser: AdminUser | null;
  rol: AssignedRole;
  vistas: MainViews;
  datos: SharedData;
  acceso: SessionLifecycle;
  mapa: MapModalState;
  clientes: ClientHandlers;
  visitas: VisitHandlers;
  facturasCompra: PurchaseInvoiceHandlers;
  subsistemas: SubsystemHandlers;
  logInventoryChange: LogInventoryChange;
  visitasSugeridas: VisitaSugerida[];
  /** Empty for everybody but a seller. */
  rutaVendedor: DatosRutaVendedor;
}

// Hooks of their own, because the compiler remembers what stands between other hooks only in part.

function useSessionUser(
  session: Sesion | null,
  idRol: string,
  users: readonly AdminUser[],
  rules: readonly RemuneracionRule[],
): AdminUser | null {
  'use memo';
  // Without a session the lookup is skipped and the null itself is handed on.
  return session && sessionUser(session, idRol, users, rules);
}

function useSuggestedVisits(
  clients: readonly Cliente[],
  date: string,
  category: RoleCategory | null,
): VisitaSugerida[] {
  'use memo';
  return buildSuggestedVisits(clients, date, category);
}

export function useApplication(): Application {
  // Throws outside `ProveedorSesion`, so this hook can only run below that provider.
  const { sesion } = useSesionAplicacion();
  const { idRol, categoria } = effectiveRole(sesion);
  // Runs without a session too, since hooks can't be skipped between renders; `habilitado` keeps
  // it idle until somebody is signed in.
  const rol = useAssignedRole({ idRol, habilitado: sesion !== null });
  const vistas = useMainViews({ usuarioSesion: sesion?.user ?? null, categoriaRol: categoria });
  // Needs the role and the views, so both must be worked out before it; nearly everything below
  // reads its lists.
  const datos = useSharedData({
    sesion,
    categoriaRol: categoria,
    idRolEfectivo: idRol,
    rolAsignado: rol.rolAsignado,
    rolResuelto: rol.resuelto,
    vistas,
  });
  const { adminUsers, clientes, remuneracionRules, fechaSeleccionada } = datos;
  // Stands after the shared data because it takes the users from there, and before the context,
  // which hands its `endMismatchedSession` to the handlers.
  const acceso = useSessionLifecycle({
    users: adminUsers,
    setAdminView: vistas.establecerVistaAdministrativa,
    setSelectedClientId: vistas.establecerClienteSeleccionadoId,
  });
  useUnsentWrites(sesion?.user);

  const currentUser = useSessionUser(sesion, idRol, adminUsers, remuneracionRules);
  const visitasSugeridas = useSuggestedVisits(clientes, fechaSeleccionada, categoria);
  const isSeller = categoria === 'vendedor';
  // Called for everybody, with `habilitado` false for all but sellers. The empty strings stand in
  // when there is no session, as the hook wants text and not null.
  const rutaVendedor = useSellerDayRoute({
    habilitado: isSeller,
    usuarioId: sesion?.user ?? '',
    nombreSesion: sesion?.displayName ?? '',
    fecha: fechaSeleccionada,
    usuarios: adminUsers,
    cargandoUsuarios: datos.awaitedLists.users,
    clientes,
  });
  // A function rather than a value: the actor is looked up when a handler or the inventory logger
  // asks, from the users and session of the render that made it.
  const actor = () => currentActor(adminUsers, sesion);
  // Everything the handler hooks may read or change. Its `rutaMostrada` depends on the role: a
  // seller's handlers get the day route on screen, everybody else's get the suggested visits.
  const context: AppHandlerContext = {
    sesion,
    categoriaRol: categoria,
    currentUser,
    adminUsers,
    awaitedLists: datos.awaitedLists,
    clientes,
    establecerClientes: datos.setClientes,
    catalogo: datos.catalogo,
    establecerCatalogo: datos.establecerCatalogo,
    numeraciones: datos.numeraciones,
    establecerNumeraciones: datos.establecerNumeraciones,
    formasDePago: datos.formasDePago,
    fechaSeleccionada,
    rutaMostrada: isSeller ? rutaVendedor.rutaMostrada : visitasSugeridas,
    pedidos: datos.pedidos,
    visitas: datos.visitas,
    facturasCompra: datos.facturasCompra,
    comentarios: datos.comentarios,
    registrarCambioLocal: datos.sincronizacion.registrarCambioLocal,
    setAdminView: vistas.establecerVistaAdministrativa,
    setSelectedClientId: vistas.establecerClienteSeleccionadoId,
    currentActor: actor,
    // Binds the users and the session, so that handlers pass only the id and a fallback name.
    resolveActorName: (userId, fallback) => resolveActorName(adminUsers, sesion, userId, fallback),
    verifySessionIdentity,
    endMismatchedSession: acceso.endMismatchedSession,
  };

  // Some hooks are called inside this literal, so the order of those properties is also the order
  // of the hooks. An early return above it would change the number of hooks between renders.
  return {
    sesion,
    idRol,
    categoria,
    currentUser,
    rol,
    vistas,
    datos,
    acceso,
    mapa: useMapModal(clientes),
    clientes: useClientHandlers(context),
    visitas: useVisitHandlers(context),
    facturasCompra: usePurchaseInvoiceHandlers(context, vistas.vistaAdministrativa),
    subsistemas: useSubsystemHandlers(context),
    logInventoryChange: createInventoryLogger(actor),
    visitasSugeridas,
    rutaVendedor,
  };
}
