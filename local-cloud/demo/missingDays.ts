import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Database } from '../contract';
import { bringTrailUpToToday, layOutAuditTrail } from './auditTrail';
import { clientFigures } from './clientFigures';
import { layOutDeliveries } from './deliveries';
import { layOutDaySummaries } from './fieldReports';
import { demoExpenses } from './material/expenses';
import { demoChangeOfToday } from './material/inventory';
import { layOutMonth } from './months';
import {
  advanceNumbering,
  MANIFEST_NUMBERINGS,
  nextNumber,
  numberOrders,
  ORDER_NUMBERINGS,
} from './numbering';
import { buildOrders, type DemoOrder, storeOrders } from './orders';
import { RecordWriter, toFields } from './records';
import { layOutDayRecords, layOutRoutes, ROUTE_DAYS_AHEAD } from './routes';
import { layOutVisits, VISIT_DAYS_AHEAD } from './visits';
import type { DemoWorld } from './world';

/** A month's audit log begins with a settled incident: if need be, the oldest open order was delivered in part. */
function includeSettlement(orders: readonly DemoOrder[]): void {
  const oldest = orders.find(({ order }) => order.estado === 'FACTURADO');
  if (!oldest || orders.some(({ outcome }) => outcome?.handled)) return;
  oldest.order.estado = 'ENTREGADO';
  oldest.outcome = { estadoFinal: 'ENTREGADO_PARCIAL', handled: true };
}

/** Adds what happened after the day `until`, numbered from where the company stands. */
export function addMissingDays(world: DemoWorld, db: Database, until: string): void {
  const { files, calendar, records, size, now } = world;
  let missing = 1;
  while (calendar.day(-missing) > until) missing += 1;

  const todays = files.orders.filter(({ daysAgo }) => daysAgo === 0);
  const orders = buildOrders(world, todays, missing - 1);
  const isNewMonth = until.slice(0, 7) < calendar.month(0);
  if (isNewMonth) includeSettlement(orders);
  const first = db.transaction((tx) => ({
    order: nextNumber(tx.get(ORDER_NUMBERINGS)),
    manifest: nextNumber(tx.get(MANIFEST_NUMBERINGS)),
  }));
  const nextOrder = numberOrders(orders, first.order);
  const runs = `manifiesto-${calendar.day(0)}`;
  const nextManifest = layOutDeliveries(world, orders, first.manifest, runs);
  bringTrailUpToToday(world, orders);
  // Clients learn of a document by its time of change: nothing new may look older than what they have.
  for (const { order } of orders) order.updatedAt = now;
  storeOrders(world, orders);
  layOutAuditTrail(world, {
    orders,
    purchases: [],
    changes: [demoChangeOfToday(calendar, files.products, now)],
    stockOf: (sku) => {
      const path = `productos/${world.products.get(sku)?.id ?? sku}`;
      return toFiniteNumber(db.transaction((tx) => tx.get(path))?.stock_disponible);
    },
  });

  const visits = Math.round((size.visits * missing) / files.demand.orders.days);
  layOutVisits(world, orders, visits, {
    newest: -VISIT_DAYS_AHEAD,
    oldest: missing - 1 - VISIT_DAYS_AHEAD,
  });
  layOutDaySummaries(world, 1, Math.min(10, missing));
  layOutDayRecords(world, layOutRoutes(world, world.clients, 0, ROUTE_DAYS_AHEAD), orders);
  const expenses = demoExpenses(calendar, world.scale);
  records.putAll(
    'gastos_generales',
    expenses.filter(({ fecha }) => fecha > until),
  );
  records.store();

  if (isNewMonth) {
    const replacing = new RecordWriter(db);
    layOutMonth({ ...world, records: replacing });
    replacing.store();
  }
  db.transaction((tx) => {
    for (const [code, { ticket_promedio, ...figures }] of clientFigures(orders)) {
      const path = `clientes/${world.clients.get(code)?.id}`;
      if (tx.get(path)) tx.merge(path, { ...toFields(figures), updatedAt: tx.now });
    }
    advanceNumbering(tx, ORDER_NUMBERINGS, nextOrder);
    advanceNumbering(tx, MANIFEST_NUMBERINGS, nextManifest);
  });
}
