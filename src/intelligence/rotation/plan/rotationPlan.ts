/*
 * Turns one planned purchase and the demand already read for its product into the figures, risk,
 * clients, offers and strategies of a rotation plan. Daily demand comes first, then the sell
 * window, and both go unrounded into a context that the strategy rules and the risk assessment
 * share. The order of the calls matters: offers are matched with the help of the suggested
 * strategies, and the risk depends on whether an offer was found.
 */
import { clamp } from '@/core/functions/clamp';
import type { Producto } from '@/core/records/producto';
import { toOneDecimal } from '@/intelligence/shared/figures';
import type { Oferta } from '@/offers/record/oferta';
import { LONGEST_WINDOW } from './executionPlan';
import { matchOffersToSku } from './offerMatching';
import type { ProductDemand } from './productDemand';
import { assessRisk } from './purchaseRisk';
import type { RotationContext, RotationPlan, RotationPurchase } from './rotationRecords';
import { suggestRotationStrategies } from './strategySuggestions';

/** Days that a plan may propose for selling a purchase. */
const SELL_WINDOW_LADDER = [7, 10, 14, 21, 30, 45, 60, 75, 90, LONGEST_WINDOW];

/** Null without a divisor above 0. */
const ratio = (amount: number, divisor: number) => (divisor > 0 ? amount / divisor : null);

/**
 * Keeps null apart from 0, so a figure that can't be worked out doesn't pass for a real zero.
 */
const shown = (figure: number | null) => (figure === null ? null : toOneDecimal(figure));

/**
 * Takes the first step that is long enough, so the ladder must stay ascending: a sellout of 16
 * days gives 21. Without demand there is no sellout, and the window is 30 days with direct
 * clients, 45 without.
 */
function proposeWindow(selloutDays: number | null, hasBuyers: boolean): number {
  const days = selloutDays ?? (hasBuyers ? 30 : 45);
  return SELL_WINDOW_LADDER.find((step) => step >= days) ?? LONGEST_WINDOW;
}

function economicsOf(
  { quantity, unitCost, unitPrice, extraCost }: RotationPurchase,
  daily: number,
) {
  // The extra cost counts once for the whole purchase: 12 units at 1,000 plus 600 make 12,600.
  const investment = quantity * unitCost + extraCost;
  const revenue = quantity * unitPrice;
  // Units to sell before the investment is back: 12,600 at a price of 1,500 is 8.4 units, or 4.2
  // days at 2 a day. Without a price both figures are null.
  const recoveryUnits = ratio(investment, unitPrice);
  return {
    investment: toOneDecimal(investment),
    projectedRevenue: toOneDecimal(revenue),
    grossProfit: toOneDecimal(revenue - investment),
    roiPercent: toOneDecimal((ratio(revenue - investment, investment) ?? 0) * 100),
    cashRecoveryUnits: shown(recoveryUnits),
    cashRecoveryDays: recoveryUnits ? shown(ratio(recoveryUnits, daily)) : null,
  };
}

/** Walks no order, so it may run at each key. Null for a quantity that isn't above 0. */
export function buildRotationPlan(
  product: Producto,
  demand: ProductDemand,
  purchase: RotationPurchase,
  ofertas: readonly Oferta[],
  today: string,
): RotationPlan | null {
  const { quantity, unitPrice, desiredSellWindowDays: desired = 0 } = purchase;
  // Negated so that NaN is turned away as well.
  if (!(quantity > 0)) return null;
  const { monthlyDemandUnits: monthly } = demand;
  // Negative demand becomes 0, which makes the ratios over it null.
  const daily = Math.max(0, monthly / 30);
  const selloutDays = ratio(quantity, daily);
  const proposed = proposeWindow(selloutDays, demand.directClients.length > 0);
  // A window that was asked for wins over the proposed one; 0.4 rounds to 0 and is raised to 1
  // day.
  const days = desired > 0 ? clamp(Math.round(desired), 1, LONGEST_WINDOW) : proposed;
  // With 60 units, 30 sold a month and a window of 30 days, the lift is 2 and the pressure 2
  // months.
  const context: RotationContext = {
    ...purchase,
    ...demand,
    dailyDemandUnits: daily,
    targetSellWindowDays: days,
    targetWindowMode: desired > 0 ? 'MANUAL' : 'SISTEMA',
    requiredDemandLift: ratio(quantity / days, daily),
    pressureMonths: ratio(quantity, monthly),
  };
  const strategySuggestions = suggestRotationStrategies(context);
  const existingOffers = matchOffersToSku(ofertas, product, strategySuggestions, today);
  return {
    ...economicsOf(purchase, daily),
    ...assessRisk(context, existingOffers.length > 0),
    suggestedClients: demand.suggestedClients.map((client) => ({
      ...client,
      predictedRevenue30d: toOneDecimal(client.predictedUnits30d * unitPrice),
    })),
    existingOffers,
    strategySuggestions,
    companionProducts: demand.companionProducts,
    monthlyDemandUnits: toOneDecimal(monthly),
    dailyDemandUnits: toOneDecimal(daily),
    recentBuyers: demand.recentBuyers,
    suggestedSellWindowDays: proposed,
    targetSellWindowDays: days,
    targetWindowMode: context.targetWindowMode,
    requiredDailyUnits: toOneDecimal(quantity / days),
    requiredDemandLift: shown(context.requiredDemandLift),
    selloutDays: shown(selloutDays),
    demandCoverageMonths: shown(context.pressureMonths),
  };
}
