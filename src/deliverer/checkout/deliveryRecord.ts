/*
 * Turns what was entered at a stop into the record that is saved, either for a delivery or for an
 * incident. Both builders share the same head of ids, names and time, then differ in where the
 * final state comes from: a delivery derives it from the units, an incident takes it from its
 * kind. Nothing is validated here, so deliveryObstacle has to pass before a delivery is built.
 */
import type {
  BancoEntrega,
  EstadoFinalEntrega,
  LineaEntrega,
  RecaudoEntrega,
  RegistroEntrega,
} from '@/core/records/registroEntrega';
import {
  type IncidentKind,
  type IncidentReason,
  incidentKinds,
} from '@/deliverer/checkout/incidentReasons';
import type { ParadaEntrega } from '@/deliverer/home/deliveryStop';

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
function deliveryFinalState(lines: readonly LineaEntrega[]): EstadoFinalEntrega {
  // Lines of 10 out of 10 and 0 out of 2 give 10 < 12, a partial delivery. An empty list sums to 0
  // and so counts as refused.
  const delivered = lines.reduce((sum, line) => sum + line.cantidadEntregada, 0);
  const ordered = lines.reduce((sum, line) => sum + line.cantidadSolicitada, 0);
  if (delivered === 0) return 'RECHAZADO';
  return delivered < ordered ? 'ENTREGADO_PARCIAL' : 'ENTREGADO_TOTAL';
}

/**
 * Null when no money changed hands, as with a refusal at the door; 300 in cash and 200 by transfer
 * give 'MIXTO'.
 */
function paymentMethod(cash: number, transfer: number): RecaudoEntrega['metodo'] {
  if (cash > 0) return transfer > 0 ? 'MIXTO' : 'EFECTIVO';
  return transfer > 0 ? 'TRANSFERENCIA' : null;
}

/**
 * `createdAt` stays null here; the moment of the report is in `fecha`, as an ISO string in UTC.
 */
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

/**
 * No unit counts as handed over, whatever was typed before the incident was reported. The state
 * can't be judged by units here: zero units would make a 'REENVIO' look refused, while its kind
 * says 'NO_ENTREGADO'.
 */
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
