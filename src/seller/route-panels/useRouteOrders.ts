import {
  collection,
  getDocs,
  getDocsFromCache,
  type Query,
  type QuerySnapshot,
  query,
  where,
} from 'firebase/firestore';
import { useRead } from '@/controls/useRead';
import { db } from '@/core/cloud/cloudClient';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { readStoredOrder } from '@/core/records/storedOrder';
import { ORDER_CLIENT_FIELDS, paretoOrderDate } from '@/seller/route-panels/paretoOrderSales';
import { readParetoRoute } from '@/seller/route-panels/paretoRouteClients';
import type { RouteRowLike } from '@/seller/route-panels/routePareto';

const CLIENTS_A_QUERY = 10;

/** By the identifiers of a route, for as long as the page lives. */
const remembered = new Map<string, Pedido[]>();

function orderQueries(identifiers: readonly string[]): Query[] {
  const queries: Query[] = [];
  for (let start = 0; start < identifiers.length; start += CLIENTS_A_QUERY) {
    const group = identifiers.slice(start, start + CLIENTS_A_QUERY);
    for (const field of ORDER_CLIENT_FIELDS) {
      queries.push(query(collection(db, 'pedidos'), where(field, 'in', group)));
    }
  }
  return queries;
}

/** Of two orders with one id the later stays. */
const distinctOrders = (orders: readonly Pedido[]) => [
  ...new Map(orders.map((order) => [order.id, order])).values(),
];

/** Newest first. A query that fails adds nothing. */
async function gather(answers: Promise<QuerySnapshot>[]): Promise<Pedido[]> {
  const found = (await Promise.allSettled(answers)).flatMap((answer) =>
    answer.status === 'fulfilled' ? answer.value.docs : [],
  );
  return distinctOrders(
    found.map((order) => readStoredOrder({ ...order.data(), id: order.id })),
  ).sort((a, b) => paretoOrderDate(b).localeCompare(paretoOrderDate(a)));
}

async function loadRouteOrders(
  key: string,
  identifiers: readonly string[],
  showMeanwhile: (orders: Pedido[]) => void,
): Promise<Pedido[]> {
  const known = remembered.get(key);
  if (known) showMeanwhile(known);
  const queries = orderQueries(identifiers);
  const cached = await gather(queries.map((asked) => getDocsFromCache(asked)));
  if (cached.length > 0) {
    remembered.set(key, cached);
    showMeanwhile(cached);
  }
  const orders = await gather(queries.map((asked) => getDocs(asked)));
  remembered.set(key, orders);
  return orders;
}

/** The given orders and, when asked for, those that the database holds of the route's clients. */
export function useRouteOrders(
  given: readonly Pedido[],
  route: readonly RouteRowLike[],
  clientes: readonly Cliente[],
  readsDatabase: boolean,
): readonly Pedido[] {
  const identifiers = readsDatabase ? readParetoRoute(route, clientes).identifiers : [];
  const key = identifiers
    .map((identifier) => identifier.toLowerCase())
    .sort()
    .join('||');
  const { data, failure } = useRead<Pedido[]>(
    key || null,
    (_, showMeanwhile) => loadRouteOrders(key, identifiers, showMeanwhile),
    {
      onFailure: (error) =>
        console.error('[Pareto] No se pudo cargar el historial puntual de la ruta:', error),
    },
  );
  return data?.length && !failure ? distinctOrders([...given, ...data]) : given;
}
