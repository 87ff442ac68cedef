/*
 * Suggests what a client may order next, based on past purchases. The client's sold lines are
 * summed by SKU, the average line is scaled to the days until the next visit, and the result is
 * limited by the catalogue's stock. The rows and their total in pesos are computed afresh on each
 * call.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { getLineUnits } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { isComboLine } from '@/orders/card/orderLineRules';
import { indexProductsBySku } from '@/orders/card/productSearch';
import { isSoldLine } from '@/seller/order/orderLines';

/** A product that the client has bought before, with the units suggested for the order being taken. */
export interface SugerenciaHistorial {
  sku: string;
  nombre: string;
  /** Pesos a unit, as last paid. */
  precio: number;
  unidadesSugeridas: number;
  /** Units in the client's past orders. */
  unidadesHistorial: number;
  /**
   * 0 also stands for a product that isn't in the catalogue.
   */
  stockDisponible: number;
  /** `YYYY-MM-DD`; a time may follow. '' when unknown. */
  fechaUltimaCompra: string;
  presentacion?: string;
}

export interface PurchaseSuggestion {
  /** Most bought first. */
  detalle: SugerenciaHistorial[];
  /** Pesos. */
  totalSugerido: number;
}

export const NO_SUGGESTION: PurchaseSuggestion = { detalle: [], totalSugerido: 0 };

export const USUAL_FREQUENCY_DAYS = 15;
const DAYS_PER_MONTH = 30;

interface Purchases {
  nombre: string;
  precio: number;
  date: string;
  units: number;
  /**
   * Counts lines, not orders: a SKU on two lines of one order adds 2.
   */
  times: number;
}

function purchasesBySku(orders: readonly Pedido[], clientId: string): Map<string, Purchases> {
  const bySku = new Map<string, Purchases>();
  for (const order of orders) {
    // The code may be in any of three fields and has to match exactly.
    if (![order.clienteId, order.cliente_id, order.ClienteId].includes(clientId)) continue;
    // An empty date sorts before every other, so an undated order never replaces the price of a
    // dated one.
    const date = order.fecha ?? '';
    // The first list that has lines is used alone; adding them up could count a line twice.
    const lines = [order.items, order.lineas, order.productos].find((list) => list?.length) ?? [];
    for (const line of lines) {
      if (!line.sku || !isSoldLine(line) || isComboLine(line)) continue;
      const precio = toFiniteNumber(line.precio);
      const known = bySku.get(line.sku) ?? {
        nombre: line.nombre,
        precio,
        date,
        units: 0,
        times: 0,
      };
      // Units and times grow with every line, but price and date change only for a later date, so
      // the orders may come in any order. On the same date the first price stays.
      bySku.set(line.sku, {
        ...known,
        ...(date > known.date && { precio, date }),
        units: known.units + getLineUnits(line),
        times: known.times + 1,
      });
    }
  }
  return bySku;
}

/** `frequencyDays` is the time until the next visit; 0 stands for 15. */
export function suggestFromHistory(
  orders: readonly Pedido[],
  clientId: string,
  frequencyDays: number,
  catalogo: readonly Producto[],
): PurchaseSuggestion {
  const products = indexProductsBySku(catalogo);
  const days = toFiniteNumber(frequencyDays) || USUAL_FREQUENCY_DAYS;
  const detalle = Array.from(purchasesBySku(orders, clientId), ([sku, bought]) => {
    const product = products.get(sku);
    const stock = toFiniteNumber(product?.stock_disponible);
    const average = Math.round(bought.units / bought.times);
    // 60 units in 3 lines average 20; for 45 days that is 20 * 45 / 30 = 30, which a stock of 12
    // cuts to 12. Without stock the 30 stays. Small results are raised to 1.
    const wanted = Math.max(1, Math.round((average * days) / DAYS_PER_MONTH));
    return {
      sku,
      nombre: bought.nombre || product?.nombre || sku,
      precio: bought.precio,
      unidadesSugeridas: stock > 0 ? Math.min(wanted, stock) : wanted,
      unidadesHistorial: bought.units,
      stockDisponible: stock,
      fechaUltimaCompra: bought.date,
      ...(product?.presentacion && { presentacion: product.presentacion }),
    };
  }).sort((a, b) => b.unidadesHistorial - a.unidadesHistorial);
  const totalSugerido = detalle.reduce((sum, row) => sum + row.precio * row.unidadesSugeridas, 0);
  return { detalle, totalSugerido };
}
