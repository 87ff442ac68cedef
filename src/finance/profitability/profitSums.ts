import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { normalizeOrderState } from '@/core/records/orderStates';
import type { Producto } from '@/core/records/producto';
import { SUPPLIER_ACCOUNT } from '@/finance/expenses/list/expenseClassification';
import type { DayRange } from '@/finance/profitability/summaryPeriod';
import { sumOf } from '@/finance/shared/pesos';
import {
  buildSkuCostMap,
  computeLineCost,
  computeManifestMerchandiseCost,
} from '@/purchasing/services/merchandiseCosts';

// What the summary, the cash flow and the wallet add up in the same way. Amounts are pesos.

export const SUPPLIER_CATEGORY = 'Pago Proveedores';

type Outflow = Pick<
  GastoGeneral,
  'monto' | 'codigoCuentaContable' | 'categoriaGastoOriginal' | 'cuentaContable'
>;

/** Case and blanks count. */
export const paysSuppliers = (outflow: Outflow): boolean =>
  outflow.codigoCuentaContable === SUPPLIER_ACCOUNT ||
  outflow.categoriaGastoOriginal === SUPPLIER_CATEGORY ||
  outflow.cuentaContable === SUPPLIER_CATEGORY;

export const sumOperatingExpenses = (outflows: readonly Outflow[]): number =>
  sumOf(outflows, (outflow) => (paysSuppliers(outflow) ? 0 : outflow.monto));

const isCost = (cost: unknown): cost is number => typeof cost === 'number' && cost > 0;

/** The product's own cost, else a price list's. A cost stored as a text doesn't count. */
export const numericUnitCost = ({ costo, precios }: Producto): number =>
  [
    costo,
    ...Object.values(precios ?? {}).map((entry) => (typeof entry === 'object' ? entry?.costo : 0)),
  ].find(isCost) ?? 0;

/** A return counts negative, a combo costs its parts. */
export const sumLineCosts = (orders: readonly Pedido[], costOf: (sku: unknown) => number): number =>
  sumOf(orders, ({ items }) =>
    sumOf(items ?? [], (item) =>
      computeLineCost(item, toFiniteNumber(item.unidades) || toFiniteNumber(item.qty), costOf),
    ),
  );

export const ordersOfPeriod = (orders: readonly Pedido[], { start, end }: DayRange): Pedido[] =>
  orders.filter(({ fecha }) => {
    const day = typeof fecha === 'string' ? fecha.slice(0, 10) : '';
    return day >= start && day <= end;
  });

const ordersById = rememberForList(
  (orders: readonly Pedido[]) => new Map(orders.map((order) => [order.id, order])),
);

/** A run that is still out has collected nothing yet, and what it carries may come back. */
const isStillOut = ({ estado }: ManifiestoEntrega) =>
  ['ASIGNADO', 'EN CURSO'].includes(normalizeOrderState(estado));

/** What the manifests brought in, and what the goods of those cost. */
export function sumCollections(
  manifests: readonly ManifiestoEntrega[],
  orders: readonly Pedido[],
  products: readonly Producto[],
) {
  const byId = ordersById(orders);
  const costs = buildSkuCostMap(products);
  const closed = manifests.filter((manifest) => !isStillOut(manifest));
  return {
    collected: sumOf(closed, ({ recaudoTotal }) => recaudoTotal),
    cost: sumOf(closed, (manifest) => computeManifestMerchandiseCost(manifest, byId, costs)),
  };
}
