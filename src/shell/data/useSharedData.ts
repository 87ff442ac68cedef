/*
 * Gathers the lists, setters and savers that the app's screens share into one object. The session
 * and the role decide which requests run and which lists may be shown: a refused list comes out
 * empty, and refused pay rules as the built-in ones. Beside the data go flags telling whether a
 * list is still awaited, so that a screen can tell an empty answer from a missing one. Clients,
 * products and indicators also leave a copy in this browser. Pay rules are read before the users,
 * because each user is merged with them.
 */
import { type Dispatch, type SetStateAction, useEffect, useEffectEvent, useRef } from 'react';
import type { AwaitedLists } from '@/controls/app/awaitedLists';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { perfLog } from '@/core/functions/perfLog';
import type { CommentsStore } from '@/core/history/useCommentsStore';
import type { HistoricalSync } from '@/core/history/useHistoricalSync';
import type { OrdersStore, ShowSavedOrder } from '@/core/history/useOrdersStore';
import type { PurchaseInvoicesStore } from '@/core/history/usePurchaseInvoicesStore';
import type { VisitsStore } from '@/core/history/useVisitsStore';
import type { Cliente } from '@/core/records/cliente';
import type { Incentivo } from '@/core/records/incentivo';
import type { Numeracion } from '@/core/records/numeracion';
import type { Producto } from '@/core/records/producto';
import type { Rol } from '@/core/records/rol';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { readCachedList } from '@/core/storage/cachedList';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { Sesion } from '@/core/users/sessionRecord';
import { readStoredDefinition } from '@/kpi/dashboard/definitions/storedDefinition';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { PayListsRead } from '@/kpi/dashboard/payroll/IncentivesPayrollView';
import { type Oferta, readOffer } from '@/offers/record/oferta';
import { offersByName } from '@/offers/record/offersByName';
import { overwriteConfigField } from '@/shell/data/configSavers';
import {
  CLIENTS_CACHE,
  cacheKpis,
  createLongListSaves,
  KPIS_CACHE,
  PRODUCTS_CACHE,
} from '@/shell/data/listCache';
import { normalizeClientRecord, normalizeProductRecord } from '@/shell/data/recordNormalizers';
import type { SharedLists, SharedSavers, SharedStateSetters } from '@/shell/data/sharedData';
import { useCachedList } from '@/shell/data/useCachedList';
import { useCompanySettings } from '@/shell/data/useCompanySettings';
import { type SharedConfig, useConfigState } from '@/shell/data/useConfigState';
import { useDeferredQueries } from '@/shell/data/useDeferredQueries';
import { useHeavyData } from '@/shell/data/useHeavyData';
import { useHistoricalLists } from '@/shell/data/useHistoricalLists';
import { useRemunerationRules } from '@/shell/data/useRemunerationRules';
import { useSharedRoles } from '@/shell/data/useSharedRoles';
import { useSharedUsers } from '@/shell/data/useSharedUsers';
import type { MainViews } from '@/shell/navigation/useMainViews';

export interface SharedDataInput {
  sesion: Sesion | null;
  categoriaRol: RoleCategory | null;
  /** Role of the signed-in user's profile, else the session's. */
  idRolEfectivo: string;
  rolAsignado: Rol | null;
  /**
   * While this is false, a signed-in user is refused nothing, and the lists that depend on the
   * role count as awaited.
   */
  rolResuelto: boolean;
  vistas: MainViews;
}

export interface SharedData extends SharedLists, SharedSavers, SharedStateSetters {
  // In memory only.
  establecerCatalogo: Dispatch<SetStateAction<Producto[]>>;
  establecerNumeraciones: Dispatch<SetStateAction<Numeracion[]>>;

  // The four historical lists with their operations, and the sync that keeps them current.
  pedidos: OrdersStore;
  visitas: VisitsStore;
  facturasCompra: PurchaseInvoicesStore;
  comentarios: CommentsStore;
  sincronizacion: HistoricalSync;

