import { getManifestOrderIds, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { normalizeOrderState } from '@/core/records/orderStates';
import type { FindClient } from '@/dispatch/pay-schemes/routeEstimate';

/**
 * The manifest's order list without those that wait for another dispatch: the manifest remembers them, but its deliverer
 * has them no more. Putting one back on is a choice like any other.
 */
export function carriedOrderIds(
  manifest: ManifiestoEntrega,
  orders: ReadonlyMap<string, Pedido>,
): string[] {
  return getManifestOrderIds(manifest).filter((id) => {
    const order = orders.get(id);
    return order?.manifiestoId || normalizeOrderState(order?.estado) !== 'FACTURADO';
  });
}

const OPEN_STATES: ReadonlySet<string> = new Set(['FACTURADO', 'EN RUTA']);

/** The manifest's own orders and all that could go out with it, without those that it is to carry. */
export function selectEditCandidates(
  orders: readonly Pedido[],
  manifest: ManifiestoEntrega,
  carriedIds: readonly string[],
): Pedido[] {
  const ownIds = new Set(getManifestOrderIds(manifest));
  const carried = new Set(carriedIds);
  return orders.filter(({ id, manifiestoId, estado }) => {
    if (carried.has(id)) return false;
    if (ownIds.has(id)) return true;
    const isFree = !manifiestoId || manifiestoId === manifest.id;
    return isFree && OPEN_STATES.has(String(estado ?? '').toUpperCase());
  });
}

export function searchCandidates(
  candidates: readonly Pedido[],
  search: string,
  findClient: FindClient,
): readonly Pedido[] {
  const query = search.trim().toLowerCase();
  if (!query) return candidates;
  const contains = (text: unknown) =>
    String(text ?? '')
      .toLowerCase()
      .includes(query);
  return candidates.filter((order) => {
    if (contains(order.clienteNombre) || contains(order.facturaNum)) return true;
    const client = findClient(order.clienteId);
    return contains(client?.barrio) || contains(client?.nombre_negocio);
  });
}
