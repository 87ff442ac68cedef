import type {
  IndexedOrder,
  ParetoDaySale,
  ParetoProductSale,
} from '@/seller/index/vendorDataIndex';

const NO_SALE_STATES = new Set(['DEVOLUCION', 'SIN VENTA', 'NO VENTA']);

export const countsForPareto = (order: IndexedOrder): boolean =>
  order.validSale && !!order.clientId && !!order.date && !NO_SALE_STATES.has(order.status);

/** Adds an order to the sales of its client and day. It is worth the larger of its lines and its total. */
export function addParetoSale(
  sales: Map<string, ParetoDaySale>,
  order: IndexedOrder,
  clientName: string,
  products: readonly ParetoProductSale[],
): void {
  const value = Math.max(
    order.total,
    products.reduce((sum, { subtotal }) => sum + subtotal, 0),
  );
  if (value <= 0) return;

  const { clientId, date } = order;
  const key = `${date}|${clientId}`;
  const sale = sales.get(key) ?? {
    clientId,
    clientIdentifiers: [],
    clientName,
    date,
    total: 0,
    orderCount: 0,
    products: [],
    ordersWithoutDetail: 0,
  };
  sales.set(key, sale);
  sale.total += value;
  sale.orderCount += 1;
  if (products.length === 0) sale.ordersWithoutDetail += 1;
  sale.clientIdentifiers = [...new Set([...sale.clientIdentifiers, ...order.clientIdentifiers])];

  const bySku = new Map(sale.products.map((product) => [product.sku, product]));
  for (const product of products) {
    const sum = bySku.get(product.sku);
    if (!sum) {
      bySku.set(product.sku, product);
      continue;
    }
    sum.quantity += product.quantity;
    sum.subtotal += product.subtotal;
    sum.presentation ||= product.presentation;
  }
  sale.products = [...bySku.values()];
}
