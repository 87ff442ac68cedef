/*
 * Finds the sales quota to hold against a best-seller card. The name is cut from the card's value
 * text and looked up among the active sellers; if no profile fits, the seller with the highest
 * order total in the period is taken. The generators pass their pauses upward with `yield*`, so a
 * long count can be run in slices.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/core/records/orderRecord';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { foldText } from '@/core/text/foldText';
import { firstFilledText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { bestSellerName } from '@/kpi/dashboard/card/bestSellerName';
import { ownPayRule } from '@/kpi/dashboard/card/cardFrame';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { ordersInPeriod } from '@/kpi/engine/metrics/orderIndex';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import { sellerRoster } from '@/kpi/engine/metrics/sales/sellerRoster';
import { addTo, highestBy, type Tally } from '@/kpi/engine/metrics/sales/tallies';
import { forEachSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** The seller of that very name, else the first whose name holds it or is held by it. */
export function findSellerByName(
  sellers: readonly AdminUser[],
  name: string,
): AdminUser | undefined {
  const wanted = foldText(name);
  // Empty names are filtered out because any text includes "", which would make a seller with a
  // blank field match everything.
  const find = (matches: (own: string) => boolean) =>
    sellers.find((seller) =>
      [seller.nombre, seller.name, seller.username].map(foldText).filter(Boolean).some(matches),
    );
  // The whole list is searched for an equal name first. With "Ana María" listed before "Ana", the
  // wanted "Ana" still finds the second.
  return (
    find((own) => own === wanted) ?? find((own) => own.includes(wanted) || wanted.includes(own))
  );
}

const leadingSellerKey = rememberSliced(function* (orders: readonly Pedido[]) {
  const totals: Tally = new Map();
  yield* forEachSliced(orders, (order) => {
    // The key may be an id or a user name, depending on which field the order fills. Orders with
    // neither, and annulled ones, add nothing.
    const key = firstFilledText(order.vendedorId, order.creadoPor);
    if (key && order.estado?.toUpperCase() !== 'ANULADO') addTo(totals, key, plainTotal(order));
  });
  return foldText(highestBy(totals, ([, total]) => total)?.[0]);
});

/** For orders that spell their seller's name otherwise than the profile does. */
function* findLeadingSeller(sellers: readonly AdminUser[], context: KpiContext) {
  const { globalPeds, startDate, endDate } = context;
  // Reads the whole company's orders, not the card's own `peds`, since the best seller is sought
  // among everybody.
  const key = yield* leadingSellerKey(yield* ordersInPeriod(globalPeds, startDate, endDate));
  const find = (field: 'id' | 'username') =>
    key ? sellers.find((seller) => foldText(seller[field]) === key) : undefined;
  // Ids are tried over all sellers before user names, so an id match wins even further down the
  // list.
  return find('id') ?? find('username');
}

/** Pesos: the quota of the active seller whom the card's value names; 0 without one. */
export function* bestSellerQuota(
  valueText: string,
  context: KpiContext,
  rules: readonly RemuneracionRule[],
): Sliced<number> {
  const name = bestSellerName(valueText);
  if (!name) return 0;
  const sellers = sellerRoster(compactRecords(context.adminUsers)).activeVendorUsers;
  // The orders are counted only when the name matches nobody.
  const seller = findSellerByName(sellers, name) ?? (yield* findLeadingSeller(sellers, context));
  // The seller's own pay rule comes before the profile. A quota of 0 in the rule stands, as `??`
  // passes over just null and undefined.
  return seller ? toFiniteNumber(ownPayRule(seller, rules)?.salesQuota ?? seller.salesQuota) : 0;
}
