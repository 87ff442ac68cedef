import type { TimestampLike } from '@/core/time/timestamps';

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

/** Line of a delivery: what was ordered and what the client received. */
export interface LineaEntrega {
  sku: string;
  nombre: string;
  presentacion: string;
  /** Whole units. */
  cantidadSolicitada: number;
  /** 0 to `cantidadSolicitada`. */
  cantidadEntregada: number;
  /** Pesos a unit, after the discount and not rounded; negative on a return. */
  precio: number;
  causaNovedad: CausaNovedad;
  /** The reason in words, on the lines of an incident. */
  observacion?: string;

  /* Held by some older records, never written here. */
  empaque?: string;
  tag?: string;
  reintegrarInventario?: boolean;
}
