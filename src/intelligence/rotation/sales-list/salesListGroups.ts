/*
 * Gathers the flat sales list into one group per client, with totals, for display. Entries are
 * collected by client id in list order, summed up, and then both the products and the clients are
 * sorted, without changing the list passed in.
 */
import type { RotationSalesListEntry } from '@/core/storage/rotationSalesList';
import { totalOf } from '@/intelligence/shared/figures';

type Entry = RotationSalesListEntry;

/** One client of the list, as its first entry describes it. */
export interface SalesListGroup
  extends Pick<Entry, 'clientId' | 'clientName' | 'status' | 'neighborhood' | 'city' | 'channel'> {
  /** The best of its entries. */
  score: number;
  /**
   * Estimated for 30 days, over all the client's products.
   */
  units: number;
  /** Pesos. */
  revenue: number;
  /** The greatest revenue first. */
  entries: Entry[];
}

/**
 * The collator's compare is bound to it, so it works detached.
 */
const { compare: compareNames } = new Intl.Collator();

/**
 * Needs at least one entry, as the best score of none would be -Infinity.
 */
function toGroup(first: Entry, entries: readonly Entry[]): SalesListGroup {
  return {
    ...first,
    score: Math.max(...entries.map(({ score }) => score)),
    units: totalOf(entries, (entry) => entry.estimatedUnits30d),
    revenue: totalOf(entries, (entry) => entry.estimatedRevenue30d),
    entries: entries.toSorted(
      (a, b) =>
        b.estimatedRevenue30d - a.estimatedRevenue30d ||
        b.estimatedUnits30d - a.estimatedUnits30d ||
        compareNames(a.productName, b.productName),
    ),
  };
}

/**
 * Goes by the group's status, which is that of the first entry.
 */
const rank = ({ status }: SalesListGroup) => (status === 'CLIENTE_ACTUAL' ? 0 : 1);

/** Those who have bought come first, then the greatest revenue. */
export function groupSalesList(entries: readonly Entry[]): SalesListGroup[] {
  // The tuple type records that no client is held without an entry.
  const byClient = new Map<string, [Entry, ...Entry[]]>();
  for (const entry of entries) {
    const held = byClient.get(entry.clientId);
    if (held) held.push(entry);
    else byClient.set(entry.clientId, [entry]);
  }
  return [...byClient.values()]
    .map((own) => toGroup(own[0], own))
    .sort(
      (a, b) =>
        rank(a) - rank(b) ||
        b.revenue - a.revenue ||
        b.units - a.units ||
        b.score - a.score ||
        compareNames(a.clientName, b.clientName),
    );
}