  onPedidoGuardado: ShowSavedOrder;
  /** Puts a visit into the App's list; nothing is written. */
  onUpsertVisitaLocal(visit: VisitaCliente): void;
  /** Asks for the complete historical lists. */
  onEnsureFullData(): Promise<void>;

  awaitedLists: AwaitedLists;
  payListsRead: PayListsRead;
  /** The working day, YYYY-MM-DD: the local day on which the page was last looked at anew. */
  fechaSeleccionada: string;
}

const INCENTIVES: SharedConfig<Incentivo[]> = {
  documentId: 'incentivosLista',
  field: 'items',
  fallback: [],
};

/**
 * One shared array, so that a refused list keeps its identity between renders and does not set off
 * effects that depend on it.
 */
const NONE: never[] = [];

/** Keeps a copy of a long list in this browser for the next start. */
function useLongListCopy(key: string, list: readonly unknown[], user: string | null): void {
  // Reads the newest list at the moment of saving. The saver is therefore made once for each key
  // and user, not again for every change of the list.
  const latest = useEffectEvent(() => list);
  const saves = useRef<ReturnType<typeof createLongListSaves>>(null);
  useEffect(() => {
    if (!user) return;
    saves.current = createLongListSaves(key, () => latest());
    // React runs this before the effect starts for another key or user, so the former user's saver
    // has ended before a new one takes its place.
    return () => saves.current?.end();
  }, [key, user]);
  // Has to stand after the effect above: effects run in their order, and a list that is there at
  // once needs the saver to exist already.
  useEffect(() => {
    // An empty list asks for no save, so the copy from an earlier visit is not replaced while
    // nothing has arrived.
    if (user && list.length) saves.current?.request();
  }, [list, user]);
}

/** Tells the console how long the lists took that every first screen needs. */
function useFirstListsTiming(user: string | null, isReady: boolean, counts: object): void {
  // A ref, because a new start time needs no render.
  const startedAt = useRef(0);
  useEffect(() => {
    if (!user) return;
    startedAt.current = performance.now();
    perfLog('Boot autenticado iniciado');
  }, [user]);
  // `counts` is a new object at each render. As a dependency of the effect below it would log
  // every time; read here, it is simply the newest. A start at 1000 and an end at 1850.6 give
  // 851ms.
  const report = useEffectEvent(() => {
    const took = Math.round(performance.now() - startedAt.current);
    perfLog(`Primer bloque core listo en ${took}ms`, counts);
  });
  useEffect(() => {
    if (user && isReady) report();
  }, [user, isReady]);
}

