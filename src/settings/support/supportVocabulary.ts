/*
 * Holds the choices, labels, colours and limits of the support screens. The tables are typed by
 * the stored unions, so a new status, priority or notification type does not compile until it has
 * a row. Stored text may still hold something else, which is why callers get lookups made by
 * `rowFinder`, each with a fallback row, and not the tables themselves.
 */
import type {
  KnownIssueStatus,
  SupportNotificationType,
  SupportPriority,
  SupportTicketStatus,
} from '@/settings/support/supportRecords';

export interface SupportColors {
  /** Text colour. */
  color: string;
  background: string;
}

export interface SupportStyle extends SupportColors {
  label: string;
}

/** Of the icon of both support screens. */
export const SUPPORT_COLOR = '#0f766e';

/**
 * `satisfies` checks each tone but keeps the key names, so taking out a tone that doesn't exist
 * fails to compile.
 */
export const SUPPORT_TONES = {
  red: { color: '#991b1b', background: '#fee2e2' },
  blue: { color: '#1d4ed8', background: '#dbeafe' },
  amber: { color: '#92400e', background: '#fef3c7' },
  green: { color: '#166534', background: '#dcfce7' },
  grey: { color: '#475569', background: '#e2e8f0' },
} satisfies Record<string, SupportColors>;
const { red, blue, amber, green, grey } = SUPPORT_TONES;

export const SUPPORT_MODULES: readonly string[] = [
  'Clientes',
  'Pedidos',
  'Rutas',
  'Inventario',
  'KPI',
  'Reportes',
  'Facturacion',
  'Usuarios',
  'Ajustes',
  'Otro',
];
export const SUPPORT_REQUEST_TYPES: readonly string[] = [
  'Incidente',
  'Ajuste funcional',
  'Capacitacion',
  'Consulta operativa',
];
export const SUPPORT_IMPACT_SCOPES: readonly string[] = [
  'Solo mi usuario',
  'Un cliente puntual',
  'Una ruta o zona',
  'Varios usuarios',
  'Impacto global',
];
/**
 * In these lists a wrong entry fails to compile, but a forgotten one does not, unlike in the
 * tables below.
 */
export const SUPPORT_PRIORITIES: readonly SupportPriority[] = ['Alta', 'Media', 'Baja'];
export const SUPPORT_TICKET_STATUSES: readonly SupportTicketStatus[] = [
  'ABIERTO',
  'EN_PROCESO',
  'EN_ESPERA',
  'RESUELTO',
  'CERRADO',
];
export const KNOWN_ISSUE_STATUSES: readonly KnownIssueStatus[] = [
  'INVESTIGANDO',
  'MONITOREANDO',
  'MITIGADO',
  'RESUELTO',
];

const SUPPORT_STATUS_STYLES: Readonly<Record<SupportTicketStatus, SupportStyle>> = {
  ABIERTO: { label: 'Abierto', ...red },
  EN_PROCESO: { label: 'En proceso', ...blue },
  EN_ESPERA: { label: 'En espera', ...amber },
  RESUELTO: { label: 'Resuelto', ...green },
  CERRADO: { label: 'Cerrado', ...grey },
};

/**
 * Colours only: `priorityStyle` takes the label from the stored text.
 */
const SUPPORT_PRIORITY_STYLES: Readonly<Record<SupportPriority, SupportColors>> = {
  Alta: red,
  Media: amber,
  Baja: green,
};

const KNOWN_ISSUE_STATUS_STYLES: Readonly<Record<KnownIssueStatus, SupportStyle>> = {
  INVESTIGANDO: { label: 'Investigando', ...red },
  MONITOREANDO: { label: 'Monitoreando', ...blue },
  MITIGADO: { label: 'Mitigado', ...amber },
  RESUELTO: { label: 'Resuelto', ...green },
};

/**
 * In STATUS the colour must follow the spread: it replaces grey's `#475569`, while grey's
 * background stays.
 */
const SUPPORT_NOTIFICATION_STYLES: Readonly<Record<SupportNotificationType, SupportStyle>> = {
  NEW_TICKET: { label: 'Nuevo ticket', color: SUPPORT_COLOR, background: '#ccfbf1' },
  ACK: { label: 'Recibido', ...blue },
  ASSIGNED: { label: 'Asignación', color: '#7c3aed', background: '#ede9fe' },
  COMMENT: { label: 'Seguimiento', color: SUPPORT_COLOR, background: '#ecfeff' },
  RESOLVED: { label: 'Resuelto', ...green },
  REOPENED: { label: 'Reabierto', ...amber },
  KNOWN_ISSUE: { label: 'Incidencia', ...red },
  STATUS: { label: 'Estado', ...grey, color: '#334155' },
};

const SLA_HOURS_BY_PRIORITY: Readonly<Record<SupportPriority, number>> = {
  Alta: 8,
  Media: 24,
  Baja: 72,
};

/** Per ticket form and per comment. */
export const SUPPORT_MAX_FILES = 5;
/** 15 MB. */
export const SUPPORT_MAX_FILE_BYTES = 15_728_640;

/** Finds the row of a stored text, which may be none of the table's. */
function rowFinder<Row>(table: Readonly<Record<string, Row>>, fallback: Row) {
  // Built once per table. A map finds the table's own keys only, whereas indexing the object with
  // a text such as `constructor` would find an inherited member.
  const rows = new Map(Object.entries(table));
  // Spaces around the key don't matter, but case does: for the hours, ` Alta ` gives 8, while
  // `alta` falls back to Media's 24.
  return (key: string): Row => rows.get(key.trim()) ?? fallback;
}

export const slaHoursForPriority = rowFinder(SLA_HOURS_BY_PRIORITY, SLA_HOURS_BY_PRIORITY.Media);
/**
 * An unknown status looks like an open ticket.
 */
export const ticketStatusStyle = rowFinder(SUPPORT_STATUS_STYLES, SUPPORT_STATUS_STYLES.ABIERTO);
export const knownIssueStyle = rowFinder(
  KNOWN_ISSUE_STATUS_STYLES,
  KNOWN_ISSUE_STATUS_STYLES.INVESTIGANDO,
);
export const notificationStyle = rowFinder(
  SUPPORT_NOTIFICATION_STYLES,
  SUPPORT_NOTIFICATION_STYLES.STATUS,
);
const priorityColors = rowFinder(SUPPORT_PRIORITY_STYLES, SUPPORT_PRIORITY_STYLES.Media);

/**
 * An empty priority reads `Media`. An unknown one keeps its own text but takes Media's amber:
 * `Urgente` is shown as `Urgente` on `#fef3c7`.
 */
export const priorityStyle = (priority: string): SupportStyle => ({
  label: priority || 'Media',
  ...priorityColors(priority),
});
