/*
 * Adds up the sales that count against a daily goal, for one user or for the whole company.
 * soldInPeriod first narrows the orders to the period, then hands them to a sum remembered for the
 * list of users. Both steps are generators, so the caller can spread long lists over several
 * slices.
 */
import { rememberForList } from '@/core/lists/rememberForList';
import type { Pedido } from '@/core/records/orderRecord';
import { isGivenTo, userIdsOf } from '@/core/rules/orderSeller';
import { foldText } from '@/core/text/foldText';
import type { AdminUser } from '@/core/users/adminUsers';
import { isValidOrderStatus } from '@/kpi/engine/metrics/goalArithmetic';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { ordersInPeriod } from '@/kpi/engine/metrics/orderIndex';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import { rememberSliced, type Sliced, sumSliced } from '@/kpi/engine/metrics/slicedMetric';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

const OWNER_FIELDS = [
  'vendedorId',
  'vendedor_id',
  'creadoPor',
  'creadoPorId',
  'creado_por',
  'vendedorNombre',
  'creadoPorNombre',
  'userId',
] as const;

const foldOwner = rememberByText(foldText);

/** Without a user id, of everybody. */
const salesSums = rememberForList((users: readonly AdminUser[]) => {
  const userIds = userIdsOf(users);
  return rememberSliced((orders: readonly Pedido[], userId: string, ...identities: string[]) =>
    sumSliced(orders, (order) => {
      // A clear yes or no from isGivenTo is final. The owner fields are compared just when it
      // can't tell, and one match with any of the user's identities is enough.
      const isOwn =
        !userId ||
        (isGivenTo(order, userId, userIds) ??
          OWNER_FIELDS.some((field) => identities.includes(foldOwner(order[field]))));
      return isOwn && isValidOrderStatus(order.estado || order.status) ? plainTotal(order) : 0;
    }),
  );
});

function identitiesOf({ id, authUid, authEmail, username, email, name, displayName }: AdminUser) {
  // Blank identities are dropped; otherwise an order with a blank owner field would match a user
  // who lacks, say, an email.
  return [id, authUid, authEmail, username, email, name, displayName].map(foldText).filter(Boolean);
}

/** Pesos that count against a daily goal: the user's sales, or everybody's, by the day on which they were ordered. */
export function* soldInPeriod(
  { globalPeds, adminUsers }: KpiContext,
  user: AdminUser | undefined,
  start: string,
  end: string,
): Sliced<number> {
  const ofPeriod = yield* ordersInPeriod(globalPeds, start, end, 'fechaPedido');
  return yield* salesSums(compactRecords(adminUsers))(
    ofPeriod,
    user?.id ?? '',
    ...(user ? identitiesOf(user) : []),
  );
}
