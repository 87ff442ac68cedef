/*
 * Prepares incidents for the report: turns them into rows with display texts, filters those rows,
 * and counts figures over a list. `toIncidentRows` comes first, since the filters rely on the
 * `day` and `searchText` that it adds. The figures need neither, so they take plain incidents as
 * well as rows. Order is kept throughout, so rows stay sorted as the incidents came.
 */
import { readCalendarDate } from '@/core/calendar/calendarDates';
import { formatDay, formatMoment } from '@/core/formatting/dateFormats';
import { readOnce } from '@/core/functions/readOnce';
import type { Cliente } from '@/core/records/cliente';
import {
  findUserByIdentifier,
  getUserDisplayName,
  type UserIdentity,
} from '@/core/users/userNames';
import { buildClientIndex, findClient } from '@/deliverer/home/clientDeliveryInfo';
import type { NovedadEntrega } from '@/deliverer/reports/incidents/deliveryIncidents';

/** An incident with the texts that the table shows. */
export interface IncidentRow extends NovedadEntrega {
  /** Local day, YYYY-MM-DD; '' without a date. */
  day: string;
  /**
   * This and the other display texts are '-' when nothing is known.
   */
  dayText: string;
  timeText: string;
  deliverer: string;
  facturaNum: string;
  barrio: string;
  /** In lower case, a line for each text that is searched. */
  searchText: string;
}

export function toIncidentRows(
  incidents: readonly NovedadEntrega[],
  clientes: readonly Cliente[],
  users: readonly UserIdentity[],
): IncidentRow[] {
  const clients = buildClientIndex(clientes);
  const dayTextOf = readOnce((day: string) => formatDay(day) || '-');
  // An identifier that matches no user is shown as it stands, which also suits a name typed by
  // hand.
  const nameOf = readOnce((person: string) => {
    const user = findUserByIdentifier(users, person);
    return user ? getUserDisplayName(user) : person || '-';
  });
  return incidents.map((incident) => {
    const { fecha, pedidoRef: order } = incident;
    // The incident's own client id goes first; the order's helps when that one is missing or
    // unknown.
    const client = findClient(clients, incident.clienteId) ?? findClient(clients, order?.clienteId);
    const day = readCalendarDate(fecha);
    const dayText = dayTextOf(day);
    // A date stored without a time reads as midnight, so it shows '-' rather than an hour that
    // nobody recorded.
    const timeText = (incident.hasTime && formatMoment(fecha, 'clock')) || '-';
    // Without an invoice number the end of the order id stands in: 'pedido123456' shows as
    // '123456'.
    const facturaNum = order?.facturaNum || incident.pedidoId?.slice(-6) || '-';
    // The line breaks in `searchText` keep a search from matching across the end of one text and
    // the start of the next.
    return {
      ...incident,
      day,
      dayText,
      timeText,
      facturaNum,
      deliverer: nameOf(incident.entregadorNombre ?? ''),
      barrio: order?.barrio || client?.barrio || '-',
      searchText: [incident.clienteNombre, dayText, timeText, facturaNum].join('\n').toLowerCase(),
    };
  });
}

/**
 * Tabs overlap: a partial manual return is under both 'PARCIALES' and 'MANUALES'. The first entry
 * must stay the one that holds everything, as `filterIncidents` falls back on it.
 */
export const INCIDENT_TABS = [
  { id: 'TODOS', label: 'Todos', holds: () => true },
  { id: 'PARCIALES', label: 'Parciales', holds: (row) => row.tipoNovedad === 'PARCIAL' },
  { id: 'RECHAZADOS', label: 'Rechazados', holds: (row) => row.tipoNovedad === 'RECHAZADO' },
  {
    id: 'NO_ENTREGADOS',
    label: 'No entregados',
    holds: (row) => row.tipoNovedad === 'NO_ENTREGADO',
  },
  {
    id: 'POR_ESTADO',
    label: 'Por estado',
    holds: (row) => row.fuenteOrigen === 'CAMBIO_ESTADO_PEDIDO',
  },
  { id: 'MANUALES', label: 'Manuales', holds: (row) => row.origen === 'MANUAL' },
] as const satisfies readonly { id: string; label: string; holds(row: IncidentRow): boolean }[];

export interface IncidentFilters {
  /** YYYY-MM-DD; '' for no bound. */
  start: string;
  /**
   * The end day itself is included.
   */
  end: string;
  /** '' for both origins. */
  origin: string;
  search: string;
  tab: (typeof INCIDENT_TABS)[number]['id'];
}

export const NO_FILTERS: IncidentFilters = {
  start: '',
  end: '',
  origin: '',
  search: '',
  tab: 'TODOS',
};

/** An incident without a date passes every range. */
export function filterIncidents(
  rows: readonly IncidentRow[],
  { start, end, origin, search, tab }: IncidentFilters,
): IncidentRow[] {
  const sought = search.toLowerCase();
  const { holds } = INCIDENT_TABS.find(({ id }) => id === tab) ?? INCIDENT_TABS[0];
  // Days written YYYY-MM-DD sort as text in date order. An empty start is below every day and
  // needs no check, but an empty end would shut out all of them. The conditions are joined, so a
  // row must pass each one.
  return rows.filter(
    (row) =>
      (!row.day || (row.day >= start && (!end || row.day <= end))) &&
      (!origin || row.origen === origin) &&
      row.searchText.includes(sought) &&
      holds(row),
  );
}

export function incidentFigures(incidents: readonly NovedadEntrega[]) {
  const count = (...types: NovedadEntrega['tipoNovedad'][]) =>
    incidents.filter(({ tipoNovedad }) => types.includes(tipoNovedad)).length;
  const affected = incidents.reduce((sum, { montoAfectado }) => sum + montoAfectado, 0);
  const invoiced = incidents.reduce((sum, { montoOriginal }) => sum + montoOriginal, 0);
  const causes = new Map<string, number>();
  for (const { causas } of incidents) {
    for (const cause of causas) causes.set(cause, (causes.get(cause) ?? 0) + 1);
  }
  // The rate is text with one decimal: 25 affected of 200 gives '12.5', and '0' stands in when
  // nothing was invoiced, which avoids dividing by zero. Causes with equal counts keep the order
  // in which they were first met.
  return {
    total: incidents.length,
    partial: count('PARCIAL'),
    failed: count('RECHAZADO', 'ANULADO', 'NO_ENTREGADO'),
    fromDeliveries: incidents.filter(({ origen }) => origen === 'ENTREGA').length,
    /** Pesos. */
    affected,
    /** Percent of the invoiced value. */
    affectedRate: invoiced ? ((affected / invoiced) * 100).toFixed(1) : '0',
    /** The five most frequent, each with its count. */
    topCauses: [...causes].sort(([, a], [, b]) => b - a).slice(0, 5),
  };
}
