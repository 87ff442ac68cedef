// What a plan's card tells: its group, its run time, and what came of it.
import { formatDay } from '@/core/formatting/dateFormats';
import { rememberForList } from '@/core/lists/rememberForList';
import type { CrmOportunidad } from '@/core/records/crmRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { readTimestampDate } from '@/core/time/timestamps';
import type { Oferta } from '@/offers/record/oferta';
import { strategyGroupStyles } from '@/offers/strategies/strategyGroups';
import { commercialStrategyTemplates } from '@/offers/strategies/strategyTemplates';
import { startOfDay } from '@/supervision/crm/crmFormats';

export interface PlanGroup {
  label: string;
  color: string;
  background: string;
  /** Name of a strategy icon. */
  icon: string;
}

export interface PlanResults {
  /** Orders that used the offer. */
  impacts: number;
  /** Opportunities of its campaigns, and the won ones among them. */
  leads: number;
  sales: number;
  /** Whole percent. */
  conversion: number;
}

/**
 * A Map, because the group may be any text found on an offer; on a plain object a word such as
 * "constructor" would find an inherited member.
 */
const GROUP_STYLES = new Map(Object.entries(strategyGroupStyles));
const EXHIBITION = { grupo: 'VISIBILIDAD', icon: 'layout' };

/**
 * The first template in list order that matches either the strategy id or the type wins. The
 * offer's own group goes before the template's, but the icon is still the template's. An
 * 'EXHIBICION' offer with no template and no group gets VISIBILIDAD and the 'layout' icon; one
 * that matches nothing gets GENERAL and 'target'.
 */
export function describePlanGroup({ estrategia_id, tipo, grupo }: Oferta): PlanGroup {
  const template =
    commercialStrategyTemplates.find(({ id }) => id === estrategia_id || id === tipo) ??
    (tipo === 'EXHIBICION' ? EXHIBITION : null);
  const group = grupo || template?.grupo || 'GENERAL';
  // A group without a style shows under its own name, in grey.
  const style = GROUP_STYLES.get(group) ?? { nombre: group, color: '#475569', bgColor: '#e2e8f0' };
  return {
    label: style.nombre,
    color: style.color,
    background: style.bgColor,
    icon: template?.icon ?? 'target',
  };
}

const addOne = (counts: Map<string, number>, id: string) =>
  counts.set(id, (counts.get(id) ?? 0) + 1);

/** One pass over the orders serves all cards. Orders taken here name their offers on the lines alone. */
const countImpacts = rememberForList((orders: readonly Pedido[]) => {
  const impacts = new Map<string, number>();
  // The last order counted for each offer. Orders are handled one after another, so this is enough
  // to count an offer once per order: an order with offer A in its head, A and B in its applied
  // list and A on a line adds 1 to A and 1 to B.
  const lastCounted = new Map<string, Pedido>();
  const count = (id: string | null | undefined, order: Pedido) => {
    if (!id || lastCounted.get(id) === order) return;
    lastCounted.set(id, order);
    addOne(impacts, id);
  };
  for (const order of orders) {
    count(order.oferta_id, order);
    for (const id of order.ofertas_aplicadas ?? []) count(id, order);
    for (const line of order.items ?? []) count(line.oferta_aplicada_id, order);
  }
  return impacts;
});

/**
 * A won opportunity is counted among the leads as well, so sales never exceed leads and the
 * conversion stays within 0 to 100. Opportunities without a campaign are passed over.
 */
const countCampaigns = rememberForList((opportunities: readonly CrmOportunidad[]) => {
  const counts = { leads: new Map<string, number>(), sales: new Map<string, number>() };
  for (const { campaign_id, status } of opportunities) {
    if (!campaign_id) continue;
    addOne(counts.leads, campaign_id);
    if (status === 'GANADA') addOne(counts.sales, campaign_id);
  }
  return counts;
});

/**
 * 3 sales from 8 leads make 37.5, rounded to 38. Without leads the conversion is 0, which avoids
 * dividing by zero.
 */
export function countPlanResults(
  offerId: string,
  orders: Pedido[],
  opportunities: CrmOportunidad[],
): PlanResults {
  const campaigns = countCampaigns(opportunities);
  const leads = campaigns.leads.get(offerId) ?? 0;
  const sales = campaigns.sales.get(offerId) ?? 0;
  return {
    impacts: countImpacts(orders).get(offerId) ?? 0,
    leads,
    sales,
    conversion: leads ? Math.round((sales / leads) * 100) : 0,
  };
}

/**
 * Takes the day from a text that is YYYY-MM-DD alone or goes on with a T; with a space after the
 * day it finds nothing. It checks the shape only, not whether such a day exists.
 */
const calendarDayOf = (text: string) => /^(\d{4}-\d{2}-\d{2})(?:T|$)/.exec(text)?.[1];

/**
 * A written day is used as it stands, whatever time or zone follows it; other texts are read as
 * timestamps.
 */
function readPlanDate(text: string | undefined): Date | null {
  const day = text && calendarDayOf(text);
  return day ? startOfDay(day) : readTimestampDate(text);
}

/** Percent of the plan's time that has passed. Its last day counts from its beginning; a missing date is now. */
export function runTimeShare({ fecha_inicio, fecha_fin }: Oferta, now: Date): number {
  // Four days into a ten-day plan gives 40; before the start it is 0, after the end 100. With only
  // the end missing, a plan already begun shows 100, because its total equals the time passed. An
  // end that is not after the start gives 0.
  const start = (readPlanDate(fecha_inicio) ?? now).getTime();
  const total = (readPlanDate(fecha_fin) ?? now).getTime() - start;
  return total > 0 ? Math.min(100, Math.max(0, ((now.getTime() - start) / total) * 100)) : 0;
}

export function formatPlanDate(text: string | undefined): string {
  if (!text) return '-';
  const day = calendarDayOf(text);
  // A text that yields no formatted day is shown unchanged, so the card never hides what was
  // entered.
  return (day ? formatDay(day) : formatDay(text, 'device')) || text;
}
