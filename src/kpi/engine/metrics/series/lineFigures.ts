import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import { getLineUnits } from '@/core/records/orderReadings';
import type { ItemPedido } from '@/core/records/orderRecord';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';

export interface LineFigures {
  /** Pesos. */
  amount: number;
  units: number;
}

export const lineName = (line: ItemPedido): string =>
  line.descripcion || line.nombre || line.sku || 'Producto';

/** Price by units, from the present names alone. */
export function plainLineFigures(line: ItemPedido): LineFigures {
  const units = getLineUnits(line);
  return { amount: toFiniteNumber(line.precio) * units, units };
}

/** A line without price or units takes its stated amount, and its units follow from that. */
function completeFigures(
  storedUnits: unknown,
  storedPrice: unknown,
  statedAmount: unknown,
): LineFigures {
  const units = parseMoneyText(storedUnits);
  const price = parseMoneyText(storedPrice);
  const amount = price * units || parseMoneyText(statedAmount);
  if (units !== 0 || amount <= 0) return { amount, units };
  return { amount, units: price > 0 ? roundToCents(amount / price) : 1 };
}

/** Of each figure the first of its names that the line has, also when it holds 0. */
export function presentLineFigures(line: ItemPedido): LineFigures {
  return completeFigures(
    line.qty ??
      line.unidades ??
      line.cantidad ??
      line.cant ??
      line.cantidad_pedida ??
      line.quantity,
    line.precio ?? line.price ?? line.valorUnitario ?? line.unitPrice,
    line.subtotal ??
      line.totalLinea ??
      line.total_linea ??
      line.valor_total ??
      line.importe ??
      line.total,
  );
}

/** Of each figure the first of its names that holds something else than 0. */
export function filledLineFigures(line: ItemPedido): LineFigures {
  return completeFigures(
    line.qty ||
      line.unidades ||
      line.cantidad ||
      line.cant ||
      line.cantidad_pedida ||
      line.quantity,
    line.precio || line.price,
    line.subtotal || line.total || line.valor_total,
  );
}
