/*
 * Decides whether an order or a visit belongs to a user, first by id and then by folded name. A
 * differing id doesn't settle it: the name is still compared, provided the user is in the list.
 */
import type { Pedido } from '@/core/records/orderRecord';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { shownUserName, usersById } from '@/kpi/engine/metrics/sales/recordLookups';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

/** An order or a visit. */
type OwnedRecord = Pick<
  Pedido,
  | 'vendedorId'
  | 'creadoPor'
  | 'userId'
  | 'usuario'
  | 'vendedorNombre'
  | 'vendedor'
  | 'creado_por'
  | 'usuarioNombre'
>;

const foldName = rememberByText(foldText);

/** By the owner's id, else by its whole name. */
export function isRecordOfUser(
  record: OwnedRecord,
  userId: string | undefined,
  users: readonly AdminUser[],
): boolean {
  if (!userId) return false;
  // Just the first filled field is compared. `creadoPor` is read here as an id and below as a
  // name.
  const ownerId = record.vendedorId || record.creadoPor || record.userId || record.usuario;
  if (toTrimmedText(ownerId) === userId) return true;
  const user = usersById(users).get(userId);
  if (!user) return false;
  const ownerName = foldName(
    record.vendedorNombre ||
      record.vendedor ||
      record.creado_por ||
      record.creadoPor ||
      record.usuarioNombre,
  );
  // Without the check for an empty name, records that name nobody could match.
  return ownerName !== '' && ownerName === foldName(shownUserName(user) || userId);
}
