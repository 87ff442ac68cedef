/*
 * Turns stored mailbox records into entries that carry the values a list needs, and then filters
 * and counts those entries without working anything out again. Bank notices are dropped on
 * conversion, so filters and counts never meet them. Searching relies on entry texts and search
 * terms being normalized by the same function.
 */
import {
  type FacturaElectronicaInbox,
  type InboxDocumentType,
  type InboxState,
  inboxDocumentType,
  type MailboxAddresses,
} from '@/accounting/mailbox/inboxRecord';
import { readInboxTotal } from '@/accounting/mailbox/inboxTotal';
import { toISODateString } from '@/core/calendar/calendarDates';
import { formatDay, readShownDate } from '@/core/formatting/dateFormats';
import { stripAccents } from '@/core/text/foldText';

export const INBOX_PAGE_SIZES = [20, 40, 60, 80, 200] as const;

/** Banks and wallets write to the same mailboxes; their notices are no supplier documents. */
const BANK_SENDER_FRAGMENTS = [
  'bancolombia',
  'davivienda',
  'bancodavivienda',
  'banco davivienda',
  'falabella',
  'banco falabella',
  'nequi',
  'daviplata',
  'scotiabank',
  'colpatria',
  'bbva',
  'banco de bogota',
  'bancodebogota',
  'banco popular',
  'banco caja social',
  'av villas',
  'occidente',
  'itau',
  'tuya',
  'rappi pay',
];

/** A record with all that lists and filters ask of it, worked out once. */
export interface InboxEntry {
  record: FacturaElectronicaInbox;
  /**
   * Whatever the record holds, or PENDIENTE when that is empty. An unknown state is found only
   * under TODAS.
   */
  state: string;
  type: InboxDocumentType | null;
  /** Local, YYYY-MM-DD; "" without a date. */
  day: string;
  /** Pesos; 0 when it is still to be read. */
  total: number;
  searchText: string;
}

export interface InboxFilter {
  state: InboxState | 'TODAS';
  type: InboxDocumentType | 'TODOS';
  search: string;
  /** YYYY-MM-DD, both included; "" for no limit. */
  start: string;
  end: string;
}

const normalizeSearchText = (text: string): string => stripAccents(text.toLowerCase());

export const formatInboxDate = (value: unknown): string => formatDay(value) || '-';

/** Null for a bank's notice, which is shown nowhere. */
export function toInboxEntry(
  record: FacturaElectronicaInbox,
  mailboxes: MailboxAddresses,
): InboxEntry | null {
  // This text serves both the bank check and the search. Bank fragments must therefore be written
  // in lower case without accents: "Banco de Bogotá" is compared as "banco de bogota".
  const mail = normalizeSearchText(
    [record.asuntoCorreo, record.remitenteCorreo, ...(record.attachmentNames ?? [])].join(' '),
  );
  if (BANK_SENDER_FRAGMENTS.some((fragment) => mail.includes(fragment))) return null;
  // Supplier fields are left out of the bank check, so a bank's name in them alone doesn't drop a
  // record.
  const invoice = [record.proveedorNombre, record.proveedorNit, record.numeroFactura].join(' ');
  return {
    record,
    state: record.estado || 'PENDIENTE',
    type: inboxDocumentType(record, mailboxes),
    day: toISODateString(
      readShownDate(record.receivedAt || record.createdAt || record.fechaFactura),
    ),
    total: readInboxTotal(record),
    searchText: `${normalizeSearchText(invoice)} ${mail}`,
  };
}

export function filterInbox(entries: readonly InboxEntry[], filter: InboxFilter): InboxEntry[] {
  const { start, end } = filter;
  const search = normalizeSearchText(filter.search);
  // Days in YYYY-MM-DD sort as text just as they do in time. An entry without a date passes only
  // when both limits are empty; an empty start alone lets any dated entry through.
  const isInRange = (day: string) =>
    (!start && !end) || (day !== '' && day >= start && (!end || day <= end));
  return entries.filter(
    ({ state, type, day, searchText }) =>
      (filter.state === 'TODAS' || state === filter.state) &&
      (filter.type === 'TODOS' || type === filter.type) &&
      isInRange(day) &&
      searchText.includes(search),
  );
}

/**
 * Counts in the list it is given, so a filtered list gives a filtered count.
 */
export const countInState = (entries: readonly InboxEntry[], state: InboxState): number =>
  entries.filter((entry) => entry.state === state).length;
