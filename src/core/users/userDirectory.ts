import {
  collection,
  doc,
  documentId,
  getDoc,
  getDocs,
  limit,
  onSnapshot,
  orderBy,
  type Query,
  type QuerySnapshot,
  query,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { readWhereIn } from '@/core/documents/readWhereIn';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { keepTrying } from '@/core/live/reachability';
import { createNewsFilter } from '@/core/live/snapshotNews';
import { distinctTexts } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import type {
  UserListOptions,
  UserResult,
  Usuario,
  UsuarioSecreto,
} from '@/core/users/userRecords';

const PROFILES = 'usuarios';
const SECRETS = 'usuarios_secretos';

const spanish = new Intl.Collator('es', { sensitivity: 'base' });

/** Order of user lists: numbers by value, texts in Spanish without regard to case and accents, else by time. */
function compareFieldValues(a: unknown, b: unknown): number {
  if (typeof a === 'number' && typeof b === 'number') return a - b;
  if (typeof a === 'string' && typeof b === 'string') return spanish.compare(a, b);
  const [timeA, timeB] = [readTimestampMillis(a), readTimestampMillis(b)];
  return timeA || timeB ? timeA - timeB : spanish.compare(String(a ?? ''), String(b ?? ''));
}

function userQuery({ orderByField, orderDirection, limitNum }: UserListOptions): Query {
  return query(
    collection(db, PROFILES),
    ...(orderByField ? [orderBy(orderByField, orderDirection ?? 'asc')] : []),
    ...(limitNum ? [limit(limitNum)] : []),
  );
}

function normalizeAndSort<T>(
  users: readonly Usuario[],
  normalize: (user: Usuario) => T,
  { orderByField, orderDirection }: UserListOptions,
): T[] {
  const normalized = users.map(normalize);
  if (!orderByField) return normalized;
  const sortValue = (user: T) => (user as Record<string, unknown>)[orderByField];
  const direction = orderDirection === 'desc' ? -1 : 1;
  return normalized.sort((a, b) => direction * compareFieldValues(sortValue(a), sortValue(b)));
}

/** Follows a query; one that failed is reported, and followed again as soon as that is worth a try. */
function follow(
  source: Query,
  onResult: (snapshot: QuerySnapshot) => void,
  onError?: (error: Error) => void,
  leastNews?: number,
): () => void {
  return keepTrying((onFailed) => {
    const isNews = createNewsFilter(leastNews);
    return onSnapshot(
      source,
      { includeMetadataChanges: true },
      (snapshot) => {
        if (isNews(snapshot)) onResult(snapshot);
      },
      (error) => {
        onError?.(error);
        onFailed();
      },
    );
  });
}

/** Calls `onUsers` with the whole list on every change; gives the function that stops it. */
export function subscribeUsers<T>(
  normalize: (user: Usuario) => T,
  onUsers: (users: T[]) => void,
  onError?: (error: Error) => void,
  options: UserListOptions = {},
): () => void {
  return follow(
    userQuery(options),
    (snapshot) => onUsers(normalizeAndSort(snapshotRecords(snapshot), normalize, options)),
    onError,
    // The sign-in has left one's own profile on the device.
    1,
  );
}

/** The credential fields of a document in usuarios_secretos, and nothing else that it may hold. */
function readCredentials(secret: UsuarioSecreto | undefined): UsuarioSecreto {
  return {
    ...(secret?.authUid === undefined ? {} : { authUid: secret.authUid }),
    ...(secret?.authEmail === undefined ? {} : { authEmail: secret.authEmail }),
  };
}

/** As `subscribeUsers`, with `authUid` and `authEmail`: only for viewers who manage accounts. */
export function subscribeUsersWithSecrets<T>(
  normalize: (user: Usuario) => T,
  onUsers: (users: T[]) => void,
  onError?: (error: Error) => void,
  options: UserListOptions = {},
): () => void {
  let profiles: Usuario[] | undefined;
  let secrets: Map<string, UsuarioSecreto> | undefined;
  const publish = () => {
    // Without their credentials, linked users would pass for users without an account.
    if (!profiles || !secrets) return;
    const users = profiles.map((user) => ({ ...user, ...readCredentials(secrets?.get(user.id)) }));
    onUsers(normalizeAndSort(users, normalize, options));
  };
  const stopProfiles = follow(
    userQuery(options),
    (snapshot) => {
      profiles = snapshotRecords(snapshot);
      publish();
    },
    onError,
  );
  const stopSecrets = follow(
    collection(db, SECRETS),
    (snapshot) => {
      secrets = new Map(snapshot.docs.map((document) => [document.id, document.data()]));
      publish();
    },
    onError,
  );
  return () => {
    stopProfiles();
    stopSecrets();
  };
}

export async function listUsers<T>(
  normalize: (user: Usuario) => T,
  options: UserListOptions = {},
): Promise<T[]> {
  const snapshot = await getDocs(userQuery(options));
  return normalizeAndSort(snapshotRecords(snapshot), normalize, options);
}

/** Whether a document can have the id; an id with "/" would name another place in the database. */
const canNameDocument = (id: string) => id !== '' && !id.includes('/');

async function readSecret(id: string): Promise<UsuarioSecreto> {
  return readCredentials((await getDoc(doc(db, SECRETS, id))).data());
}

interface LookupOptions {
  includeSecrets?: boolean;
}

export async function getUser(
  id: string,
  { includeSecrets = false }: LookupOptions = {},
): Promise<UserResult | null> {
  if (!canNameDocument(id)) return null;
  const [profile, secret] = await Promise.all([
    getDoc(doc(db, PROFILES, id)),
    includeSecrets ? readSecret(id) : {},
  ]);
  if (!profile.exists()) return null;
  const data = { ...profile.data(), ...secret, id } as Usuario;
  return { id, data, collectionPath: 'usuarios' };
}

/** Id of a document whose field has the value. */
async function findId(collectionName: string, field: string, value: string): Promise<string> {
  const found = query(collection(db, collectionName), where(field, '==', value), limit(1));
  return (await getDocs(found)).docs[0]?.id ?? '';
}

/** The first entry that finds a user wins; entries without a field name or a value are skipped. */
export async function findUserByFields(
  entries: readonly { field: string; value: unknown }[],
  options: LookupOptions = {},
): Promise<UserResult | null> {
  for (const { field, value } of entries) {
    const text = String(value ?? '').trim();
    if (!field || !text) continue;

    if (field === 'authUid' || field === 'authEmail') {
      const sought = field === 'authEmail' ? text.toLowerCase() : text;
      const owner = await getUser(await findId(SECRETS, field, sought), options);
      if (owner) return owner;
    }
    // Older profiles still hold the credential fields themselves.
    const user = await getUser(await findId(PROFILES, field, text), options);
    if (user) return user;
  }
  return null;
}

/** In the order of the ids; unknown ones are left out. */
export async function getUsersByIds(ids: readonly string[]): Promise<Usuario[]> {
  const sought = distinctTexts(ids).filter(canNameDocument);
  const users = await readWhereIn<Usuario>(PROFILES, documentId(), sought);
  const byId = new Map(users.map((user) => [user.id, user]));
  return sought.flatMap((id) => byId.get(id) ?? []);
}

/** Sorted by user name. */
export async function getUsersByUsernames(usernames: readonly string[]): Promise<Usuario[]> {
  const users = await readWhereIn<Usuario>(PROFILES, 'username', distinctTexts(usernames));
  const sortName = (user: Usuario) => String(user.username || user.nombre || user.id);
  return users.sort((a, b) => compareFieldValues(sortName(a), sortName(b)));
}
