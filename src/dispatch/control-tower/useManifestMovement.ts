/*
 * Follows one manifest's Firestore document while the movement view is shown and requests the
 * details of its partial deliveries. A caller opens a manifest through the setter; each snapshot
 * then replaces it, and a changed set of partial orders triggers a load. Leaving the view ends the
 * listener but keeps the manifest in state.
 */
import { onSnapshot } from 'firebase/firestore';
import { useEffect, useEffectEvent, useState } from 'react';
import { useStableList } from '@/core/lists/useStableList';
import { getManifestOrderIds, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { readStoredManifest } from '@/core/records/storedManifest';
import type { ControlTowerView } from '@/dispatch/control-tower/controlTowerContext';
import { normalizeStatusText } from '@/dispatch/delivery-rules/deliveryValues';
import { usePartialDeliveryDetails } from '@/dispatch/delivery-rules/usePartialDeliveryDetails';
import { manifestDocument } from '@/dispatch/manifests/manifestDocuments';

const isPartial = ({ entregaInfo }: Pedido) =>
  normalizeStatusText(entregaInfo?.status) === 'ENTREGADO PARCIAL';

/** The manifest that is followed order by order: kept up to date, with what was left of partial deliveries. */
export function useManifestMovement(
  view: ControlTowerView,
  ordersById: ReadonlyMap<string, Pedido>,
) {
  const [openManifest, setOpenManifest] = useState<ManifiestoEntrega | null>(null);
  const followed = view === 'MOVIMIENTO_MANIFIESTO' ? openManifest : null;
  // The effect depends on the id, not the object: every snapshot stores a new object and would
  // otherwise subscribe again.
  const followedId = followed?.id;

  useEffect(() => {
    if (!followedId) return;
    return onSnapshot(
      manifestDocument(followedId),
      (snapshot) => {
        // A deleted document leaves the last known manifest on the screen.
        if (!snapshot.exists()) return;
        const manifest = readStoredManifest({ ...snapshot.data(), id: followedId });
        // Drops an answer for a manifest that was closed or exchanged for another in the meantime.
        setOpenManifest((held) => (held?.id === followedId ? manifest : held));
      },
      (error) => console.warn('[Entregas] No fue posible seguir el manifiesto abierto.', error),
    );
  }, [followedId]);

  const partialDetails = usePartialDeliveryDetails();
  // Orders that aren't in `ordersById` are left out.
  const partialOrders = useStableList(
    followed
      ? getManifestOrderIds(followed)
          .flatMap((id) => ordersById.get(id) ?? [])
          .filter(isPartial)
      : [],
  );
  const loadDetails = useEffectEvent(partialDetails.loadPartialDeliveryDetails);
  useEffect(() => {
    if (partialOrders.length) loadDetails(partialOrders.map(({ id }) => id));
  }, [partialOrders]);

  return { openManifest, setOpenManifest, partialDetails };
}
