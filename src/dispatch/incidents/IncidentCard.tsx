/*
 * Draws one incident as a list item with its client, worth, type and buttons. The incident type
 * decides the colours, the wording of the approval and whether a change of type is offered. The
 * card keeps no state: selecting and commenting go to the control tower, approving and changing
 * the type to the handling it is given. What it shows changes only when new props or tower data
 * arrive.
 */
import { ArrowLeftRight, Check, Circle, CircleCheck, MessageSquare } from 'lucide-react';
import { formatMoment } from '@/core/formatting/dateFormats';
import type { Pedido } from '@/core/records/orderRecord';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { OrderClient } from '@/dispatch/control-tower/OrderClient';
import { OrderWorth } from '@/dispatch/control-tower/OrderWorth';
import { nameOrderClient } from '@/dispatch/control-tower/orderClientNames';
import {
  type ActionableIncidentType,
  getActionableIncidentType,
  getIncidentManifestId,
} from '@/dispatch/delivery-rules/incidentType';
import { getOtherIncidentType } from '@/dispatch/incidents/incidentActions';
import type { IncidentHandling } from '@/dispatch/incidents/useIncidentHandling';
import styles from './DeliveryIncidents.module.css';

/**
 * The record is keyed by type, so a new actionable type doesn't compile until it has a look. The
 * class colours both the numbered ring and the pill.
 */
const LOOKS: Readonly<Record<ActionableIncidentType, { className: string; approval: string }>> = {
  REENVIO: { className: `moving ${styles.resent}`, approval: 'Aprobar Reenvío' },
  PARCIAL: { className: `waiting ${styles.partial}`, approval: 'Aprobar Parcial' },
  ANULADO: { className: `no ${styles.refused}`, approval: 'Aprobar Anulación' },
};

/**
 * Without a delivery date the order's last change stands in, and a dash when the formatted moment
 * is empty.
 */
function showMoment({ entregaInfo, updatedAt }: Pedido): string {
  const moment = formatMoment(entregaInfo?.fechaEntrega || updatedAt);
  // The time stays in one piece when the line breaks.
  return moment.replaceAll(' ', '\u00a0') || '-';
}

export interface IncidentCardProps {
  order: Pedido;
  /** Place in the list, from 0. */
  index: number;
  isSelected: boolean;
  /**
   * Gets the order itself, not its id, since approvals are remembered by order object.
   */
  handling: IncidentHandling;
  /**
   * Serves as the item's ref, so React passes the element when it mounts and null when it goes.
   */
  measure(row: Element | null): void;
}

/** One delivery that went wrong, with what can be done about it. */
export function IncidentCard({ order, index, isSelected, handling, measure }: IncidentCardProps) {
  const { findClient, nameManifest, toggleOrder, openComment } = useControlTower();
  const client = findClient(order.clienteId);
  const { business } = nameOrderClient(order, client);
  // The id isn't taken straight from order.manifiestoId, which turning an incident into a
  // re-delivery sets to null.
  const manifest = nameManifest(getIncidentManifestId(order));

  const type = getActionableIncidentType(order);
  // Null for a partial delivery, whose card then has no button for changing the type.
  const otherType = getOtherIncidentType(order);
  // A refusal is handled as ANULADO: the pill reads RECHAZADO, but colours and approval text stay
  // those of an annulment.
  const isRefused = type === 'ANULADO' && order.estado?.toUpperCase() === 'RECHAZADO';
  const look = LOOKS[type];
  const selectTitle = isSelected ? 'Deseleccionar novedad' : 'Seleccionar novedad';
  // Null would also give the re-delivery text, but the button isn't rendered then.
  const changeTitle = otherType === 'ANULADO' ? 'Cambiar a Anulado' : 'Cambiar a Reenvío';
  return (
    <li
      ref={measure}
      data-index={index}
      className={isSelected ? `${styles.incident} ${styles.selected}` : styles.incident}
      aria-label={business}
    >
      <span className={`place-ring ${look.className}`}>{index + 1}</span>
      <OrderClient order={order} client={client}>
        {`#${order.facturaNum || '-'} · Manifiesto ${manifest} · ${showMoment(order)}`}
      </OrderClient>
      <OrderWorth order={order}>
        <span className={`pill ${look.className}`}>{isRefused ? 'RECHAZADO' : type}</span>
      </OrderWorth>
      <div className={styles.actions}>
        <button
          type="button"
          className={`icon-btn ${styles.tool}`}
          title={selectTitle}
          aria-label={selectTitle}
          onClick={() => toggleOrder(order.id)}
        >
          {isSelected ? <CircleCheck aria-hidden="true" /> : <Circle aria-hidden="true" />}
        </button>
        <button
          type="button"
          className={`icon-btn ${styles.tool}`}
          title="Comentarios"
          aria-label="Comentarios"
          onClick={() => openComment(order)}
        >
          <MessageSquare aria-hidden="true" />
        </button>
        {otherType ? (
          <button
            type="button"
            className={`icon-btn ${styles.tool}`}
            title={changeTitle}
            aria-label={changeTitle}
            onClick={() => handling.changeType(order)}
          >
            <ArrowLeftRight aria-hidden="true" />
          </button>
        ) : null}
        <button
          type="button"
          className={`btn small ${styles.approve}`}
          title={look.approval}
          aria-label={look.approval}
          onClick={() => handling.approve(order)}
        >
          <Check aria-hidden="true" />
          Aprobar
        </button>
      </div>
    </li>
  );
}
