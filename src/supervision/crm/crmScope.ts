// Which of the CRM's records somebody sees.

import type { CrmActividad, CrmCotizacion, CrmOportunidad } from '@/core/records/crmRecords';
import { distinctTexts } from '@/core/text/trimmedText';
import { normalizeIdentifier } from '@/core/users/userNames';
import type { CrmActor } from '@/supervision/crm/crmWriteContext';

/** No scope at all is written as null. */
export interface CrmScope {
  /** As the host gave them, trimmed and sorted: queries tell upper from lower case. */
  asked: { clientIds: string[]; userIds: string[] };
  /** These two are in lower case. */
  clientIds: ReadonlySet<string>;
  userIds: ReadonlySet<string>;
}

/** What a supervisor looks at: the own records, or all the others. */
export type ScopeMode = 'MINE' | 'TEAM';

/** The fields of opportunities and activities that name a client or a user. */
export type CrmScopedRecord = Partial<
  Pick<
    CrmOportunidad,
    | 'cliente_id'
    | 'clienteId'
    | 'owner_id'
    | 'ownerId'
    | 'owner'
    | 'ownerNombre'
    | 'createdById'
    | 'created_by_id'
    | 'createdByNombre'
    | 'created_by_nombre'
  > &
    Pick<CrmActividad, 'owner_nombre'>
>;

const toKeys = (values: readonly unknown[]) => values.map(normalizeIdentifier).filter(Boolean);

/** Null when neither list names anybody. */
export function buildCrmScope(
  clients: readonly string[],
  users: readonly string[],
): CrmScope | null {
  const asked = { clientIds: distinctTexts(clients).sort(), userIds: distinctTexts(users).sort() };
  if (!asked.clientIds.length && !asked.userIds.length) return null;
  return { asked, clientIds: new Set(toKeys(clients)), userIds: new Set(toKeys(users)) };
}

function isRecordInScope(record: CrmScopedRecord, scope: CrmScope | null): boolean {
  return (
    scope === null ||
    scope.clientIds.has(normalizeIdentifier(record.cliente_id || record.clienteId)) ||
    scope.userIds.has(normalizeIdentifier(record.owner_id || record.ownerId)) ||
    scope.userIds.has(normalizeIdentifier(record.createdById || record.created_by_id))
  );
}

/** Fields by which a record can be somebody's own, with what they hold then. */
export const namingFields = ({ id, nombre }: CrmActor): Record<string, string[]> => ({
  owner_id: distinctTexts([id]),
  createdById: distinctTexts([id]),
  owner: distinctTexts([nombre]),
  owner_nombre: distinctTexts([nombre]),
});

/** The owner decides; the creator only on a record without an owner. */
function isOwnRecord(record: CrmScopedRecord, actor: CrmActor): boolean {
  const owners = toKeys([
    record.owner_id,
    record.ownerId,
    record.owner_nombre,
    record.ownerNombre,
    record.owner,
  ]);
  const named = owners.length
    ? owners
    : toKeys([
        record.createdById,
        record.created_by_id,
        record.createdByNombre,
        record.created_by_nombre,
      ]);
  return toKeys([actor.id, actor.nombre]).some((key) => named.includes(key));
}

/** `mode` is null for everybody but a supervisor. */
export function visibleRecords<T extends CrmScopedRecord>(
  records: T[],
  scope: CrmScope | null,
  mode: ScopeMode | null,
  actor: CrmActor,
): T[] {
  if (!scope && !mode) return records;
  return records.filter(
    (record) =>
      isRecordInScope(record, scope) && (!mode || isOwnRecord(record, actor) === (mode === 'MINE')),
  );
}

export function visibleQuotes(
  quotes: CrmCotizacion[],
  scope: CrmScope | null,
  opportunities: CrmOportunidad[],
): CrmCotizacion[] {
  if (!scope) return quotes;
  const opportunityIds = new Set(opportunities.map(({ id }) => id));
  return quotes.filter(
    (quote) =>
      scope.clientIds.has(normalizeIdentifier(quote.cliente_id)) ||
      opportunityIds.has(quote.oportunidad_id?.trim() ?? ''),
  );
}
