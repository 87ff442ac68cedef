/*
 * Adds up the lines of an order into the amount before discounts, the discount given and the value
 * of the returns.
 */
import type { ItemPedido } from '@/core/records/orderRecord';
import { isComboLine, isReturnLine, isReturnOrExchangeLine } from '@/orders/card/orderLineRules';

/** Pesos. */
export interface OrderTotals {
  /** Sum of the lines before their discounts, without returns and exchanges. */
  gross: number;
  totalDiscount: number;
  /** 0 or negative. */
  returnDiscount: number;
}

export function summarizeOrderTotals(lines: ItemPedido[]): OrderTotals {
  const totals: OrderTotals = { gross: 0, totalDiscount: 0, returnDiscount: 0 };
  for (const line of lines) {
    const subtotal = line.subtotal || 0;
    if (isReturnLine(line)) totals.returnDiscount += subtotal;
    // Comes after the sum of returns, which would otherwise stay 0.
    if (isReturnOrExchangeLine(line)) continue;
    // A combo counts with its subtotal on both sides, so it adds no discount.
    const beforeDiscount = isComboLine(line) ? subtotal : (line.unidades || 0) * (line.precio || 0);
    totals.gross += beforeDiscount;
    totals.totalDiscount += beforeDiscount - subtotal;
  }
  return totals;
}
