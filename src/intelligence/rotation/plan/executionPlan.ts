import { clamp } from '@/core/functions/clamp';
import { totalOf } from '@/intelligence/shared/figures';
import { formatQuantity } from '../rotationFormats';
import { bestFirst } from './clientTargets';
import type {
  RotationContext,
  RotationExecutionOptions,
  RotationExecutionPlan,
} from './rotationRecords';

export const LONGEST_WINDOW = 120;

const TOP_CLIENTS = 5;

/** To a figure that one would put on a price tag; 0 for what is no price. */
export function toLadderPrice(price: number): number {
  if (!Number.isFinite(price) || price <= 0) return 0;
  const step = price >= 100_000 ? 1000 : price >= 20_000 ? 500 : price >= 5000 ? 100 : 50;
  return Math.round(price / step) * step;
}

/** Units that one of the best clients takes in 30 days. */
function topClientUnits({ directClients, prospectClients }: RotationContext): number {
  const top = [...directClients.slice(0, TOP_CLIENTS), ...prospectClients.slice(0, TOP_CLIENTS)]
    .sort(bestFirst)
    .slice(0, TOP_CLIENTS);
  return totalOf(top, (client) => client.predictedUnits30d) / Math.max(1, top.length);
}

function clientsNeeded(context: RotationContext, days: number, unitsAClient: number, bias: number) {
  const { quantity, monthlyDemandUnits, requiredDemandLift: lift, pressureMonths } = context;
  const usualOrder = Math.max(unitsAClient, ((monthlyDemandUnits / 30) * days) / 6, 2);
  const base = clamp(Math.ceil(quantity / usualOrder), 2, 18);
  const forLift = lift === null ? 2 : clamp(Math.ceil(5 * (lift - 1)), 0, 6);
  const forPressure = clamp(Math.ceil(2 * ((pressureMonths ?? 0) - 1)), 0, 4);
  return clamp(base + bias + forLift + forPressure, 2, 18);
}

/** Never below the landed cost and a small margin. */
function discountedPrice(context: RotationContext, isAggressive: boolean | undefined): number {
  const { quantity, unitCost, unitPrice, extraCost, requiredDemandLift, pressureMonths } = context;
  const landedCost = Math.max(0, unitCost + extraCost / quantity);
  const margin = unitPrice > 0 ? (unitPrice - landedCost) / unitPrice : 0;
  const hasRoom = margin > 0.28;
  const floor = toLadderPrice(landedCost * (hasRoom ? 1.12 : margin > 0.18 ? 1.09 : 1.05));
  const discount =
    (isAggressive ? 0.03 : 0) +
    clamp(0.05 * ((requiredDemandLift ?? 0) - 1), 0, 0.12) +
    clamp(0.03 * ((pressureMonths ?? 0) - 1.1), 0, 0.08);
  return Math.max(
    floor,
    toLadderPrice(unitPrice * (1 - Math.min(discount, hasRoom ? 0.12 : 0.08))),
  );
}

function diagnose({ requiredDemandLift: lift, dailyDemandUnits }: RotationContext): string {
  if (lift === null || dailyDemandUnits <= 0) {
    return 'El historial no marca una velocidad firme, asi que este lote necesita seguimiento diario desde el primer contacto.';
  }
  const verdict =
    lift > 1.05
      ? `necesitas subir el ritmo ${Math.round(100 * (lift - 1))}%.`
      : 'la meta luce alcanzable con seguimiento comercial.';
  return `Hoy el historial soporta ${formatQuantity(dailyDemandUnits)} uds/dia, asi que ${verdict}`;
}

/** How a strategy would sell the purchase: to how many clients, how much each, how fast and at what price. */
export function buildExecutionPlan(
  context: RotationContext,
  options: RotationExecutionOptions,
): RotationExecutionPlan {
  const { quantity } = context;
  const days =
    context.targetWindowMode === 'MANUAL' ? context.targetSellWindowDays : options.windowDays;
  const unitsAClient = (topClientUnits(context) / 30) * days;
  const clients = clientsNeeded(context, days, unitsAClient, options.clientBias);
  const wanted = Math.ceil(Math.max(unitsAClient, quantity / clients) + options.qtyBias);
  const orderSize = clamp(wanted, 1, Math.max(1, quantity));
  const price = options.preservePrice
    ? context.unitPrice
    : discountedPrice(context, options.aggressive);
  const current = Math.min(clients, context.directClients.length);
  const goal = [
    `Meta comercial: ${formatQuantity(quantity)} uds en ${days} dias,`,
    `${formatQuantity(quantity / days)} uds/dia,`,
    `${clients} clientes foco (${current} actuales y ${clients - current} por abrir)`,
    `y ticket sugerido de ${orderSize} uds.`,
  ];
  return {
    suggestedUnitPrice: price > 0 ? price : null,
    suggestedOrderQty: orderSize,
    targetClientCount: clients,
    executionWindowDays: days,
    directorNote: [options.note, ...goal, diagnose(context)].join(' '),
  };
}
