import { stripAccents } from '@/core/text/foldText';
import { distinctTexts, firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { Usuario } from '@/core/users/userRecords';
import { containsAny, upperText } from '@/intelligence/audit-log/auditValues';

export const UNKNOWN_ACTOR = 'NO REGISTRADO';

/** Texts that stand for nobody, upper case. */
export const AUDIT_PLACEHOLDER_NAMES: readonly string[] = [
  'N/A',
  'NA',
  'NO APLICA',
  'SISTEMA',
  'COMPRAS',
  'ENTREGADOR',
  UNKNOWN_ACTOR,
];

/** Turns a stored name or id into the name to show; "NO REGISTRADO" when it is empty or a placeholder. */
export type UserNameResolver = (text: unknown) => string;

export interface AuditNames {
  resolve: UserNameResolver;
  /** Who is named when nobody else is. */
  assistant: string;
}

const IDENTITY_FIELDS = ['id', 'uid', 'userId', 'codigo', 'username', 'name', 'nombre', 'email'];
const ROLE_FIELDS = ['role', 'roleId', 'rol', 'perfil', 'cargo', 'tipo', 'nombreRol'];

/** Profiles of every age: most of these fields are written by nothing any more. */
function textsOf(user: Usuario, fields: readonly string[]): string[] {
  const stored: Record<string, unknown> = { ...user };
  return distinctTexts(fields.map((field) => stored[field]));
}

const displayNameOf = (user: Usuario | undefined) =>
  firstFilledText(user?.username, user?.name, user?.nombre, user?.email);

const hasRoleWord = (user: Usuario, ...words: string[]) =>
  textsOf(user, ROLE_FIELDS).some((role) => containsAny(role.toUpperCase(), ...words));

/** Of two users with the same identity the later one gives the name. */
export function buildUserNameLookup(
  users: readonly Usuario[],
  placeholders = AUDIT_PLACEHOLDER_NAMES,
): UserNameResolver {
  const directory = new Map<string, string>();
  for (const user of users) {
    const name = displayNameOf(user);
    if (!name) continue;
    for (const identity of textsOf(user, IDENTITY_FIELDS)) {
      directory.set(identity, name).set(identity.toLowerCase(), name);
    }
  }
  return (value) => {
    const text = toTrimmedText(value);
    if (!text || placeholders.includes(text.toUpperCase())) return UNKNOWN_ACTOR;
    return directory.get(text) ?? directory.get(text.toLowerCase()) ?? text;
  };
}

/** Name of the first user whose role reads as an assistant's. */
export function findAssistantUserName(users: readonly Usuario[], fallback: string): string {
  const assistant = users.find((user) => hasRoleWord(user, 'ASISTENTE', 'ASSISTANT'));
  return displayNameOf(assistant) || fallback;
}

/** As the state actions and the stock movements name people. */
export const buildAuditNames = (users: readonly Usuario[]): AuditNames => ({
  resolve: buildUserNameLookup(users),
  assistant: findAssistantUserName(users, 'Administrador'),
});

const identityForm = (text: string) => upperText(stripAccents(text)).replace(/[^A-Z0-9@._-]/g, '');

function matcherOf(users: readonly Usuario[]): (text: string) => boolean {
  const identities = new Set(
    users.flatMap((user) => textsOf(user, IDENTITY_FIELDS).map(identityForm)).filter(Boolean),
  );
  return (text) => {
    const form = identityForm(text);
    return identities.has(form) || identities.has(form.replace(/^ID/, ''));
  };
}

/**
 * Gives a function that takes candidates, the best first, and names the first that is a known user and no seller;
 * without one, the assistant.
 */
export function pickAuditActor(
  users: readonly Usuario[],
  { resolve, assistant }: AuditNames,
): (...candidates: unknown[]) => string {
  const sells = (user: Usuario) => hasRoleWord(user, 'VENDEDOR', 'SELLER', 'SALES');
  const isSeller = matcherOf(users.filter(sells));
  const isStaff = matcherOf(users.filter((user) => !sells(user)));
  const isSellerLike = (text: string) => isSeller(text) || identityForm(text).includes('VENDEDOR');
  return (...candidates) =>
    distinctTexts(candidates)
      .filter(
        (text) => !AUDIT_PLACEHOLDER_NAMES.includes(text.toUpperCase()) && !isSellerLike(text),
      )
      .map(resolve)
      .find((name) => name !== assistant && !isSellerLike(name) && isStaff(name)) ?? assistant;
}
