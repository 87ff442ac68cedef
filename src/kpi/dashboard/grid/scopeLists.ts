import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { isGivenTo, toUserIds } from '@/core/rules/orderSeller';
import { toTrimmedText } from '@/core/text/trimmedText';
import { normalizeIdentifier } from '@/core/users/userNames';
import { filterSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

// The orders and visits of one user or client. Each list is made once and keeps its identity while the full list does,
// since the engine remembers its results by it.

export interface ScopeLists {
  orders: readonly Pedido[];
  visits: readonly VisitaCliente[];
}

export type ListOwner =
  | { kind: 'USER'; id: string; username: string /** Of everybody. */; userIds: readonly string[] }
  | { kind: 'CLIENT'; ids: readonly string[] };

const isNamed = (value: unknown, name: string) =>
  name !== '' && normalizeIdentifier(value) === name;

const userOrders = rememberSliced(
  (orders: readonly Pedido[], id: string, name: string, ...userIds: string[]) => {
    const users = toUserIds(userIds);
    return filterSliced(orders, (order) => {
      const { vendedorId, creadoPor, vendedorNombre } = order;
      return (
        isGivenTo(order, id, users) ??
        (vendedorId === id ||
          creadoPor === id ||
          isNamed(vendedorNombre, name) ||
          isNamed(creadoPor, name))
      );
    });
  },
);

/** A merchandiser's visits are mostly booked by somebody else. */
const userVisits = rememberSliced((visits: readonly VisitaCliente[], id: string, name: string) =>
  filterSliced(
    visits,
    ({ usuario, mercaderistaId }) =>
      usuario === id || mercaderistaId === id || isNamed(usuario, name),
  ),
);

const namesOneOf = (ids: readonly string[], ...values: unknown[]) =>
  values.some((value) => value && ids.includes(toTrimmedText(value)));

const clientOrders = rememberSliced((orders: readonly Pedido[], ...ids: string[]) =>
  filterSliced(orders, (order) =>
    namesOneOf(ids, order.clienteId, order.cliente_id, order.ClienteId, order.clienteCodigo),
  ),
);

const clientVisits = rememberSliced((visits: readonly VisitaCliente[], ...ids: string[]) =>
  filterSliced(visits, (visit) =>
    namesOneOf(ids, visit.clienteCodigo, visit.clienteId, visit.codigo_cliente),
  ),
);

/** One record for each id; a later one takes the place of the earlier. */
function mergeById<T extends { id?: string }>(list: readonly T[], later: readonly T[] = []) {
  if (!later.length) return list;
  return [...new Map([...list, ...later].map((record) => [record.id, record])).values()];
}

/** `extra` holds a client's records that were read apart from the full lists. */
export function* listsOf(
  owner: ListOwner,
  all: ScopeLists,
  extra?: ScopeLists,
): Sliced<ScopeLists> {
  if (owner.kind === 'CLIENT') {
    return {
      orders: mergeById(yield* clientOrders(all.orders, ...owner.ids), extra?.orders),
      visits: mergeById(yield* clientVisits(all.visits, ...owner.ids), extra?.visits),
    };
  }
  const name = normalizeIdentifier(owner.username);
  return {
    orders: yield* userOrders(all.orders, owner.id, name, ...owner.userIds),
    visits: yield* userVisits(all.visits, owner.id, name),
  };
}
