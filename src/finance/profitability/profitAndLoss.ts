/*
 * Derives gross and net profit from orders, expenses and product costs that the caller has already
 * limited to one period.
 */
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import {
  numericUnitCost,
  sumLineCosts,
  sumOperatingExpenses,
} from '@/finance/profitability/profitSums';
import { sumOf } from '@/finance/shared/pesos';

/** Pesos, fractions kept. */
export interface ProfitAndLossFigures {
  ingresos: number;
  totalCostos: number;
  utilidadBruta: number;
  utilidadNeta: number;
  totalGastosOperacionales: number;
}

/** Orders and expenses are those of the period. */
export function computeProfitAndLoss(input: {
  pedidosData: Pedido[];
  gastosData: GastoGeneral[];
  catalogo: Producto[];
}): ProfitAndLossFigures {
  // Where several products share a normalized SKU, the last one sets the cost, even if that cost
  // is 0.
  const costs = new Map(
    input.catalogo.map((product) => [normalizeSkuKey(product.sku), numericUnitCost(product)]),
  );
  costs.delete('');
  // Every order not marked 'ANULADO' is a sale here, invoiced or not, which is broader than the
  // sales in the break-even figures.
  const sales = input.pedidosData.filter(({ estado }) => estado !== 'ANULADO');
  // A total that isn't a number adds 0, but the order stays among the sales and its lines still
  // add to the costs.
  const ingresos = sumOf(sales, ({ total }) => (typeof total === 'number' ? total : 0));
  const totalCostos = sumLineCosts(sales, (sku) => costs.get(normalizeSkuKey(sku)) ?? 0);
  const totalGastosOperacionales = sumOperatingExpenses(input.gastosData);
  const utilidadBruta = ingresos - totalCostos;
  // Sales of 1,000,000 with costs of 600,000 leave 400,000 gross; expenses of 450,000 then bring
  // the net to -50,000. Losses are returned as negative numbers, not raised to zero.
  return {
    ingresos,
    totalCostos,
    utilidadBruta,
    utilidadNeta: utilidadBruta - totalGastosOperacionales,
    totalGastosOperacionales,
  };
}
