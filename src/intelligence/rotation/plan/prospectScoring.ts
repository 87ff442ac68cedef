import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import { unitsByQtyUnlessZero } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { toOneDecimal } from '@/intelligence/shared/figures';
import { soldLines } from '@/intelligence/soldLines';
import type { DirectBuyers } from './buyerScoring';
import {
  bestFirst,
  describeClient,
  earnedUpTo,
  joinReasons,
  type ScoringSources,
  type Steps,
} from './clientTargets';
import { getDaysSince, isWithinDays, skuKeyOf } from './rotationReading';
import type { RotationClientTarget } from './rotationRecords';

/** Order lines, and their units. */
interface Hits {
  lines: number;
  units: number;
}

interface Prospect {
  firstOrder: Pedido;
  /** Date text. */
  latest: string;
  companions: Hits;
  category: Hits;
}

const ACTIVE_DAYS = 120;
const LEAST_SCORE = 35;
const RECENCY_POINTS: Steps = [
  [15, 14],
  [30, 11],
  [45, 8],
];

function count(hits: Hits, units: number): void {
  hits.lines += 1;
  hits.units += units;
}

function scoreProspect(
  { firstOrder, latest, companions, category }: Prospect,
  client: Cliente | undefined,
  now: number,
): RotationClientTarget {
  const daysSince = getDaysSince(latest, now) ?? 0;
  const recencyPoints = earnedUpTo(RECENCY_POINTS, daysSince) ?? 4;
  const companionPoints = Math.min(28, 6 * companions.lines + Math.round(1.5 * companions.units));
  const categoryPoints = Math.min(22, 4 * category.lines + Math.round(0.8 * category.units));
  return {
    ...describeClient(firstOrder, client),
    status: 'PROSPECTO',
    score: 24 + recencyPoints + companionPoints + categoryPoints,
    purchasedUnits: 0,
    predictedUnits30d: toOneDecimal(Math.max(1, 0.35 * companions.units + 0.12 * category.units)),
    reason: joinReasons(
      companions.lines > 0 && `compra ${companions.lines} referencias relacionadas`,
      category.lines > 0 && 'mueve esta categoria',
      `actividad reciente hace ${daysSince} dias`,
    ),
    daysSincePurchase: null,
    frequencyDays: null,
  };
}

/** Best first: those who never bought the product, but lately its companions or others of its category. */
export async function scoreProspectClients(
  { skuKey, orders, clientsByKey, now, signal }: ScoringSources,
  { directClients, companionProducts }: DirectBuyers,
  categorySkus: ReadonlySet<string>,
): Promise<RotationClientTarget[]> {
  const buyers = new Set(directClients.map(({ clientId }) => clientId));
  const companionSkus = new Set(companionProducts.map(({ sku }) => sku));
  const prospects = new Map<string, Prospect>();
  const enter = (order: Pedido) => {
    const { fecha = '' } = order;
    const clientId = toTrimmedText(order.clienteId);
    if (buyers.has(clientId) || !isWithinDays(fecha, ACTIVE_DAYS, now)) return;
    for (const line of soldLines(order)) {
      const sku = skuKeyOf(line.sku);
      const isCompanion = companionSkus.has(sku);
      const isOfCategory = sku !== skuKey && categorySkus.has(sku);
      if (!isCompanion && !isOfCategory) continue;
      const prospect = prospects.get(clientId) ?? {
        firstOrder: order,
        latest: fecha,
        companions: { lines: 0, units: 0 },
        category: { lines: 0, units: 0 },
      };
      prospects.set(clientId, prospect);
      if (fecha > prospect.latest) prospect.latest = fecha;
      if (isCompanion) count(prospect.companions, unitsByQtyUnlessZero(line));
      if (isOfCategory) count(prospect.category, unitsByQtyUnlessZero(line));
    }
  };
  await forEachInSlices(orders, enter, signal);
  return [...prospects]
    .map(([clientId, prospect]) => scoreProspect(prospect, clientsByKey.get(clientId), now))
    .filter(({ score }) => score >= LEAST_SCORE)
    .sort(bestFirst);
}
