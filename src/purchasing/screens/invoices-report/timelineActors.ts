import { toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import {
  findUserByIdentifier,
  getUserDisplayName,
  looksLikeMachineId,
} from '@/core/users/userNames';

const SYSTEM_ACTORS = ['', 'sistema', 'sistema compras', 'sistema_compras'];

const isSystemActor = (text: string) => SYSTEM_ACTORS.includes(text.toLowerCase());
const isReadable = (text: string) => !isSystemActor(text) && !looksLikeMachineId(text);

export const toActorTexts = (...stored: unknown[]): string[] =>
  stored.map(toTrimmedText).filter(Boolean);

/** The first text that reads as a name, else the name of the first user whom one of them identifies; else "". */
export function pickReadableName(
  candidates: readonly unknown[],
  users: readonly AdminUser[],
): string {
  const texts = toActorTexts(...candidates).filter((text) => !isSystemActor(text));
  const userNames = texts.map((text) => {
    const user = findUserByIdentifier(users, text);
    return user ? getUserDisplayName(user) : '';
  });
  return [...texts, ...userNames].find(isReadable) ?? '';
}
