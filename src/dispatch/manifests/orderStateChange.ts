import { callFunction } from '@/core/documents/callables';
import { readStoredVersion } from '@/core/services/orderServices';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { TimestampLike } from '@/core/time/timestamps';
import { recalcularManifiesto } from '@/dispatch/manifests/manifestRecompute';

/** Order fields that the server may write together with the new state; the keys with a dot are literal. */
export interface OrderStateExtraFields {
  comentarioCambioEstadoManual?: string;
  novedadObservacion?: string | null;
  novedadGestionada?: boolean;
  /** Any value asks the server to stamp its own time, null clears the field. */
  novedadGestionadaAt?: TimestampLike | true;
  manifiestoId?: string | null;
  entregadorAsignadoId?: string | null;
  'entregaInfo.status'?: string;
  'entregaInfo.reprogramado'?: boolean;
}

/** What the audit log tells about the change. */
export interface OrderStateAudit {
  origen: string;
  accion: string;
  detalleGestion: string;
}

export interface OrderStateChangeOptions {
  motivo?: string;
  /** Delivery record whose goods return to stock when an incident is annulled. */
  reintegroRegistroId?: string;
  camposAdicionales?: OrderStateExtraFields;
  auditoria?: OrderStateAudit;
}

const SENT_AS_THEY_ARE = [
  'comentarioCambioEstadoManual',
  'novedadObservacion',
  'novedadGestionada',
  'manifiestoId',
  'entregadorAsignadoId',
  'entregaInfo.status',
  'entregaInfo.reprogramado',
] as const;

function fieldsToSend(fields: OrderStateExtraFields): Record<string, unknown> {
  const sent: Record<string, unknown> = {};
  for (const name of SENT_AS_THEY_ARE) {
    if (Object.hasOwn(fields, name)) sent[name] = fields[name];
  }
  if (Object.hasOwn(fields, 'novedadGestionadaAt')) {
    sent.novedadGestionadaAt = fields.novedadGestionadaAt === null ? null : true;
  }
  return sent;
}

/**
 * Changes the state of an order; the server moves the stock. A manifest that loses the order by it is
 * recomputed afterwards.
 */
export async function actualizarEstadoPedido(
  orderId: string,
  newState: string,
  { camposAdicionales, ...extras }: OrderStateChangeOptions = {},
): Promise<void> {
  const pedidoId = orderId.trim();
  if (!pedidoId) throw new Error('pedidoId es requerido');
  const expectedUpdatedAtMs = await readStoredVersion(pedidoId);
  const answer = await callFunction<{ manifiestoIdDesvinculado?: string | null } | null>(
    'actualizarEstadoPedidoSeguro',
    {
      pedidoId,
      nuevoEstado: newState,
      extras: { ...extras, camposAdicionales: fieldsToSend(camposAdicionales ?? {}) },
      opciones: { expectedUpdatedAtMs },
    },
  );
  const manifestId = toTrimmedText(answer?.manifiestoIdDesvinculado);
  if (!manifestId) return;
  try {
    await recalcularManifiesto(manifestId, { actualizarGastos: true });
  } catch (error) {
    console.warn('El estado se actualizó, pero no se pudo recalcular el manifiesto.', error);
  }
}
