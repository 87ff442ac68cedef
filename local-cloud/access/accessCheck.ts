/*
 * Gathers the rows that the neighbouring modules export, once at load, and answers from them
 * whether a caller may list a collection, touch one document or handle a stored file. A document
 * request is split into collection and id, the rows for both are picked, and reading and writing
 * then go separate ways. Reading passes on one matching row, with fallbacks for the account
 * collections and the login. Writing first goes through refusals that no grant can outweigh, then
 * needs grants for the altered fields. What nothing allows is refused.
 */
import { readdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { isDeepStrictEqual } from 'node:util';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { AccessCheck, AccessRequest, Caller } from '../contract';
import type { AccessRow, FolderRow, Grant } from './check/accessRow';
import {
  ACCOUNT_COLLECTIONS,
  isOwnAccountDocument,
  isReadByLogin,
  readsAllAccounts,
} from './check/accountReading';
import { alteredFields, coversField, grantHolds, holdsKeys } from './check/conditions';
import { touchesFullAccess } from './check/fullAccess';
import { isSignInLink } from './check/signInLink';
import { findPerson, type ReadDocument } from './person';

/** What the subsystems' files export. */
interface SubsystemRights {
  accessRows?: readonly AccessRow[];
  folderRows?: readonly FolderRow[];
}

const folder = dirname(fileURLToPath(import.meta.url));
/**
 * A new module in this folder takes part just by exporting `accessRows` or `folderRows`. This
 * module has to leave itself out: importing itself while it still awaits here would never finish.
 */
const subsystems: SubsystemRights[] = await Promise.all(
  readdirSync(folder)
    .filter((file) => file.endsWith('.ts') && !['accessCheck.ts', 'person.ts'].includes(file))
    .filter((file) => !file.endsWith('.test.ts'))
    .map((file) => import(pathToFileURL(join(folder, file)).href)),
);

const folderRows = subsystems.flatMap((rights) => rights.folderRows ?? []);

/** Rows by collection; those with "*" in their path apart. */
const rowsByCollection = new Map<string, AccessRow[]>();
// Several modules may give rows for the same collection; they add up instead of replacing each
// other.
for (const row of subsystems.flatMap((rights) => rights.accessRows ?? [])) {
  const rows = rowsByCollection.get(row.collection);
  if (rows) rows.push(row);
  else rowsByCollection.set(row.collection, [row]);
}
const patterns = [...rowsByCollection]
  .filter(([collection]) => collection.includes('*'))
  .map(([collection, rows]) => ({
    form: new RegExp(`^${collection.replaceAll('*', '[^/]+')}$`),
    rows,
  }));

/**
 * An exact name wins, and patterns are then not consulted. Among patterns the first that fits
 * decides alone; their rows aren't merged.
 */
function rowsOf(collection: string): readonly AccessRow[] {
  const rows = rowsByCollection.get(collection);
  return rows ?? patterns.find(({ form }) => form.test(collection))?.rows ?? [];
}

/** Signed in with a password, by an account that has its entry and isn't switched off. */
function isSignedIn(caller: Caller | null, read: ReadDocument): boolean {
  const entry = caller && !caller.anonymous ? read(`auth_users/${caller.uid}`) : null;
  // Only an explicit `false` switches an account off; an entry without `active` counts as active.
  return entry !== null && entry.active !== false;
}

/** Whether the caller may read the row's documents, whatever they hold. */
function readsAll({ read: readers }: AccessRow, caller: Caller | null, read: ReadDocument) {
  if (typeof readers === 'object') {
    const person = findPerson(caller, read);
    // No document is known here, so a grant with conditions can't count; `readsThisOne` tries
    // those.
    return person !== null && readers.some((grant) => !grant.when && holdsKeys(grant, person));
  }
  return readers === 'everybody' || (readers === 'signedIn' && isSignedIn(caller, read));
}

function readsThisOne({ read: readers }: AccessRow, request: AccessRequest): boolean {
  if (typeof readers !== 'object') return false;
  const person = findPerson(request.caller, request.read);
  return person !== null && readers.some((grant) => grantHolds(grant, request, person));
}

function allowsReading(request: AccessRequest, rows: readonly AccessRow[]): boolean {
  const { path, caller, read } = request;
  if (rows.some((row) => readsAll(row, caller, read) || readsThisOne(row, request))) return true;
  const [collection = ''] = path.split('/');
  if (!caller || caller.anonymous) return false;
  const ownEntry = `auth_users/${caller.uid}`;
  // The own entry stays readable even when it is missing or switched off.
  if (path === ownEntry) return true;
  // The login's wider reading ends as soon as the account has an entry.
  if (!read(ownEntry)) return isReadByLogin(request);
  if (!ACCOUNT_COLLECTIONS.includes(collection)) return false;
  return (
    isSignedIn(caller, read) && (isOwnAccountDocument(request) || readsAllAccounts(caller, read))
  );
}

/** Devices read these once, and from then on what has a later `updatedAt` than the last that they saw. */
const FOLLOWED = ['pedidos', 'clientes_visitas', 'facturas_compra', 'clientes_comentarios'];

/** One document from the future would hide all later changes of its list from everybody. */
function isFromTheFuture({ path, before, after, storedAt = 0 }: AccessRequest): boolean {
  const [collection = ''] = path.split('/');
  if (!after || !FOLLOWED.includes(collection)) return false;
  // An unchanged `updatedAt` passes, whatever it says, so other fields of the document stay
  // editable. With `storedAt` 1000, a new value of 1000 passes and 1001 is refused.
  const isNew = !isDeepStrictEqual(before?.updatedAt, after.updatedAt);
  return isNew && readTimestampMillis(after.updatedAt) > storedAt;
}

function allowsWriting(request: AccessRequest, rows: readonly AccessRow[]): boolean {
  // Comes before the sign-in link, which would otherwise return early and skip this check.
  if (isFromTheFuture(request)) return false;
  if (isSignInLink(request)) return true;
  const { action, before, after, caller, read } = request;
  const person = findPerson(caller, read);
  if (!person || action === 'read') return false;
  const isGuarded = ({ guardsFullAccess }: AccessRow) =>
    !!guardsFullAccess &&
    !person.fullAccess &&
    touchesFullAccess(guardsFullAccess, request, person);
  // One guarded row is enough to refuse, even if grants of other rows would allow the write.
  if (rows.some(isGuarded)) return false;

  const grants = rows
    .flatMap((row): readonly Grant[] => row[action] ?? [])
    .filter((grant) => grantHolds(grant, request, person));
  if (grants.length === 0 || action === 'delete') return grants.length > 0;
  // Different grants may cover different fields: one for `a` and one for `b` together allow a
  // change of both. A write that alters nothing passes once any grant holds.
  return alteredFields(before, after).every((field) =>
    grants.some((grant) => coversField(grant, field)),
  );
}

/** Checks every read and write of a client by the rows of this folder. */
export const accessCheck: AccessCheck = {
  readsWhole(collection, caller, read) {
    if (ACCOUNT_COLLECTIONS.includes(collection)) return readsAllAccounts(caller, read);
    // Rows limited to certain ids say nothing about the rest of the collection, so they can't open
    // it whole.
    return rowsOf(collection).some((row) => !row.ids && readsAll(row, caller, read));
  },

  allows(request) {
    // The last slash separates the id, so "soporte_tickets/7/mensajes/3" gives the collection
    // "soporte_tickets/7/mensajes" and the id "3".
    const slash = request.path.lastIndexOf('/');
    const id = request.path.slice(slash + 1);
    const rows = rowsOf(request.path.slice(0, slash)).filter(
      ({ ids }) => ids?.includes(id) ?? true,
    );
    return request.action === 'read' ? allowsReading(request, rows) : allowsWriting(request, rows);
  },

  allowsFile({ action, path, contentType, size, caller, read }) {
    // The first folder that begins the path decides alone, so overlapping folders depend on the
    // order of the rows.
    const row = folderRows.find(({ folder }) => path.startsWith(folder));
    if (!row) return false;
    if (action === 'read') return isSignedIn(caller, read);
    const keys = row[action];
    if (!keys || !findPerson(caller, read)?.holdsAny(keys)) return false;
    if (action === 'delete') return true;
    // A file of exactly `maxBytes` still passes; without that limit the size is compared with
    // itself.
    return contentType.startsWith(row.contentType ?? '') && size <= (row.maxBytes ?? size);
  },
};
