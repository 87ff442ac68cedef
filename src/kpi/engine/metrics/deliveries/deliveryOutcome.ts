import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { parseLenientAmount } from '@/kpi/engine/metrics/amountReaders';
import { CANCELLED_STATES, DELIVERED_STATES } from '@/kpi/engine/metrics/operations/workingSets';
import { orderLines } from '@/kpi/engine/metrics/recordReaders';
import { statusCode } from '@/kpi/engine/metrics/statusCode';

const TOTAL_FIELDS = [
  'total',
  'totalPedido',
  'valorTotal',
  'montoTotal',
  'totalValorDeclarado',
] as const;

/** An order of the list, or the copy of one that an older manifest embeds. */
export type ShippedOrder = Partial<
  Pick<Pedido, 'estado' | 'entregaInfo' | 'registroEntrega' | 'items'> &
    Record<(typeof TOTAL_FIELDS)[number], number | string>
>;

function lineValue(line: ItemPedido): number {
  const subtotal = parseLenientAmount(line.subtotal);
  if (subtotal > 0) return subtotal;
  const units = parseLenientAmount(line.qty ?? line.unidades ?? line.cantidad);
  return units * parseLenientAmount(line.precio ?? line.precioUnitario);
}

/** Pesos: the sum of the lines, else the first stored total above 0. */
export function orderValue(order: ShippedOrder | null | undefined): number {
  if (!order) return 0;
  const sum = orderLines(order).reduce((total, line) => total + lineValue(line), 0);
  if (sum > 0) return sum;
  return (
    TOTAL_FIELDS.map((field) => parseLenientAmount(order[field])).find((total) => total > 0) ?? 0
  );
}

const OUTCOMES = [
  'resent',
  'rejected',
  'failed',
  'delivered',
  'partial',
  'punctual',
  'perfect',
  'cancelled',
] as const;

export type DeliveryOutcome = (typeof OUTCOMES)[number];

const isResend = (code: string) => code === 'REENVIO' || code === 'NO_ENTREGADO';
const isPartial = (code: string) => code === 'ENTREGADO_PARCIAL' || code === 'PARCIAL';
const isHandedOver = (code: string) =>
  code === 'ENTREGADO' || code === 'ENTREGADO_TOTAL' || isPartial(code);
const isCancellation = (code: string) => code === 'RECHAZADO' || CANCELLED_STATES.has(code);

/** From the order's state, its last attempt and its recorded delivery. `cancelled` goes by the state alone. */
function outcomesOf(order: ShippedOrder): Record<DeliveryOutcome, boolean> {
  const state = statusCode(order.estado);
  const attempt = statusCode(order.entregaInfo?.status);
  const final = statusCode(order.registroEntrega?.estadoFinal);
  const cancelled = isCancellation(state);
  const resent = isResend(attempt) || isResend(final) || state === 'NO_ENTREGADO';
  const rejected = cancelled || attempt === 'RECHAZADO' || isCancellation(final);
  const failed = resent || rejected;
  const partial = isPartial(attempt) || isPartial(final) || state === 'ENTREGADO_PARCIAL';
  const delivered =
    !failed &&
    (isHandedOver(attempt) ||
      isHandedOver(final) ||
      DELIVERED_STATES.has(state) ||
      DELIVERED_STATES.has(final));
  const punctual = delivered && !order.entregaInfo?.reprogramado;
  return {
    resent,
    rejected,
    failed,
    delivered,
    partial,
    punctual,
    perfect: delivered && !partial,
    cancelled,
  };
}

/** Orders by outcome; one order may have several. */
export interface DeliveryTally {
  count: Record<DeliveryOutcome, number>;
  /** Pesos; only what went wrong is valued. */
  value: Record<Exclude<DeliveryOutcome, 'delivered' | 'punctual' | 'perfect'>, number>;
}

const VALUED_OUTCOMES = ['resent', 'rejected', 'failed', 'partial', 'cancelled'] as const;

export function emptyTally(): DeliveryTally {
  const value = { resent: 0, rejected: 0, failed: 0, partial: 0, cancelled: 0 };
  return { count: { ...value, delivered: 0, punctual: 0, perfect: 0 }, value };
}

export function addToTally({ count, value }: DeliveryTally, order: ShippedOrder): void {
  const outcomes = outcomesOf(order);
  for (const outcome of OUTCOMES) if (outcomes[outcome]) count[outcome] += 1;
  if (!outcomes.failed && !outcomes.partial) return;
  const pesos = orderValue(order);
  for (const outcome of VALUED_OUTCOMES) if (outcomes[outcome]) value[outcome] += pesos;
}
