import type { Sesion } from '@/core/users/sessionRecord';
import { resolveUserDisplayName, type UserIdentity } from '@/core/users/userNames';

/** Who did something, as records name them. */
export interface Actor {
  actorId: string;
  actorName: string;
}

/**
 * Readable name of a user id; when nobody is found the fallback, else the session's name, else the id, else "Sistema".
 */
export function resolveActorName(
  users: readonly UserIdentity[],
  session: Sesion | null,
  userId: string,
  fallback = '',
): string {
  const id = userId.trim();
  const otherwise = fallback.trim() || session?.displayName?.trim() || id || 'Sistema';
  return resolveUserDisplayName(users, id, otherwise);
}

/** The signed-in user. */
export function currentActor(users: readonly UserIdentity[], session: Sesion | null): Actor {
  const actorId = session?.user.trim() ?? '';
  return { actorId, actorName: resolveActorName(users, session, actorId) };
}
