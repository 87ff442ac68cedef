import { rememberForList } from '@/core/lists/rememberForList';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { AdminUser } from '@/core/users/adminUsers';
import {
  isAdminRole,
  isDelivererRole,
  isMerchandiserRole,
  isSellerRole,
} from '@/core/users/roleCategories';
import { normalizeIdentifier } from '@/core/users/userNames';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { shownUserName } from '@/kpi/engine/metrics/sales/recordLookups';

export interface CommentAuthor {
  name: string;
  /** "COMENTARIO" for somebody unknown. */
  label: string;
  /** A seller, merchandiser or deliverer. */
  worksInField: boolean;
}

const FIELD_ROLES = [
  [isDelivererRole, 'ENTREGADOR'],
  [isMerchandiserRole, 'Visita Mercadeo'],
  [isSellerRole, 'VENDEDOR'],
] as const;

/** Comments name their author by display name, older ones by id or user name. The later user takes a word. */
const directoryOf = rememberForList((users: readonly AdminUser[]) => {
  const directory = new Map<string, CommentAuthor>();
  for (const user of users) {
    const [, fieldLabel] = FIELD_ROLES.find(([hasRole]) => hasRole(user.roleId)) ?? [];
    const label = fieldLabel ?? (isAdminRole(user.roleId) ? 'ADMIN' : 'COMENTARIO');
    const add = (word: string | undefined, name: string) =>
      directory.set(normalizeIdentifier(word), { name, label, worksInField: Boolean(fieldLabel) });
    for (const name of [user.displayName, user.name]) if (name) add(name, name);
    for (const word of [user.id, user.username]) add(word, shownUserName(user) || user.id);
  }
  directory.delete('');
  return directory;
});

export function authorOf(
  comment: ClienteComentario & { user?: string },
  users: readonly AdminUser[] | undefined,
): CommentAuthor {
  const written = comment.usuario || comment.user;
  const known = directoryOf(compactRecords(users)).get(normalizeIdentifier(written));
  return known ?? { name: written || 'Usuario', label: 'COMENTARIO', worksInField: false };
}
