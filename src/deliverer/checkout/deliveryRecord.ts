import type { TimestampLike } from '@/core/time/timestamps';
import type { LineaEntrega } from '@/deliverer/checkout/deliveryLines';
import {
  type IncidentKind,
  type IncidentReason,
  incidentKinds,
} from '@/deliverer/checkout/incidentReasons';
import type { ParadaEntrega } from '@/deliverer/home/deliveryStop';

/** Why a line was not delivered in full; 'OK' when it was. */
export type CausaNovedad =
  | 'OK'
  | 'CLIENTE_SIN_DINERO'
  | 'NO_SALIO_BODEGA'
  | 'MAL_EMPACADO'
  | 'AVERIA_RUTA'
  | 'CLIENTE_NO_PIDIO'
  | 'PRECIO_NO_ACORDADO'
  | 'CERRADO_AUSENTE';

/** 'NO_ENTREGADO' will be delivered again, 'RECHAZADO' will not. */
export type EstadoFinalEntrega =
  'ENTREGADO_TOTAL' | 'ENTREGADO_PARCIAL' | 'NO_ENTREGADO' | 'RECHAZADO';

export type BancoEntrega = 'NEQUI' | 'DAVIPLATA' | 'BANCOLOMBIA';

/** Money collected at a delivery, pesos. An incident has `monto` 0, `metodo` 'NO_PAGO' and nothing else. */
export interface RecaudoEntrega {
  monto: number;
  /** Null when there was nothing to collect. */
  metodo: 'EFECTIVO' | 'TRANSFERENCIA' | 'MIXTO' | 'NO_PAGO' | null;
  banco?: BancoEntrega | 'N/A';
  montoEfectivo?: number;
  montoTransferencia?: number;
  /** The two amounts again. */
  desglose?: { efectivo: number; transferencia: number };
}

/**
 * Document registros_entregas/{auto id}: one delivery or incident, stored by the server, which also copies it onto
 * the order as `registroEntrega`.
 */
export interface RegistroEntrega {
  /** Document id, never stored as a field. */
  id?: string;
  pedidoId: string;
  clienteId?: string;
  clienteNombre: string;
  entregadorId: string;
  entregadorNombre: string;
  /** ISO instant, UTC, with milliseconds. */
  fecha: string;
  items: LineaEntrega[];
  /** 1 to 5; 0 on an incident. */
  npsScore: number;
  estadoFinal: EstadoFinalEntrega;
  /** On an incident 'Reprogramación: ' or 'Anulación: ' and the reason. */
  observaciones: string;
  recaudo: RecaudoEntrega;
  /** Sent as null; the server stores its own time. */
  createdAt: TimestampLike;
  updatedAt?: TimestampLike;
  /** Added by the server, like `facturaNum`. */
  manifiestoId?: string;
  facturaNum?: string;
}

/** What the callable registrarEntregaSeguro receives. */
export interface DeliveryRecordCall {
  /** Without members that have no value. */
  entrega: RegistroEntrega;
  /** New for every attempt. */
  requestId: string;
}

/** Who reports which stop, and when. */
export interface StopReport {
  stop: Pick<ParadaEntrega, 'id' | 'clienteId' | 'clienteNombre'>;
  lines: readonly LineaEntrega[];
  userId: string;
  delivererName: string;
  now: Date;
}

export interface DeliveryRecordInput extends StopReport {
  /** 1 to 5. */
  rating: number;
  observaciones: string;
  /** Pesos in cash and by transfer. */
  cash: number;
  transfer: number;
  bank: BancoEntrega | null;
}

export interface IncidentRecordInput extends StopReport {
  kind: IncidentKind;
  reason: IncidentReason;
}

/** Judged by the sums of the units alone. */
export function deliveryFinalState(lines: readonly LineaEntrega[]): EstadoFinalEntrega {
  const delivered = lines.reduce((sum, line) => sum + line.cantidadEntregada, 0);
  const ordered = lines.reduce((sum, line) => sum + line.cantidadSolicitada, 0);
  if (delivered === 0) return 'RECHAZADO';
  return delivered < ordered ? 'ENTREGADO_PARCIAL' : 'ENTREGADO_TOTAL';
}

function paymentMethod(cash: number, transfer: number): RecaudoEntrega['metodo'] {
  if (cash > 0) return transfer > 0 ? 'MIXTO' : 'EFECTIVO';
  return transfer > 0 ? 'TRANSFERENCIA' : null;
}

const recordHead = ({ stop, userId, delivererName, now }: StopReport) => ({
  pedidoId: stop.id,
  clienteId: stop.clienteId,
  clienteNombre: stop.clienteNombre || 'Cliente',
  entregadorId: userId,
  entregadorNombre: delivererName,
  fecha: now.toISOString(),
  createdAt: null,
});

export function buildDeliveryRecord(input: DeliveryRecordInput): RegistroEntrega {
  const { lines, cash, transfer } = input;
  return {
    ...recordHead(input),
    items: [...lines],
    npsScore: input.rating,
    estadoFinal: deliveryFinalState(lines),
    observaciones: input.observaciones,
    recaudo: {
      monto: cash + transfer,
      metodo: paymentMethod(cash, transfer),
      banco: input.bank ?? 'N/A',
      montoEfectivo: cash,
      montoTransferencia: transfer,
      desglose: { efectivo: cash, transferencia: transfer },
    },
  };
}

export function buildIncidentRecord(input: IncidentRecordInput): RegistroEntrega {
  const { estadoFinal, word } = incidentKinds[input.kind];
  const { label, cause } = input.reason;
  return {
    ...recordHead(input),
    items: input.lines.map((line) => ({
      ...line,
      cantidadEntregada: 0,
      causaNovedad: cause,
      observacion: label,
    })),
    npsScore: 0,
    estadoFinal,
    observaciones: `${word}: ${label}`,
    recaudo: { monto: 0, metodo: 'NO_PAGO' },
  };
}
