/*
 * Holds the wording and look of incidents: a label and tone for each incident type, the reasons
 * offered in the return form, and the labels of all known causes. The type table is keyed by the
 * incident's own union, so a new type won't compile until it has an entry here. The form's reasons
 * also feed the cause labels, so a reason added there is named everywhere without a second entry.
 */
import {
  BadgeDollarSign,
  CalendarX,
  CircleHelp,
  ClipboardX,
  Clock,
  Copy,
  type LucideIcon,
  PackageX,
  ThumbsDown,
  Undo2,
  UserX,
} from 'lucide-react';
import type { NovedadEntrega } from '@/deliverer/reports/incidents/deliveryIncidents';

/** `tone` is the class of the pill; `shape` stands before the word where that of the tone says something else. */
export const INCIDENT_TYPES: Record<
  NovedadEntrega['tipoNovedad'],
  { label: string; tone: string; shape?: string }
> = {
  PARCIAL: { label: 'Entrega Parcial', tone: 'waiting' },
  ANULADO: { label: 'Anulado', tone: 'moving', shape: 'var(--shape-refused)' },
  RECHAZADO: { label: 'Rechazado', tone: 'no' },
  NO_ENTREGADO: { label: 'No Entregado', tone: 'scheduled' },
  DEVOLUCION_MANUAL: { label: 'Devolución Manual', tone: 'preventive' },
};

/** In form order. */
export const RETURN_REASONS: readonly [code: string, label: string, Icon: LucideIcon][] = [
  ['PRODUCTO_DANADO', 'Producto dañado', PackageX],
  ['PRODUCTO_VENCIDO', 'Producto vencido', CalendarX],
  ['ERROR_PEDIDO', 'Error en el pedido', ClipboardX],
  ['CLIENTE_NO_SOLICITO', 'Cliente no lo solicitó', UserX],
  ['CALIDAD_INSATISFACTORIA', 'Calidad insatisfactoria', ThumbsDown],
  ['PRECIO_INCORRECTO', 'Precio incorrecto', BadgeDollarSign],
  ['ENTREGA_TARDIA', 'Entrega tardía', Clock],
  ['CAMBIO_OPINION', 'Cambio de opinión', Undo2],
  ['DUPLICADO', 'Pedido duplicado', Copy],
  ['OTRO', 'Otro motivo', CircleHelp],
];

/**
 * Built as a Map because the lookup also gets free text: on a plain object a word such as
 * 'constructor' would find an inherited property. 'DUPLICADO' gives 'Pedido duplicado', while
 * 'local cerrado' isn't a key and comes back unchanged. A code repeated further down would replace
 * the label taken from the form's reasons, so keep the codes distinct.
 */
const CAUSE_LABELS = new Map<string, string>([
  ...RETURN_REASONS.map(([code, label]) => [code, label] as const),
  ['OK', 'Sin novedad'],
  ['AVERIA_RUTA', 'Avería en ruta'],
  ['NO_EN_CAJA_PICKING', 'Faltante bodega'],
  ['NO_SALIO_BODEGA', 'No salió de bodega'],
  ['MAL_EMPACADO', 'Mal empacado'],
  ['CLIENTE_NO_PIDIO', 'Cliente no pidió'],
  ['CLIENTE_SIN_DINERO', 'No alcanza dinero'],
  ['CERRADO_AUSENTE', 'Cerrado/Ausente'],
  ['PRECIO_NO_ACORDADO', 'Precio no acordado'],
  ['ANULACION_DIRECTA', 'Anulación directa'],
  ['ENTREGA_PARCIAL', 'Entrega parcial'],
]);

/** Label of a cause code or return reason; any other text is its own label. */
export const incidentCauseLabel = (cause: string) => CAUSE_LABELS.get(cause) ?? cause;
