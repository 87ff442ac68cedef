import { rememberForList } from '@/core/lists/rememberForList';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';

/** The fields by which profiles, sign-in index entries and references in other documents name a user. */
export interface UserIdentity {
  id?: string;
  uid?: string;
  userId?: string;
  authUid?: string;
  username?: string;
  displayName?: string;
  name?: string;
  nombre?: string;
  email?: string;
  authEmail?: string;
}

const UNNAMED = 'Usuario';

/** Ids of the database, of sign-in accounts and of imports: "user-1234567", 20 hexadecimal digits and so on. */
const MACHINE_MADE = /^(?:[a-z]+-\d{6,}|[0-9a-f]{20,}|[\w-]{18,}|\d{7,})$/i;

export const looksLikeMachineId = (text: string): boolean => MACHINE_MADE.test(text.trim());

const ROLE_SUFFIX =
  /\s*\((?:administrador|admin|vendedor|mercaderista|entregador|supervisor)\)\s*$/i;

/** What stands before the "@"; "" without one. */
function mailName(address: unknown): string {
  const text = toTrimmedText(address);
  return text.slice(0, Math.max(text.indexOf('@'), 0)).trim();
}

/** Text of the value, trimmed and in lower case; "" for a missing value. */
export function normalizeIdentifier(value: unknown): string {
  return toTrimmedText(value).toLowerCase();
}

/** A readable name; ids that look machine-made are avoided where anything better exists. Never empty. */
export function getUserDisplayName(user: UserIdentity | null | undefined, fallback = ''): string {
  const name = firstFilledText(user?.displayName, user?.name, user?.nombre);
  if (name) return name;

  const username = toTrimmedText(user?.username);
  const id = firstFilledText(user?.id, user?.uid, user?.userId);
  const nameInMail = mailName(user?.email);
  const fallbackName = toTrimmedText(fallback);
  const isId = (text: string) => text.toLowerCase() === id.toLowerCase();

  if (username && (!isId(username) || !MACHINE_MADE.test(username))) return username;
  if (nameInMail && !isId(nameInMail)) return nameInMail;
  if (fallbackName && !isId(fallbackName) && !MACHINE_MADE.test(fallbackName)) return fallbackName;
  return username || id || fallbackName || UNNAMED;
}

/** Every identifier leads to the first user who has it. */
const indexByIdentifier = rememberForList((users: readonly (UserIdentity | null | undefined)[]) => {
  const index = new Map<string, number>();
  users.forEach((user, place) => {
    if (!user) return;
    const { id, uid, userId, authUid, username, email, authEmail, displayName, name, nombre } =
      user;
    const mailNames = [mailName(email), mailName(authEmail)];
    const names = [username, displayName, name, nombre];
    for (const value of [id, uid, userId, authUid, email, authEmail, ...mailNames, ...names]) {
      const identifier = normalizeIdentifier(value);
      if (!index.has(identifier)) index.set(identifier, place);
    }
  });
  index.delete('');
  return index;
});

/** The first user of whom any id, name or address (or its part before "@") equals the identifier, ignoring case. */
export function findUserByIdentifier<T extends UserIdentity>(
  users: readonly (T | null | undefined)[],
  identifier: unknown,
): T | undefined {
  const place = indexByIdentifier(users).get(normalizeIdentifier(identifier));
  return place === undefined ? undefined : (users[place] ?? undefined);
}

/** Display name of the user found by the identifier; when nobody is found the fallback, else the identifier itself. */
export function resolveUserDisplayName(
  users: readonly (UserIdentity | null | undefined)[],
  identifier: unknown,
  fallback = '',
): string {
  const otherwise = firstFilledText(fallback, identifier);
  const user = findUserByIdentifier(users, identifier);
  return user ? getUserDisplayName(user, otherwise) : otherwise || UNNAMED;
}

/** The trimmed name without a role in brackets at its end: "Ana Ruiz (Vendedor)" gives "Ana Ruiz". */
function stripRoleSuffix(name: string | null | undefined): string {
  return toTrimmedText(name).replace(ROLE_SUFFIX, '');
}

/**
 * `resolveUserDisplayName` with the first fallback that isn't empty, all without roles in brackets; "" when everything
 * is empty.
 */
export function resolveCleanUserName(
  users: readonly (UserIdentity | null | undefined)[],
  identifier: unknown,
  ...fallbacks: readonly (string | null | undefined)[]
): string {
  const otherwise = [...fallbacks, toTrimmedText(identifier)].map(stripRoleSuffix).find(Boolean);
  return otherwise ? stripRoleSuffix(resolveUserDisplayName(users, identifier, otherwise)) : '';
}
