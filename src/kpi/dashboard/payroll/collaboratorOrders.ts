import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/core/records/orderRecord';
import { isGivenTo } from '@/core/rules/orderSeller';
import type { AdminUser } from '@/core/users/adminUsers';
import { normalizeIdentifier } from '@/core/users/userNames';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

/** States, in upper case, in which an order counts as a sale for pay and incentives. */
export const APPROVED_SALE_STATES: ReadonlySet<string> = new Set([
  'FACTURADO',
  'DESPACHADO',
  'ENTREGADO',
  'RECIBIDO',
  'COMPLETADO',
  'PAGADO',
]);

const comparable = rememberByText(normalizeIdentifier);
const equals = (text: string, other: string) => other !== '' && text === other;
const contains = (text: string, part: string) => part !== '' && text.includes(part);

/** `userIds` are those of all users. */
export function isCollaboratorOrder(
  order: Pedido,
  collaboratorId: string,
  collaborator: AdminUser | undefined,
  userIds: ReadonlySet<string>,
): boolean {
  const isGiven = isGivenTo(order, collaboratorId, userIds);
  if (isGiven !== undefined) return isGiven;

  const id = comparable(collaboratorId);
  const author = comparable(order.creadoPor);
  const sellerId = comparable(order.vendedorId);
  if (equals(author, id) || equals(sellerId, id)) return true;

  const username = comparable(collaborator?.username);
  const name = comparable(collaborator?.nombre);
  const sellerName = comparable(order.vendedorNombre);
  return (
    [author, sellerId, sellerName, comparable(order.vendedor)].some((text) =>
      contains(text, username),
    ) ||
    contains(username, author) ||
    equals(author, comparable(collaborator?.email)) ||
    contains(sellerName, name) ||
    contains(name, sellerName)
  );
}

/** Pesos; a text counts by its digits alone. */
export function saleAmount({ total }: { total?: unknown }): number {
  if (typeof total === 'string') return Number(total.replace(/\D/g, ''));
  return typeof total === 'number' ? toFiniteNumber(total) : 0;
}
