import { isGivenTo, toUserIds } from '@/core/rules/orderSeller';
import { toTrimmedText } from '@/core/text/trimmedText';
import { normalizeClientKey, presentValues } from '@/seller/identity/clientIdentity';
import type { ProjectedRecord } from '@/seller/index/vendorDataIndex';

export const USER_FIELDS = [
  ...['id', 'uid', 'userId', 'authUid', 'authEmail'],
  ...['username', 'email', 'name', 'nombre', 'displayName'],
];

const CREATOR_FIELDS = [
  ...['usuarioId', 'usuario', 'creadoPorId', 'creadoPor'],
  ...['createdById', 'createdBy', 'createdByName'],
];
export const ORDER_SELLER_FIELDS = [
  ...['vendedorId', 'vendedor_id', 'vendedor', 'vendedorNombre', 'sellerId', 'userId'],
  ...['creado_por', 'creado_por_id', 'creadoPorNombre', 'creado_por_nombre'],
  ...CREATOR_FIELDS,
];
const VISITOR_FIELDS = [
  ...['vendedorId', 'vendedor_id', 'vendedorNombre'],
  ...['completedById', 'completedByNombre', 'updatedById', 'updatedByNombre'],
];
export const VISIT_SELLER_FIELDS = [...VISITOR_FIELDS, ...CREATOR_FIELDS];

export interface SellerOwnership {
  ownsOrder(order: ProjectedRecord): boolean;
  ownsVisit(visit: ProjectedRecord): boolean;
}

/** Records name their seller by any of the user's ids, names and addresses. `userIds` are those of all users. */
export function createSellerOwnership(
  userId: string,
  user: ProjectedRecord,
  userIds: readonly string[],
): SellerOwnership {
  const users = toUserIds(userIds);
  const mailNames = [userId, user.authEmail, user.email].map(
    (address) => toTrimmedText(address).split('@')[0],
  );
  const identity = new Set(
    [userId, ...mailNames, ...presentValues(user, USER_FIELDS)].map(normalizeClientKey),
  );
  identity.delete('');
  const namesSeller = (record: ProjectedRecord, fields: readonly string[]) =>
    presentValues(record, fields).some((value) => identity.has(normalizeClientKey(value)));

  return {
    ownsOrder: (order) =>
      isGivenTo(order, userId, users) ?? namesSeller(order, ORDER_SELLER_FIELDS),
    ownsVisit(visit) {
      // Booking a merchandiser is no visit of the seller's own.
      const isBooking = normalizeClientKey(visit.tipo || visit.type).includes('MERCADERISTA');
      return namesSeller(visit, isBooking ? VISITOR_FIELDS : VISIT_SELLER_FIELDS);
    },
  };
}
