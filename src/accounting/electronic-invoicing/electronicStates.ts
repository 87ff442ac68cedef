/*
 * Translates the states of sale invoices and support documents into the label, colours and shape
 * of a badge, and tells which invoices can be refreshed and which support documents count as
 * accepted. States that mean much the same to the user share one look and differ only in their
 * label.
 */
import type {
  DocumentoSoporteAlegra,
  FacturaVentaElectronica,
} from '@/accounting/electronic-invoicing/alegraRecords';

export interface StateBadge {
  label: string;
  background: string;
  color: string;
  /** The shape in front of the word: one of the sheet's `--shape-…`. */
  shape: 'moving' | 'watch' | 'planned' | 'done' | 'refused';
}

/**
 * `as const` keeps each shape a literal; as a plain string it wouldn't fit the union in StateBadge
 * once spread into a badge.
 */
const PENDING = { background: '#dbeafe', color: '#1d4ed8', shape: 'moving' } as const;
const ISSUED = { background: '#d1fae5', color: '#047857', shape: 'done' } as const;
const FAILED = { background: '#fee2e2', color: '#b91c1c', shape: 'refused' } as const;

/**
 * Serves both the provider's error state and any state the map doesn't know.
 */
const INTEGRATION_ERROR: StateBadge = { label: 'Error de integración', ...FAILED };

/**
 * The keys are the states as stored, so a changed key would turn that state's badge into the
 * integration error.
 */
const ELECTRONIC_INVOICE_STATES = new Map<string, StateBadge>([
  ['ESPERANDO_VINCULACION', { label: 'Esperando factura en Alegra', ...PENDING }],
  ['PREPARANDO', { label: 'Preparando', ...PENDING }],
  ['ENVIANDO_ALEGRA', { label: 'Enviando', ...PENDING }],
  [
    'ENVIO_INCIERTO',
    { label: 'Verificar envío', background: '#fef3c7', color: '#a16207', shape: 'watch' },
  ],
  [
    'BORRADOR_ALEGRA',
    { label: 'Borrador', background: '#e2e8f0', color: '#475569', shape: 'planned' },
  ],
  ['EMISION_PENDIENTE', { label: 'Pendiente de emitir', ...PENDING }],
  ['EMITIDA', { label: 'Emitida', ...ISSUED }],
  ['RECHAZADA', { label: 'Rechazada', ...FAILED }],
  ['ANULADA', { label: 'Anulada', background: '#f1f5f9', color: '#64748b', shape: 'refused' }],
  ['ERROR_ALEGRA', INTEGRATION_ERROR],
]);

/**
 * A state without an entry shows as an error, so it is noticed and doesn't break the list.
 */
export const invoiceBadge = ({ estadoIntegracion }: FacturaVentaElectronica): StateBadge =>
  ELECTRONIC_INVOICE_STATES.get(estadoIntegracion) ?? INTEGRATION_ERROR;

/** The provider knows it, or is about to. */
export const isRefreshable = ({ alegraId, estadoIntegracion }: FacturaVentaElectronica): boolean =>
  Boolean(alegraId) || estadoIntegracion === 'ESPERANDO_VINCULACION';

export const ACCEPTED_SUPPORT_BADGE: StateBadge = { label: 'Emitido', ...ISSUED };

const ACCEPTED_SUPPORT_STATES = ['STAMPED_AND_ACCEPTED', 'STAMPED_AND_ACCEPTED_WITH_OBSERVATIONS'];

/**
 * Upper and lower case don't matter. A missing status becomes the text "UNDEFINED", which isn't in
 * the list, so it counts as not accepted.
 */
export const isAcceptedSupport = ({ emissionStatus }: DocumentoSoporteAlegra): boolean =>
  ACCEPTED_SUPPORT_STATES.includes(String(emissionStatus).toUpperCase());
