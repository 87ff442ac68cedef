/*
 * Lists the orders of a manifest in sequence, each with its client, address, comment, worth and
 * outcome. The orders come already looked up, and each row works out how its order ended in this
 * manifest, which can differ from the order's present state. The colour and the shape of the
 * outcome pill are chosen separately from the same text.
 */
import { EmptyState } from '@/controls/EmptyState';
import { getManifestOrderIds, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import { nameOrderClient } from '@/dispatch/control-tower/orderClientNames';
import { orderStateColor } from '@/dispatch/control-tower/orderStateColor';
import {
  getIncidentTypeInManifest,
  isOrderShownInManifest,
} from '@/dispatch/delivery-rules/incidentType';
import type { ManifestOrders } from '@/dispatch/history/manifestOrders';
import styles from './ManifestMovement.module.css';

/** Colours of the outcomes that are no order states. */
const OUTCOME_COLORS: ReadonlyMap<string, string> = new Map([
  ['REENVIO', '#f97316'],
  ['PARCIAL', '#b45309'],
]);

/** The pill classes whose shapes tell an outcome without its colour. */
const OUTCOME_SHAPES: ReadonlyMap<string, string> = new Map([
  ['REENVIO', 'moving'],
  ['PARCIAL', 'waiting'],
  ['ANULADO', 'no'],
  ['RECHAZADO', 'no'],
  ['ENTREGADO', 'ok'],
]);

interface ManifestTimelineProps {
  manifest: ManifiestoEntrega;
  orders: ManifestOrders;
}

/** What became of each order. */
export function ManifestTimeline({ manifest, orders }: ManifestTimelineProps) {
  // Tests the listed ids, not the records found: a manifest whose orders are all missing still
  // gets its card and the note on how many were not found.
  if (!getManifestOrderIds(manifest).length) {
    return <EmptyState list={null} message="Sin pedidos asociados" />;
  }
  const { found, missingIds } = orders;
  return (
    <section className={`card ${styles.timeline}`} aria-label="Pedidos del manifiesto">
      <ol>
        {found.map((order, index) => (
          <TimelineOrder key={order.id} order={order} place={index + 1} manifestId={manifest.id} />
        ))}
      </ol>
      {missingIds.length ? (
        <p>{`${missingIds.length} pedido(s) no encontrados en la base de datos actual`}</p>
      ) : null}
    </section>
  );
}

interface TimelineOrderProps {
  order: Pedido;
  /** From 1. */
  place: number;
  manifestId: string;
}

/**
 * Draws an order from the point of view of one manifest, so the manifest's id is needed besides
 * the order.
 */
function TimelineOrder({ order, place, manifestId }: TimelineOrderProps) {
  const { findClient, nameManifest } = useControlTower();
  const client = findClient(order.clienteId);
  const { business, contact } = nameOrderClient(order, client);
  // The order's own city goes before the client's, and the mobile number before the landline.
  // Empty parts are filtered out when joined, so no stray separators appear.
  const address = [
    order.ciudad || client?.ciudad,
    client?.direccion,
    client?.celular || client?.telefono,
  ];

  const type = getIncidentTypeInManifest(order, manifestId);
  // NINGUNO means no incident in this manifest, and the order's own state is shown instead. An
  // order marked REENVIO here keeps that label whatever its state is now.
  const outcome = type === 'NINGUNO' ? order.estado || 'N/A' : type;
  // Passes the colour to the stylesheet as a custom property. The lookup is in upper case, so
  // "Parcial" finds PARCIAL; outcomes outside the map, such as ANULADO, take the colour of the
  // order state.
  const look = {
    '--state-color': OUTCOME_COLORS.get(outcome.toUpperCase()) ?? orderStateColor(outcome),
  };
  // An order that this manifest no longer shows stays in the list, set apart by its style and with
  // a badge naming the manifest it belongs to now.
  const isGone = !isOrderShownInManifest(order, manifestId);
  return (
    <li className={isGone ? styles.gone : undefined} style={look}>
      <span className="place-ring">{place}</span>
      <div className={styles.about}>
        <b>{business}</b>
        {contact && contact !== business ? <small>{contact}</small> : null}
        <small>
          {`#${order.facturaNum || '-'}`}
          {isGone ? (
            <span className="badge tag-oferta">{`NUEVO ${nameManifest(order.manifiestoId)}`}</span>
          ) : null}
        </small>
        <small>{address.filter(Boolean).join(' · ')}</small>
        <small>{`Comentario: ${order.novedadObservacion || order.notas || '-'}`}</small>
      </div>
      <p className={styles.worth}>
        <span>{devicePesos(order.total)}</span>
        <span className={`pill ${OUTCOME_SHAPES.get(outcome.toUpperCase()) ?? ''} ${styles.state}`}>
          {outcome}
        </span>
      </p>
    </li>
  );
}
