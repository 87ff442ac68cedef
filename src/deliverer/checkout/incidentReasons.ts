/*
 * Holds the fixed choices for a stop that isn't delivered and for lines that fall short. The kind
 * of incident selects the dialog's texts, the final state and the list of reasons; the chosen
 * reason then gives each line of the record its cause and its remark. The separate list for short
 * lines leaves out 'OK' and 'CERRADO_AUSENTE'.
 */
import type { CausaNovedad, EstadoFinalEntrega } from '@/core/records/registroEntrega';

/** 'REENVIO' sends the order out again, 'ANULAR' gives it up. */
export type IncidentKind = 'REENVIO' | 'ANULAR';

export interface IncidentReason {
  /**
   * Shown as the choice and also written into the record, both in `observaciones` and on each
   * line. Several labels share one cause, so the label is what tells them apart: a closed shop and
   * a wrong address are both 'CERRADO_AUSENTE'.
   */
  label: string;
  cause: CausaNovedad;
}

export interface IncidentKindTexts {
  title: string;
  confirmText: string;
  /**
   * Goes into the record as it stands, without a look at the units.
   */
  estadoFinal: EstadoFinalEntrega;
  /** First word of the record's `observaciones`. */
  word: 'Reprogramación' | 'Anulación';
  /** In dialog order. */
  reasons: readonly IncidentReason[];
}

/**
 * Typed as a full Record, so a new IncidentKind doesn't compile until it has its texts here.
 */
export const incidentKinds: Readonly<Record<IncidentKind, IncidentKindTexts>> = {
  REENVIO: {
    title: 'Reportar Reenvío',
    confirmText: '¿Confirmar Reprogramación?',
    estadoFinal: 'NO_ENTREGADO',
    word: 'Reprogramación',
    reasons: [
      { label: 'Local Cerrado', cause: 'CERRADO_AUSENTE' },
      { label: 'Cliente Ausente / No Contesta', cause: 'CERRADO_AUSENTE' },
      { label: 'Cliente Sin Dinero', cause: 'CLIENTE_SIN_DINERO' },
      { label: 'Dirección Errada / No Ubicada', cause: 'CERRADO_AUSENTE' },
      { label: 'Falta de Tiempo / Tráfico', cause: 'AVERIA_RUTA' },
      { label: 'Lluvia / Clima', cause: 'AVERIA_RUTA' },
      { label: 'Vehículo Varado', cause: 'AVERIA_RUTA' },
    ],
  },
  ANULAR: {
    title: 'Anular Pedido',
    confirmText: '¿Confirmar Anulación?',
    estadoFinal: 'RECHAZADO',
    word: 'Anulación',
    reasons: [
      { label: 'Cliente Desiste del Pedido', cause: 'CLIENTE_NO_PIDIO' },
      { label: 'Local Cerrado', cause: 'CERRADO_AUSENTE' },
      { label: 'Cliente Sin Dinero', cause: 'CLIENTE_SIN_DINERO' },
      { label: 'Pedido Duplicado', cause: 'CLIENTE_NO_PIDIO' },
      { label: 'Precio no Acordado', cause: 'PRECIO_NO_ACORDADO' },
      { label: 'Pedido Mal Generado', cause: 'MAL_EMPACADO' },
      { label: 'Cliente Compró a Competencia', cause: 'CLIENTE_NO_PIDIO' },
    ],
  },
};

/** Why a line is delivered short, in the order of the choice. */
export const SHORT_LINE_CAUSES: readonly CausaNovedad[] = [
  'CLIENTE_SIN_DINERO',
  'NO_SALIO_BODEGA',
  'MAL_EMPACADO',
  'AVERIA_RUTA',
  'CLIENTE_NO_PIDIO',
  'PRECIO_NO_ACORDADO',
];
