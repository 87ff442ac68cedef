import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import { isCalledOffState } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { normalizeStatusCode } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { presentValues } from '@/seller/identity/clientIdentity';
import { firstCalendarDate } from '@/seller/identity/recordDates';
import { readProductSale, richestLineList, skuKey } from '@/seller/index/orderLineReading';
import { addParetoSale, countsForPareto } from '@/seller/index/paretoDaySales';
import type { IndexedOrder, ParetoDaySale } from '@/seller/index/vendorDataIndex';
import type { ParetoRoute } from '@/seller/route-panels/paretoRouteClients';

export const ORDER_CLIENT_FIELDS = ['clienteId', 'cliente_id', 'ClienteId', 'clienteCodigo'];
const DATE_FIELDS = ['fechaPedido', 'fecha', 'createdAt', 'created_at'];

export const paretoOrderDate = (order: Pedido): string =>
  firstCalendarDate(presentValues(order, DATE_FIELDS));

const productsBySku = rememberForList(
  (catalogo: readonly Producto[]) =>
    new Map(catalogo.map((product) => ({ ...product })).map((copy) => [skuKey(copy), copy])),
);

/** The route's sales by client and day, for hosts without a commercial index. */
export function salesOfOrders(
  orders: readonly Pedido[],
  catalogo: readonly Producto[],
  route: ParetoRoute,
): ParetoDaySale[] {
  const products = productsBySku(catalogo);
  const sales = new Map<string, ParetoDaySale>();
  for (const source of orders) {
    const client = route.find(presentValues(source, ORDER_CLIENT_FIELDS)[0]);
    if (!client) continue;
    const status = normalizeStatusCode(source.estado || source.status).replaceAll('_', ' ');
    const order: IndexedOrder = {
      id: source.id,
      date: paretoOrderDate(source),
      total: toFiniteNumber(source.total),
      status,
      validSale: !isCalledOffState(status),
      clientId: client.code,
      clientIdentifiers: [],
      clientNames: [],
    };
    if (!countsForPareto(order)) continue;
    const sold = richestLineList(source).flatMap(
      (line) => readProductSale(line, (sku) => products.get(sku)) ?? [],
    );
    addParetoSale(sales, order, toTrimmedText(source.clienteNombre), sold);
  }
  return [...sales.values()];
}
