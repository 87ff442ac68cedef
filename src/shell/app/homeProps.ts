/*
 * Turns the one application object into the props of each role's home, so that a home need not
 * know how the application groups its data and handlers. Four of the builders name their props one
 * by one; the admin's spreads whole groups after taking out what must not pass. RoleHomeScreen
 * calls the one that fits the category each time it draws, and no state is kept between calls.
 */
import type { AdminDashboardProps } from '@/admin/dashboard/AdminDashboard';
import type { HeaderIdentity } from '@/controls/app/dashboardIdentity';
import { roleIdHasAnyPermission } from '@/core/permissions/permissionPolicy';
import type { AdminUser } from '@/core/users/adminUsers';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { Sesion } from '@/core/users/sessionRecord';
import type { EntregadorProps } from '@/deliverer/Entregador';
import type { MerchandiserHomeProps } from '@/merchandiser/home/MerchandiserHome';
import type { VendedorHomeProps } from '@/seller/VendedorHome';
import type { Application } from '@/shell/app/useApplication';
import type { SupervisorHomeProps } from '@/supervision/supervisor/SupervisorHome';
import logoSrc from './appLogo.svg';

/** The application while somebody is signed in. */
export interface SignedInApplication extends Application {
  /**
   * Narrower than in Application: SignedInApp hands this over only after it has checked that all
   * three are present.
   */
  sesion: Sesion;
  categoria: RoleCategory;
  currentUser: AdminUser;
}

/**
 * Keeps the order, so records named Caja and Bolsa become the list "Caja", "Bolsa"; an empty list
 * stays empty.
 */
const names = (items: readonly { nombre: string }[]) => items.map(({ nombre }) => nombre);

/**
 * Adds logo and logout to the header identity, because isHeaderShown is false for a seller and the
 * App's own header doesn't stand above this home.
 */
export function sellerHomeProps(
  app: SignedInApplication,
  identity: HeaderIdentity,
): VendedorHomeProps {
  const { datos, vistas, subsistemas } = app;
  // The assigned role goes in as a list of one, or as an empty list while there is none. The
  // answer decides below whether the setter of the pay rules is passed at all.
  const mayEditPay = roleIdHasAnyPermission(
    app.idRol,
    ['liquidaciones:editar'],
    app.rol.rolAsignado ? [app.rol.rolAsignado] : [],
  );
  // Without the right to edit pay, the spread of false adds nothing and setRemuneracionRules is
  // absent from the props. The current screen and its setter both come from vistas, outside the
  // home, because SignedInApp reads the same value for its scroll handling.
  return {
    session: app.sesion,
    selectedDate: datos.fechaSeleccionada,
    adminUsers: datos.adminUsers,
    clientes: datos.clientes,
    setClientes: datos.setClientes,
    catalogo: datos.catalogo,
    ofertas: datos.ofertas,
    tiposOfertas: datos.tiposOfertas,
    allPedidos: datos.pedidos.pedidos,
    onPedidoGuardado: datos.onPedidoGuardado,
    allVisitas: datos.visitas.visitas,
    allComentarios: datos.comentarios.comentarios,
    onUpsertVisitaLocal: datos.onUpsertVisitaLocal,
    onEnsureFullData: datos.onEnsureFullData,
    segmentos: datos.segmentos,
    formasDePago: datos.formasDePago,
    canales: datos.canales,
    motivosVisita: datos.motivosVisita,
    motivosNoVenta: datos.motivosNoVenta,
    listasDePrecios: datos.listasDePrecios,
    empaques: names(datos.empaques),
    numeraciones: datos.numeraciones,
    setNumeraciones: datos.establecerNumeraciones,
    appSettings: datos.loadedAppSettings,
    kpis: datos.kpis,
    remuneracionRules: datos.remuneracionRules,
    ...(mayEditPay && { setRemuneracionRules: datos.setRemuneracionRules }),
    achievements: datos.achievements,
    onSaveCliente: app.clientes.onSaveCliente,
    onSaveVisit: subsistemas.onSaveVisit,
    handleOpenMapsRoute: subsistemas.handleOpenMapsRoute,
    handleOpenClientMap: app.mapa.handleOpenClientMap,
    setVendedorCurrentScreen: vistas.establecerPantallaVendedor,
    currentScreenExternal: vistas.pantallaVendedor,
    dashboardIdentity: { ...identity, logoSrc, onLogout: app.acceso.onLogout },
  };
}

/**
 * The screen is held in vistas and goes in with its setter. The frame reads the same value, so a
 * change from DASHBOARD to KPI also takes the App's header away.
 */
