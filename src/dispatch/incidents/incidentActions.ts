import { doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { underAttemptId } from '@/core/documents/attemptIds';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import type { Pedido } from '@/core/records/orderRecord';
import { editarPedido } from '@/core/services/orderServices';
import type { Usuario } from '@/core/users/userRecords';
import { fetchLatestDeliveryRecord } from '@/dispatch/delivery-rules/deliveryRecords';
import {
  type ActionableIncidentType,
  getActionableIncidentType,
} from '@/dispatch/delivery-rules/incidentType';
import { recalcularManifiesto } from '@/dispatch/manifests/manifestRecompute';
import { reprogramarPedido } from '@/dispatch/manifests/manifestServices';
import {
  actualizarEstadoPedido,
  type OrderStateExtraFields,
} from '@/dispatch/manifests/orderStateChange';

// All reject with a text for the user; confirmations and notices are the view's.

/** The types that a person can turn into one another. */
export type ChangeableIncidentType = Exclude<ActionableIncidentType, 'PARCIAL'>;

const TO_DELIVER_AGAIN: OrderStateExtraFields = {
  manifiestoId: null,
  entregadorAsignadoId: null,
  'entregaInfo.status': 'REENVIO',
  'entregaInfo.reprogramado': true,
};
const TO_VOID: OrderStateExtraFields = {
  'entregaInfo.status': 'RECHAZADO',
  'entregaInfo.reprogramado': false,
};
const HANDLED: OrderStateExtraFields = { novedadGestionada: true, novedadGestionadaAt: true };

/**
 * Acts on each state of an order once, however often it is pressed: what follows arrives as another record. After a
 * failure it acts again.
 */
function oncePerRecord(act: (order: Pedido) => Promise<void>) {
  const outcomes = new WeakMap<Pedido, Promise<void>>();
  return (order: Pedido): Promise<void> => {
    const known = outcomes.get(order);
    if (known) return known;
    const outcome = act(order).catch((error) => {
      outcomes.delete(order);
      throw error;
    });
    outcomes.set(order, outcome);
    return outcome;
  };
}

/** The delivery whose goods go back to stock. */
async function requireDeliveryRecordId(order: Pedido, purpose: string): Promise<string> {
  const record = await fetchLatestDeliveryRecord(order.id);
  if (record?.id) return record.id;
  throw new Error(`No existe un registro de entrega para ${purpose} esta novedad.`);
}

async function approvePartialDelivery({ id, manifiestoId }: Pedido, recordId: string) {
  await editarPedido(
    id,
    {},
    { modo: 'APROBACION_PARCIAL', reintegroKey: `registro_entrega:${recordId}` },
  );
  if (!manifiestoId) return;
  await recalcularManifiesto(manifiestoId, { actualizarGastos: true }).catch((error) =>
    console.warn('La novedad se gestionó, pero no se pudo recalcular el manifiesto.', error),
  );
}

/** Settles the incident according to its type. */
export const approveIncident = oncePerRecord(async (order) => {
  const type = getActionableIncidentType(order);
  if (type === 'REENVIO') {
    await actualizarEstadoPedido(order.id, 'FACTURADO', {
      camposAdicionales: { ...TO_DELIVER_AGAIN, ...HANDLED },
      auditoria: {
        origen: 'GESTION_NOVEDAD_REENVIO',
        accion: 'APROBACION_REENVIO',
        detalleGestion: 'Novedad reenvío gestionada y aprobada',
      },
    });
    return;
  }
  const recordId = await requireDeliveryRecordId(order, 'gestionar');
  if (type === 'PARCIAL') {
    await approvePartialDelivery(order, recordId);
    return;
  }
  await actualizarEstadoPedido(order.id, 'ANULADO', {
    reintegroRegistroId: recordId,
    camposAdicionales: { ...TO_VOID, ...HANDLED },
    auditoria: {
      origen: 'GESTION_NOVEDAD_ANULACION',
      accion: 'APROBACION_ANULACION',
      detalleGestion: 'Novedad anulación gestionada y aprobada',
    },
  });
});

/** Sends the order back for a new dispatch; its incident stays open. */
export const rescheduleIncident = oncePerRecord(async (order) => {
  const { estado, manifiestoId, entregaInfo } = order;
  const isWaiting = estado === 'FACTURADO' && !manifiestoId && entregaInfo?.reprogramado === true;
  if (!isWaiting) await reprogramarPedido(order.id);
});

/** What an incident can be turned into; null for a partial delivery, which stays one. */
export function getOtherIncidentType(order: Pedido): ChangeableIncidentType | null {
  const type = getActionableIncidentType(order);
  if (type === 'PARCIAL') return null;
  return type === 'REENVIO' ? 'ANULADO' : 'REENVIO';
}

/** Turns a re-delivery into an annulment and every other incident into a re-delivery; answers the new type. */
export async function changeIncidentType(order: Pedido): Promise<ChangeableIncidentType> {
  const target = getOtherIncidentType(order);
  if (!target) throw new Error('Una entrega parcial no puede cambiar de tipo.');
  if (target === 'REENVIO') {
    await actualizarEstadoPedido(order.id, 'FACTURADO', {
      camposAdicionales: TO_DELIVER_AGAIN,
      auditoria: {
        origen: 'CAMBIO_TIPO_NOVEDAD',
        accion: 'CAMBIO_TIPO_A_REENVIO',
        detalleGestion: 'Cambio manual de novedad a reenvío',
      },
    });
    return target;
  }
  await actualizarEstadoPedido(order.id, 'ANULADO', {
    reintegroRegistroId: await requireDeliveryRecordId(order, 'anular'),
    camposAdicionales: TO_VOID,
    auditoria: {
      origen: 'CAMBIO_TIPO_NOVEDAD',
      accion: 'CAMBIO_TIPO_A_ANULADO',
      detalleGestion: 'Cambio manual de novedad a anulado',
    },
  });
  return target;
}

/** Stores the comment on the order and, when it says something, in the client's log. */
export function saveIncidentComment(
  order: Pedido,
  text: string,
  user: Usuario | null,
): Promise<void> {
  const comentario = text.trim();
  return underAttemptId([order.id, comentario], (entryId) =>
    storeComment(order, comentario, user, entryId),
  );
}

async function storeComment(
  order: Pedido,
  comentario: string,
  user: Usuario | null,
  entryId: string,
): Promise<void> {
  const writes: DocumentWrite[] = [
    {
      action: 'update',
      document: doc(db, 'pedidos', order.id),
      fields: {
        notas: comentario,
        // Readers fall back to it, so an emptied comment would return.
        comentario,
        novedadObservacion: comentario || null,
        updatedAt: serverTimestamp(),
      },
    },
  ];
  if (comentario) {
    writes.push({
      action: 'create',
      document: doc(db, 'clientes_comentarios', entryId),
      fields: {
        clienteCodigo: order.clienteId || '',
        clienteNombre: order.clienteNombre || 'Cliente',
        usuario: user?.username || user?.id || 'Administrador',
        usuarioId: user?.id || null,
        comentario,
        origen: 'ENTREGAS_MANAGER',
        pedidoId: order.id,
        createdAt: serverTimestamp(),
        updatedAt: serverTimestamp(),
      },
    });
  }
  await writeAtomically(writes);
}
