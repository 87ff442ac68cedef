import type { Cliente } from '@/core/records/cliente';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { orderLines } from '@/kpi/engine/metrics/recordReaders';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';
import { dayOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { segmentOf } from '@/kpi/engine/metrics/sales/recordLookups';
import type { ChartDrilldownRecord } from '@/kpi/engine/metrics/series/chartDrilldown';
import { lineName, plainLineFigures } from '@/kpi/engine/metrics/series/lineFigures';
import { clientKeyOf, type OrderLookups } from '@/kpi/engine/metrics/series/orderLookups';

// The records that a chart lists when one of its points is opened.

export const orderNumberOf = (order: Pedido): string => order.numero_pedido || order.id;

/** The whole order as one record; a record of one of its lines starts from it. */
export function orderRecord(
  order: Pedido,
  client: Cliente | undefined,
  lookups: OrderLookups,
): ChartDrilldownRecord {
  return {
    date: dayOf(order),
    amount: parseMoneyText(order.total),
    units: 0,
    clientName: client?.nombre || order.clienteNombre || 'Cliente',
    clientId: clientKeyOf(order),
    orderId: orderNumberOf(order),
    zone: lookups.resolveClientZone(client, order),
  };
}

/** An order as the charts of clients and segments list it. */
export function segmentedOrderRecord(order: Pedido, lookups: OrderLookups): ChartDrilldownRecord {
  const client = lookups.clientByKey(clientKeyOf(order));
  return {
    ...orderRecord(order, client, lookups),
    segment: segmentOf(client),
    salespersonName: order.vendedorNombre || order.creado_por || order.creadoPor || 'Vendedor',
  };
}

/** A record for each line; an order without lines is its own record. */
export function lineRecords(
  order: Pedido,
  ofOrder: ChartDrilldownRecord,
  productOf: (line: ItemPedido) => { sku: string; category: string },
): ChartDrilldownRecord[] {
  const lines = orderLines(order);
  if (!lines.length)
    return [{ ...ofOrder, productName: 'Pedido sin detalle', sku: '', category: 'General' }];
  return lines.map((line) => {
    const { amount, units } = plainLineFigures(line);
    const { sku, category } = productOf(line);
    // Field by field: spreading takes many times as long, and a seller may have 100,000 lines.
    return {
      date: ofOrder.date,
      amount,
      units,
      clientName: ofOrder.clientName,
      clientId: ofOrder.clientId,
      productName: lineName(line),
      sku,
      salespersonName: ofOrder.salespersonName,
      segment: ofOrder.segment,
      zone: ofOrder.zone,
      city: ofOrder.city,
      hood: ofOrder.hood,
      orderId: ofOrder.orderId,
      category,
    };
  });
}