/** Loads and holds everything that the homes and screens share. */
export function useSharedData(input: SharedDataInput): SharedData {
  const { sesion, categoriaRol, rolAsignado, rolResuelto, vistas } = input;
  const user = sesion?.user ?? null;
  const hasSession = user !== null;
  const heavyDataEnabled = useHeavyData(user);
  const fechaSeleccionada = useWorkingDate();

  // Two kinds of flags come back: the cargar ones switch requests on, the permitir ones decide
  // whether a list may be shown. Both are needed, since a permitted list may simply not have been
  // asked for yet.
  const families = useDeferredQueries({
    habilitada: hasSession && rolResuelto,
    identidadSesion: user ?? '',
    categoriaRol,
    vistaAdministrativa: vistas.vistaAdministrativa,
    pantallaVendedor: vistas.pantallaVendedor,
    pantallaMercaderista: vistas.pantallaMercaderista,
    rolAsignado,
  });
  const { cargarKpis, cargarOfertas, cargarComentarios, cargarRemuneracion, cargarIncentivos } =
    families;
  useEffect(() => {
    perfLog('Consultas diferidas activas', {
      cargarKpis,
      cargarOfertas,
      cargarComentarios,
      cargarRemuneracion,
      cargarIncentivos,
    });
  }, [cargarKpis, cargarOfertas, cargarComentarios, cargarRemuneracion, cargarIncentivos]);
  /** Until the role is known, what an earlier visit left stays on screen. */
  const isRefused = (isPermitted: boolean) => !hasSession || (rolResuelto && !isPermitted);

  // The database client answers in the order of asking: the short documents aren't to wait for thousands of clients.
  const company = useCompanySettings(user);
  // isRefused(false) is false for a signed-in user while the role is unknown, and turns true once
  // it is resolved. Without a session it is true whatever the permission.
  const remuneration = useRemunerationRules({
    user,
    isNeeded: cargarRemuneracion,
    isRefused: isRefused(families.permitirRemuneracion),
  });
  // Takes the rules after refusal has been applied, so a refused role sees users merged with the
  // built-in rules.
  const users = useSharedUsers(user, remuneration.rules);
  const roles = useSharedRoles(hasSession, rolAsignado);

  const clients = useCachedList<Cliente>({
    collectionName: 'clientes',
    orderByField: 'nombre',
    normalize: normalizeClientRecord,
    // Remembered records pass through the same normalizer as live ones, so screens meet one form
    // only.
    readCache: () => readCachedList<Cliente>(CLIENTS_CACHE).map(normalizeClientRecord),
    user,
    enabled: hasSession,
  });
  const products = useCachedList<Producto>({
    collectionName: 'productos',
    orderByField: 'nombre',
    normalize: normalizeProductRecord,
    readCache: () => readCachedList<Producto>(PRODUCTS_CACHE).map(normalizeProductRecord),
    user,
    enabled: hasSession,
  });
  // Copies `received`, not `list`: after an empty answer `list` can still hold remembered records,
  // which would only be written back.
  useLongListCopy(CLIENTS_CACHE, clients.received, user);
  useLongListCopy(PRODUCTS_CACHE, products.received, user);
  useFirstListsTiming(user, !clients.loading && !products.loading, {
    clientes: clients.list.length,
    catalogo: products.list.length,
  });

  // Waits for its own flag alone; offers, incentives and comments also wait for heavyDataEnabled.
  const kpis = useCachedList<SysKpiDefinition>({
    collectionName: 'sys_kpi_definitions',
    orderByField: 'order',
    normalize: readStoredDefinition,
    readCache: () => readCachedList(KPIS_CACHE).map(readStoredDefinition),
    user,
    enabled: cargarKpis,
  });
  useEffect(() => {
    // An empty answer leaves the earlier copy in place.
    if (kpis.received.length) cacheKpis(kpis.received);
  }, [kpis.received]);

  // Without readCache, an empty answer really empties the list. The order is made here by
  // offersByName, because a Firestore query ordered by a field leaves out documents that lack it.
  const offers = useCachedList<Oferta>({
    collectionName: 'ofertas',
    normalize: readOffer,
    arrange: offersByName,
    user,
    enabled: heavyDataEnabled && cargarOfertas,
  });
  const incentives = useConfigState(INCENTIVES, user, heavyDataEnabled && cargarIncentivos);
  // Looks at what was read, not at the values: both fall back to something usable, which would
  // hide a failed read.
  const hasPayLists = remuneration.wasRead && incentives.stored !== null;
  // A request that has not started yet counts as waiting, not as failed. If the incentives were
  // read but the pay rules ended with wasRead false, hasPayLists and awaitsPayLists are both
  // false, and hasFailed below becomes true.
  const awaitsPayLists =
    !heavyDataEnabled || !cargarIncentivos || incentives.loading || !remuneration.ready;

  const history = useHistoricalLists({
    user,
    categoriaRol,
    vistas,
    adminUsers: users.adminUsers,
    withComments: heavyDataEnabled && cargarComentarios,
  });
  const { pedidos, visitas, sincronizacion } = history;
  // Decides `source` below before anything else: during the restore it is 'device', even if
  // clients or products are cut off.
  const isRestoring = sincronizacion.estadoCache === 'idle';
  /** Also in the moment before the open screen has asked for the list. */
  const isOnItsWay = (isPermitted: boolean, isAskedFor: boolean, isAwaited: boolean) =>
    !rolResuelto || (isPermitted && (!isAskedFor || !heavyDataEnabled || isAwaited));

  // Keys written after the spreads win over equal ones in them. For the flags made by isOnItsWay,
  // a permitted list that is asked for but held back by heavyDataEnabled is awaited; a list that
  // is not permitted never is once the role is resolved, so no screen waits for something that
  // will not come.
  return {
    ...company.lists,
    ...company.savers,
    ...history,
    clientes: clients.list,
    setClientes: clients.set,
    catalogo: products.list,
    establecerCatalogo: products.set,
    establecerNumeraciones: company.establecerNumeraciones,

    adminUsers: users.adminUsers,
    setAdminUsers: users.set,
    roles: roles.roles,
    setRoles: roles.set,

    kpis: isRefused(families.permitirKpis) ? NONE : kpis.list,
    setKpis: kpis.set,
    ofertas: isRefused(families.permitirOfertas) ? NONE : offers.list,
    // `offers.list` is the list of the render that made this function. If the live list is still
    // that same array when the write ends, the saved offers take its place, sorted by name; if
    // another array has come meanwhile, it stays.
    setOfertas: (value) =>
      overwriteConfigField({
        documentId: 'ofertasLista',
        field: 'ofertas',
        value,
        // What the live list has brought while the copy was written is newer.
        setState: (saved) =>
          offers.set((listed) => (listed === offers.list ? offersByName(saved) : listed)),
      }),
    remuneracionRules: remuneration.rules,
    setRemuneracionRules: remuneration.save,
    achievements: isRefused(families.permitirIncentivos) ? NONE : incentives.value,
    setAchievements: incentives.save,
    awaitedLists: {
      clients: clients.isAwaited,
      products: products.isAwaited,
      offers: isOnItsWay(families.permitirOfertas, cargarOfertas, offers.isAwaited),
      orders: sincronizacion.awaited.includes('pedidos'),
      visits: sincronizacion.awaited.includes('visitas'),
      purchases: sincronizacion.awaited.includes('facturasCompra'),
      comments: isOnItsWay(
        families.permitirComentarios,
        cargarComentarios,
        sincronizacion.awaited.includes('comentarios'),
      ),
      users: users.loading,
      roles: !rolResuelto || roles.isAwaited,
      indicators: isOnItsWay(families.permitirKpis, cargarKpis, kpis.isAwaited),
      incentives: isOnItsWay(families.permitirIncentivos, cargarIncentivos, incentives.loading),
      settings: company.lists.loadedAppSettings === undefined,
      priceLists: company.awaitsPriceLists,
      quotas: !families.permitirRemuneracion || !remuneration.wasRead,
      payRules: !rolResuelto || !remuneration.ready,
      rememberedProducts: !products.isCurrent,
      source: isRestoring ? 'device' : clients.isCutOff || products.isCutOff ? 'nowhere' : 'server',
    },
    payListsRead: {
      isDone: hasPayLists,
      hasFailed: !hasPayLists && !awaitsPayLists,
      // Asks again only for the part that is missing, so a list that was read is not requested
      // twice.
      retry() {
        if (!remuneration.wasRead) remuneration.retry();
        // An empty array is truthy, so a list that was read as empty is not asked for again.
        if (!incentives.stored) incentives.retry();
      },
    },

    // The argument is evaluated first: the order goes into the store, and the length of the
    // resulting list is then reported to the sync. The visit below follows the same order.
    onPedidoGuardado: (...saved) =>
      sincronizacion.registrarCambioLocal(
        'pedidos',
        pedidos.mostrarPedidoGuardado(...saved).length,
      ),
    onUpsertVisitaLocal: (visit) =>
      sincronizacion.registrarCambioLocal('visitas', visitas.upsertVisitaLocal(visit).length),
    onEnsureFullData: sincronizacion.asegurarDatos,
    fechaSeleccionada,
  };
}