export function merchandiserHomeProps(app: SignedInApplication): MerchandiserHomeProps {
  const { datos, vistas } = app;
  return {
    session: app.sesion,
    adminUsers: datos.adminUsers,
    clientes: datos.clientes,
    catalogo: datos.catalogo,
    ofertas: datos.ofertas,
    allVisitas: datos.visitas.visitas,
    allPedidos: datos.pedidos.pedidos,
    onPedidoGuardado: datos.onPedidoGuardado,
    allComentarios: datos.comentarios.comentarios,
    formasDePago: datos.formasDePago,
    segmentos: datos.segmentos,
    canales: datos.canales,
    motivosVisita: datos.motivosVisita,
    listasDePrecios: datos.listasDePrecios,
    empaques: names(datos.empaques),
    numeraciones: datos.numeraciones,
    setNumeraciones: datos.establecerNumeraciones,
    kpis: datos.kpis,
    setKpis: datos.setKpis,
    remuneracionRules: datos.remuneracionRules,
    achievements: datos.achievements,
    onCompleteVisit: app.subsistemas.onCompleteVisit,
    onSaveCliente: app.clientes.onSaveCliente,
    onViewClientKpi: app.clientes.onViewClientKpi,
    setMercaderistaCurrentScreen: vistas.establecerPantallaMercaderista,
    currentScreenExternal: vistas.pantallaMercaderista,
  };
}

/**
 * Orders go in twice from the same source: as the whole list and as the lookup by local id.
 */
export function delivererHomeProps({ sesion, datos }: SignedInApplication): EntregadorProps {
  return {
    session: sesion,
    allPedidos: datos.pedidos.pedidos,
    obtenerPedidoPorIdLocal: datos.pedidos.obtenerPedidoPorIdLocal,
    clientes: datos.clientes,
    formasDePago: datos.formasDePago,
    segmentos: datos.segmentos,
    listasDePrecios: datos.listasDePrecios,
    canales: datos.canales,
    adminUsers: datos.adminUsers,
  };
}

/**
 * The prop vendedores gets the whole user list, the one that other homes receive as adminUsers;
 * nothing is filtered here.
 */
export function supervisorHomeProps({ sesion, datos }: SignedInApplication): SupervisorHomeProps {
  return {
    session: sesion,
    clientes: datos.clientes,
    catalogo: datos.catalogo,
    ofertas: datos.ofertas,
    allPedidos: datos.pedidos.pedidos,
    vendedores: datos.adminUsers,
  };
}

/**
 * What SignedInApp adds for the admin's home alone: the way back and the state of the phone
 * header's menu. RoleHomeScreen passes it through unchanged.
 */
export interface DashboardFrame {
  goBackAdmin(): void;
  mobileHeaderMenuOpen: boolean;
  onCloseMobileHeaderMenu(): void;
}

export function adminDashboardProps(
  app: SignedInApplication,
  frame: DashboardFrame,
): AdminDashboardProps {
  // Orders, visits and comments are taken out as groups and come back below as bare lists, such as
  // allPedidos from pedidos.pedidos. A new field of datos reaches the dashboard by itself through
  // shared unless it is named here.
  const { datos, vistas, mapa } = app;
  // What the dashboard doesn't take stays behind.
  const {
    pedidos,
    visitas,
    facturasCompra,
    comentarios,
    sincronizacion,
    establecerCatalogo,
    establecerNumeraciones,
    onUpsertVisitaLocal,
    fechaSeleccionada,
    ...shared
  } = datos;
  // Saving a client is taken out because the dashboard gets it under another name,
  // handleSaveCliente; the other client handlers keep theirs.
  const { onSaveCliente, ...clientHandlers } = app.clientes;
  const { establecerFacturaSeleccionada, ...invoiceHandlers } = app.facturasCompra;
  // These two are used by other homes: the merchandiser's completes visits, the seller's opens the
  // route.
  const { onCompleteVisit, handleOpenMapsRoute, ...subsystemHandlers } = app.subsistemas;
  const selectedClientId = vistas.clienteSeleccionadoId;
  // A later entry wins over an earlier one of the same name, so the single props stand after the
  // spreads. The selected client is looked up by codigo at each call: with id "C-7" it is the
  // current record of that code, and undefined when no record matches.
  return {
    ...shared,
    ...clientHandlers,
    ...app.visitas,
    ...invoiceHandlers,
    ...subsystemHandlers,
    ...frame,
    adminView: vistas.vistaAdministrativa,
    setAdminView: vistas.establecerVistaAdministrativa,
    selectedClientId,
    setSelectedClientId: vistas.establecerClienteSeleccionadoId,
    selected: datos.clientes.find(({ codigo }) => codigo === selectedClientId),
    isRoleDeleted: app.rol.eliminado,
    currentUser: app.currentUser,
    onLogout: app.acceso.onLogout,
    allPedidos: pedidos.pedidos,
    allVisitas: visitas.visitas,
    allComentarios: comentarios.comentarios,
    displayedRoute: app.visitasSugeridas,
    logInventoryChange: app.logInventoryChange,
    handleSaveCliente: onSaveCliente,
    onOpenMap: mapa.onOpenMap,
    onViewLocation: mapa.onViewLocation,
  };
}
