/*
 * Connects the stores of orders, visits, purchase invoices and client comments to one
 * synchronizer. It is given the collections for the role category and calls back with documents,
 * changes or a saved snapshot, which are passed to the stores. Orders and visits get readable
 * names on the way, from the user list held in a ref. Since records can arrive before the users,
 * those already held are named again once users exist.
 */
import { startTransition, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { isAndroidDevice } from '@/core/cloud/nativeShell';
import { perfLog } from '@/core/functions/perfLog';
import type { HistoricalCollectionKey } from '@/core/history/historicalRecords';
import { type CommentsStore, useCommentsStore } from '@/core/history/useCommentsStore';
import { type HistoricalSync, useHistoricalSync } from '@/core/history/useHistoricalSync';
import { type OrdersStore, useOrdersStore } from '@/core/history/useOrdersStore';
import {
  type PurchaseInvoicesStore,
  usePurchaseInvoicesStore,
} from '@/core/history/usePurchaseInvoicesStore';
import { useVisitsStore, type VisitsStore } from '@/core/history/useVisitsStore';
import { mapChunksWithYields, yieldToUi } from '@/core/lists/slicedWork';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import type { RoleCategory } from '@/core/users/roleCategories';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { enrichOrderNames, enrichVisitNames } from '@/shell/data/readableNames';
import type { MainViews } from '@/shell/navigation/useMainViews';

/**
 * The collections to synchronize for each role category; purchase invoices are for 'admin' alone.
 */
const LISTS: Readonly<Record<RoleCategory, readonly HistoricalCollectionKey[]>> = {
  admin: ['pedidos', 'visitas', 'facturasCompra'],
  entregador: ['pedidos'],
  vendedor: ['pedidos', 'visitas'],
  mercaderista: ['pedidos', 'visitas'],
  supervisor: ['pedidos', 'visitas'],
};

const COMMENTS = ['comentarios'] as const;

/** Screens with figures over the whole lists. */
const ANALYTIC_VIEWS = [
  'DASHBOARD',
  'KPI_VIEW',
  'KPI_CHARTS',
  'CLIENTE_KPI',
  'REPORTES',
  'SALUD_INVENTARIO',
  'HISTORIAL_PRODUCTOS',
];
const ANALYTIC_SELLER_SCREENS = [
  'KPI',
  'RUTA_KPI',
  'CLIENTE_KPI_FACTURACION',
  'PARETO_VIEW',
  'FACTURAS_ANTERIORES',
  'PEDIDOS_CLIENTE',
];
const ANALYTIC_MERCHANDISER_SCREENS = ['KPI', 'CLIENTE_KPI', 'PARETO_VIEW'];

function showsAnalytics(category: RoleCategory | null, views: MainViews): boolean {
  switch (category) {
    case 'admin':
      return ANALYTIC_VIEWS.includes(views.vistaAdministrativa);
    case 'vendedor':
      return ANALYTIC_SELLER_SCREENS.includes(views.pantallaVendedor);
    case 'mercaderista':
      return ANALYTIC_MERCHANDISER_SCREENS.includes(views.pantallaMercaderista);
    default:
      return false;
  }
}

interface People {
  users: readonly AdminUser[];
  usernamesById: ReadonlyMap<string, string>;
}

/**
 * Users without id or username are left out, so a lookup gives undefined for them instead of an
 * empty name.
 */
const indexUsernames = (users: readonly AdminUser[]) =>
  new Map(users.flatMap(({ id, username }) => (id && username ? [[id, username] as const] : [])));

/** The records that get other names, each with its new version. */
async function findRenamed<T>(list: T[], rename: (slice: T[]) => T[]): Promise<Map<T, T>> {
  const renamed = new Map<T, T>();
  // Relies on `rename` keeping length and order, and returning the same object for a record it
  // leaves alone: position finds the old record, identity tells whether it changed.
  await mapChunksWithYields(list, (slice) => {
    rename(slice).forEach((record, place) => {
      const before = slice[place] as T;
      if (record !== before) renamed.set(before, record);
    });
    return [];
  });
  return renamed;
}

/**
 * Matches by object, not by id. If a is renamed to a' and a sync meanwhile replaced b with b2, the
 * list [a, b2] becomes [a', b2]. A renamed record that was itself replaced meanwhile isn't found
 * in the map, so its newer version stays.
 */
const replaceRecords = <T>(list: readonly T[], replacements: ReadonlyMap<T, T>): T[] =>
  list.map((record) => replacements.get(record) ?? record);

export interface HistoricalListsInput {
  user: string | null;
  categoriaRol: RoleCategory | null;
  vistas: MainViews;
  adminUsers: AdminUser[];
  /** The client comments are wanted too. */
  withComments: boolean;
}

export interface HistoricalLists {
  pedidos: OrdersStore;
  visitas: VisitsStore;
  facturasCompra: PurchaseInvoicesStore;
  comentarios: CommentsStore;
  sincronizacion: HistoricalSync;
}

/** Orders, visits, purchase invoices and comments, in step with the cloud and with readable names. */
export function useHistoricalLists(input: HistoricalListsInput): HistoricalLists {
  const { user, categoriaRol, vistas, adminUsers, withComments } = input;
  const isMobile = useIsMobile();
  const isAndroid = isAndroidDevice();
  const pedidos = useOrdersStore();
  const visitas = useVisitsStore();
  const facturasCompra = usePurchaseInvoicesStore();
  const comentarios = useCommentsStore();

  // A ref, so that callbacks still running from an earlier render name records with the newest
  // users.
  const people = useRef<People>({ users: [], usernamesById: new Map() });
  // Layout effects run before the ordinary effects of the same commit, so the naming pass that
  // starts when the users arrive finds the index filled.
  useLayoutEffect(() => {
    people.current = { users: adminUsers, usernamesById: indexUsernames(adminUsers) };
  }, [adminUsers]);
  const nameOrders = (orders: Pedido[]) => enrichOrderNames(orders, people.current.usernamesById);
  const nameVisits = (visits: VisitaCliente[]) => enrichVisitNames(visits, people.current.users);

  const nameHeldRecords = async () => {
    const orders = await findRenamed(pedidos.referenciaPedidos.current, nameOrders);
    const visits = await findRenamed(visitas.referenciaVisitas.current, nameVisits);
    // The slow search has been done in slices by now; the swap is marked as a transition so that
    // React can put urgent updates first.
    startTransition(() => {
      if (orders.size) pedidos.establecerPedidos((list) => replaceRecords(list, orders));
      if (visits.size) {
        // Read again here because the list may have changed during the awaits above; writing back
        // the earlier one would undo those changes.
        const list = visitas.referenciaVisitas.current;
        visitas.restaurarVisitasDesdeCache(replaceRecords(list, visits));
      }
    });
  };

  // The first records often arrive before the users.
  const hasUsers = adminUsers.length > 0;
  const onUsersArrived = useEffectEvent(nameHeldRecords);
  // Runs the pass when the list goes from empty to filled; later edits of the users don't start it
  // again.
  useEffect(() => {
    if (hasUsers) void onUsersArrived();
  }, [hasUsers]);

  // Until the category is known, the collections of 'vendedor' are used. With comments wanted,
  // that gives pedidos, visitas and comentarios.
  const sincronizacion = useHistoricalSync({
    habilitada: user !== null,
    identidadSesion: user ?? '',
    categoriaRol,
    claves: [...LISTS[categoriaRol ?? 'vendedor'], ...(withComments ? COMMENTS : [])],
    priorizarAnalitica: user !== null && showsAnalytics(categoriaRol, vistas),
    modoMovilPesado: isMobile || isAndroid,
    esAndroid: isAndroid,
    // Collections not marked in `which` are left untouched and count 0; a marked one without
    // documents is applied as an empty list. The pauses let the interface respond between the
    // lists.
    async aplicarDocumentos(documents, which) {
      const counts = { pedidos: 0, visitas: 0, facturasCompra: 0, comentarios: 0 };
      // Compared by identity at the end: if the users change during the awaits, some records may
      // already have been named from the old list, so they get another pass.
      const usersBefore = people.current.users;
      if (which.pedidos) {
        const list = await pedidos.aplicarDocumentosPedidos(documents.pedidos ?? [], nameOrders);
        counts.pedidos = list.length;
        await yieldToUi();
      }
      if (which.visitas) {
        const list = await visitas.aplicarDocumentosVisitas(documents.visitas ?? [], nameVisits);
        counts.visitas = list.length;
        await yieldToUi();
      }
      if (which.facturasCompra) {
        const list = await facturasCompra.aplicarDocumentosFacturasCompra(
          documents.facturasCompra ?? [],
        );
        counts.facturasCompra = list.length;
      }
      if (which.comentarios) {
        const list = await comentarios.aplicarDocumentosComentarios(documents.comentarios ?? []);
        counts.comentarios = list.length;
      }
      if (people.current.users !== usersBefore) await nameHeldRecords();
      return counts;
    },
    aplicarCambios(key, changes) {
      switch (key) {
        case 'pedidos':
          return pedidos.aplicarCambiosPedidos(changes, nameOrders).length;
        case 'visitas':
          return visitas.aplicarCambiosVisitas(changes, nameVisits).length;
        case 'facturasCompra':
          return facturasCompra.aplicarCambiosFacturasCompra(changes).length;
        case 'comentarios':
          return comentarios.aplicarCambiosComentarios(changes).length;
      }
    },
    // A snapshot without comments restores an empty comment list. Names are refreshed here if
    // users are present; otherwise the effect on their arrival does it.
    async restaurarInstantanea(snapshot) {
      pedidos.restaurarPedidosDesdeCache(snapshot.pedidos);
      visitas.restaurarVisitasDesdeCache(snapshot.visitas);
      facturasCompra.restaurarFacturasCompraDesdeCache(snapshot.facturasCompra);
      comentarios.restaurarComentariosDesdeCache(snapshot.comentarios ?? []);
      if (people.current.users.length) await nameHeldRecords();
    },
    // Reads the refs when called, so it isn't tied to the lists of the render that created it.
    obtenerInstantanea: () => ({
      pedidos: pedidos.referenciaPedidos.current,
      visitas: visitas.referenciaVisitas.current,
      facturasCompra: facturasCompra.referenciaFacturasCompra.current,
      comentarios: comentarios.referenciaComentarios.current,
    }),
    tieneDatos(key) {
      const lists = {
        pedidos: pedidos.referenciaPedidos,
        visitas: visitas.referenciaVisitas,
        facturasCompra: facturasCompra.referenciaFacturasCompra,
        comentarios: comentarios.referenciaComentarios,
      };
      return lists[key].current.length > 0;
    },
    registrarRendimiento: perfLog,
  });

  return { pedidos, visitas, facturasCompra, comentarios, sincronizacion };
}
