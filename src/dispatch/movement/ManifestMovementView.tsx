/*
 * Shows the manifest that is open in the control tower, with its guide beside the timeline of its
 * orders. The orders are looked up once and feed both the calculation of the figures and the
 * timeline, so the two parts speak of the same records.
 */
import { formatMoment } from '@/core/formatting/dateFormats';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import { getManifestOrders } from '@/dispatch/history/manifestOrders';
import { ManifestGuide } from '@/dispatch/movement/ManifestGuide';
import { ManifestTimeline } from '@/dispatch/movement/ManifestTimeline';
import { computeManifestMovement } from '@/dispatch/movement/manifestMovement';
import styles from './ManifestMovement.module.css';

/** One manifest, order by order. */
export function ManifestMovementView() {
  const { openManifest } = useControlTower();
  // The hooks and calculations that need a manifest sit in a component of their own, which is
  // mounted once there is one.
  return openManifest ? <Movement manifest={openManifest} /> : null;
}

function Movement({ manifest }: { manifest: ManifiestoEntrega }) {
  const { ordersById, partialDetails } = useControlTower();
  const orders = getManifestOrders(manifest, ordersById);
  const movement = computeManifestMovement(manifest, orders, partialDetails);
  const { firstDelivery, lastDelivery } = movement;
  // A first delivery of 0 means that none has a date yet, and then the last is 0 too. With a
  // single dated delivery both ends show the same moment.
  const span = firstDelivery
    ? `${formatMoment(firstDelivery, 'medium')} a ${formatMoment(lastDelivery, 'medium')}`
    : '-';
  return (
    <div className={`grid ${styles.movement}`}>
      <ManifestGuide manifest={manifest} movement={movement} />
      <div className="layout-stack-md">
        <ManifestTimeline manifest={manifest} orders={orders} />
        <footer className={styles.foot}>
          <span>{`Entregas registradas: ${span}`}</span>
          <span>{`Valor pedidos: ${devicePesos(movement.ordersValue)}`}</span>
          <span>{`Encontrados: ${orders.found.length}/${movement.listed}`}</span>
        </footer>
      </div>
    </div>
  );
}
