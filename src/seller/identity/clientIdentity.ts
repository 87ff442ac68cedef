import { isRecord } from '@/core/documents/fieldKinds';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { stripAccents } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';

// Records name a client by id, code, tax number or name, under many field names. Two records mean the same client when
// their alias lists meet. Lists hold no repeats.

const OTHER_CODE_FIELDS = [
  'codigoCliente',
  'codigo_cliente',
  'nit',
  'clienteNit',
  'nitCliente',
  'nit_cliente',
  'documentoCliente',
  'documento_cliente',
];
const DOCUMENT_NUMBER_FIELDS = ['numeroDocumentoCliente', 'numero_documento_cliente'];

export const CLIENT_ALIAS_FIELDS = [
  'id',
  'codigo',
  'clienteId',
  'cliente_id',
  'clienteCodigo',
  'cliente_codigo',
  'nit',
  'clienteNit',
  'documento',
  'numero_documento',
];
export const ORDER_ALIAS_FIELDS = [
  ...['clienteId', 'cliente_id', 'ClienteId', 'clienteCodigo', 'cliente_codigo'],
  ...OTHER_CODE_FIELDS,
  ...DOCUMENT_NUMBER_FIELDS,
];
export const VISIT_ALIAS_FIELDS = [
  ...['clienteId', 'clienteCodigo', 'cliente_codigo', 'cliente_id', 'clientId', 'codigo'],
  ...OTHER_CODE_FIELDS,
];
const ENTRY_ALIAS_FIELDS = [
  ...['cliente_id', 'clienteId', 'ClienteId', 'clienteCodigo', 'cliente_codigo', 'id', 'codigo'],
  ...OTHER_CODE_FIELDS,
  ...DOCUMENT_NUMBER_FIELDS,
];
const HISTORY_ALIAS_FIELDS = [
  'clienteId',
  'clienteCodigo',
  'cliente_id',
  'ClienteId',
  'codigoCliente',
  'nit',
  'clienteNit',
];
/** Of the record `cliente` inside an order, a visit or a route entry. */
export const NESTED_ALIAS_FIELDS = ['id', 'codigo', 'nit'];

export const CLIENT_NAME_FIELDS = ['nombre_negocio', 'nombre'];
export const RECORD_NAME_FIELDS = [
  'clienteNombre',
  'nombreCliente',
  'razonSocial',
  'razon_social',
  'negocio',
];
const ENTRY_NAME_FIELDS = [
  ...['cliente', 'clienteNombre', 'nombreCliente', 'nombre_negocio', 'nombre'],
  ...['razonSocial', 'razon_social', 'negocio'],
];

/** What the record holds under these fields, in their order; nothing of anything that is no record. */
export function presentValues(record: unknown, fields: readonly string[]): unknown[] {
  const values: unknown[] = [];
  if (!isRecord(record)) return values;
  for (const field of fields) {
    const value = record[field];
    if (value !== undefined && value !== null && value !== '') values.push(value);
  }
  return values;
}

/** The values of a record's own fields, followed by those of the client inside it. */
const withNested = (record: unknown, fields: readonly string[], nested: readonly string[]) =>
  presentValues(record, fields).concat(presentValues(isRecord(record) && record.cliente, nested));

/** Records of the commercial index carry their aliases and names as lists. */
function indexedValues(record: unknown, field: 'clientIdentifiers' | 'clientNames'): unknown[] {
  const values = isRecord(record) && record[field];
  return Array.isArray(values) ? values : [];
}

const distinct = (keys: readonly string[]) => [...new Set(keys)].filter(Boolean);

/** Trimmed, upper case; '' for a missing value. */
export const normalizeClientKey = (value: unknown): string => toTrimmedText(value).toUpperCase();

/** Trimmed, upper case, without accents. */
export const normalizeChannel = (channel: unknown): string =>
  stripAccents(normalizeClientKey(channel));

/** A name for comparison: letters, digits and single blanks, without accents, upper case. */
const normalizeClientName = (value: unknown): string =>
  normalizeChannel(value)
    .replace(/[^A-Z0-9]+/g, ' ')
    .trim();

/** Each value and, where it differs, its letters and digits alone. */
export function expandClientAliases(...values: unknown[]): string[] {
  const aliases = new Set<string>();
  for (const value of values) {
    const key = normalizeClientKey(value);
    if (!aliases.has(key)) aliases.add(key).add(key.replace(/[^A-Z0-9]/g, ''));
  }
  aliases.delete('');
  return [...aliases];
}

export const clientAliases = (client: object): string[] =>
  expandClientAliases(...presentValues(client, CLIENT_ALIAS_FIELDS));

const recordAliases = (record: object, fields: readonly string[]) =>
  expandClientAliases(
    ...indexedValues(record, 'clientIdentifiers'),
    ...withNested(record, fields, NESTED_ALIAS_FIELDS),
  );

/** Of a stored order or one of the commercial index. */
export const orderClientAliases = (order: object): string[] =>
  recordAliases(order, ORDER_ALIAS_FIELDS);

/** Of a stored visit or one of the commercial index. */
export const visitClientAliases = (visit: object): string[] =>
  recordAliases(visit, VISIT_ALIAS_FIELDS);

/** The entry of a route, or a bare code. */
export function routeEntryClientAliases(entry: unknown): string[] {
  if (typeof entry === 'string' || typeof entry === 'number') return expandClientAliases(entry);
  return expandClientAliases(...withNested(entry, ENTRY_ALIAS_FIELDS, NESTED_ALIAS_FIELDS));
}

/** A record in the place of a name would give every client the same one, "OBJECT OBJECT". */
const nameKeys = (names: readonly unknown[]) =>
  distinct(names.filter((name) => typeof name !== 'object').map(normalizeClientName));

/** Of an order or a visit, stored or from the commercial index. */
export const recordClientNames = (record: object): string[] =>
  nameKeys([
    ...indexedValues(record, 'clientNames'),
    ...withNested(record, RECORD_NAME_FIELDS, CLIENT_NAME_FIELDS),
  ]);

export const routeEntryClientNames = (entry: unknown, client?: object): string[] =>
  nameKeys([
    ...presentValues(entry, ENTRY_NAME_FIELDS),
    ...presentValues(client, CLIENT_NAME_FIELDS),
  ]);

/** As written only: "C-1" and "C1" stay two clients in an order history. */
export const selectedClientAliases = (clientId: string, client?: Cliente): string[] =>
  distinct([clientId, client?.codigo, client?.id, client?.nit].map(normalizeClientKey));

/** In any state, voided orders too. */
export function filterOrdersByClientAliases(
  orders: readonly Pedido[],
  aliases: readonly string[],
): Pedido[] {
  const wanted = new Set(distinct(aliases.map(normalizeClientKey)));
  if (wanted.size === 0) return [];
  const isWanted = (value: unknown) => wanted.has(normalizeClientKey(value));
  return orders.filter((order) =>
    withNested(order, HISTORY_ALIAS_FIELDS, NESTED_ALIAS_FIELDS).some(isWanted),
  );
}
