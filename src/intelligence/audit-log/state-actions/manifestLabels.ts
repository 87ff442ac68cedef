/*
 * Finds the manifest number to show for an order. `indexManifests` prepares two lookups once per
 * list, and `resolveManifestLabel` then answers for each order without walking the manifests
 * again. The records spell the same fact in several fields, so every reading tries them in a fixed
 * order.
 */
import type { ManifiestoEntrega, RegistroRastreo } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { firstMoment, latestOf, sortByTime } from '@/intelligence/audit-log/auditValues';

export const manifestNumber = (manifest: ManifiestoEntrega | undefined): string =>
  firstFilledText(
    manifest?.numeroManifiesto,
    manifest?.numero,
    manifest?.numero_manifiesto,
    manifest?.consecutivo,
    manifest?.codigo,
  );

export const manifestTime = ({ fecha, createdAt, updatedAt }: ManifiestoEntrega) =>
  firstMoment(fecha, createdAt, updatedAt);

export const milestoneTime = ({ timestamp, createdAt, fecha, updatedAt }: RegistroRastreo) =>
  firstMoment(timestamp, createdAt, fecha, updatedAt);

export interface ManifestIndex {
  byId: ReadonlyMap<string, ManifiestoEntrega>;
  /** The manifests that list an order, oldest first. */
  byOrder: ReadonlyMap<string, readonly ManifiestoEntrega[]>;
}

/** `byOrder` holds the given orders only: the manifests list tens of thousands. */
export function indexManifests(
  manifests: readonly ManifiestoEntrega[],
  orderIds: readonly string[],
): ManifestIndex {
  // Each wanted order gets its empty list beforehand; an id without one is skipped by the `?.push`
  // below.
  const byOrder = new Map<string, ManifiestoEntrega[]>(orderIds.map((id) => [id, []]));
  // Sorting before the filling keeps each order's list oldest first, which the last fallback of
  // `resolveManifestLabel` relies on.
  for (const manifest of sortByTime(manifests, manifestTime, 'oldest')) {
    const { pedidosIds, pedidos, pedidoIds, pedidos_ids } = manifest;
    for (const list of [pedidosIds, pedidos, pedidoIds, pedidos_ids]) {
      for (const listed of list ?? []) {
        // A list may hold plain ids or objects with an id.
        const id = toTrimmedText(typeof listed === 'string' ? listed : listed.id);
        byOrder.get(id)?.push(manifest);
      }
    }
  }
  return { byId: new Map(manifests.map((manifest) => [manifest.id, manifest])), byOrder };
}

/** Number of the manifest that the order names, else its latest milestone, else that lists it; "-" without one. */
export function resolveManifestLabel(
  order: Pick<Pedido, 'id' | 'manifiestoId'>,
  milestones: readonly RegistroRastreo[],
  { byId, byOrder }: ManifestIndex,
): string {
  // Milestones without a manifest go first, or a later one of them would hide the manifest named
  // before it.
  const onManifests = milestones.filter(({ manifiestoId }) => toTrimmedText(manifiestoId));
  const id = firstFilledText(
    order.manifiestoId,
    latestOf(onManifests, milestoneTime)?.manifiestoId,
  );
  // A manifest that is not in the index, or has no number, is shown by its id.
  if (id) return manifestNumber(byId.get(id)) || id;
  // The newest manifest that has a number; newer ones without a number are passed over.
  return byOrder.get(order.id)?.map(manifestNumber).findLast(Boolean) ?? '-';
}
