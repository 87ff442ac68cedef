/*
 * Lays out the whole demo company from the written material, one subject after another, through
 * the record writer that the world carries. The orders are built first, and the same list then
 * runs through numbering, deliveries, invoicing and the trail before it is stored; visits, client
 * figures and stock work from it too. What numbering and deliveries return goes on to the
 * configuration as the next numbers. The writer's store call comes last, so a new step belongs
 * before it.
 */
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { Accounts } from '../contract';
import { bringTrailUpToToday, layOutAuditTrail } from './auditTrail';
import { clientsWithFigures } from './clientFigures';
import { layOutClientLog } from './clientLog';
import { layOutDeliveries } from './deliveries';
import { layOutInvoicingProvider } from './electronicInvoices';
import { layOutDaySummaries } from './fieldReports';
import { layOutManualReturns } from './manualReturns';
import { demoActivities } from './material/activities';
import { demoCoachings, demoShopAudits } from './material/audits';
import { answeredCoachingQuestions, answeredShopQuestions } from './material/checklists';
import {
  DEMO_ACHIEVEMENT,
  demoCampaign,
  demoNotifications,
  demoQuotes,
} from './material/crmFollowUp';
import { demoExpenses, demoOldExpense } from './material/expenses';
import { demoFreeShops, NO_ZONE } from './material/freeShops';
import { demoInterventions, demoPerformanceLogs } from './material/interventions';
import {
  demoChangeOfToday,
  demoCostAdjustment,
  demoInventoryChanges,
  demoNegativeOutflows,
} from './material/inventory';
import { demoScheduledPayments, demoWalletMovements } from './material/obligations';
import { demoOffers } from './material/offers';
import { demoOpportunities } from './material/opportunities';
import { demoPayRules } from './material/payroll';
import { demoKnownIssues, demoSupportAlerts, demoTickets } from './material/support';
import { demoTasks } from './material/tasks';
import { layOutMonth } from './months';
import { numberOrders } from './numbering';
import { buildOrders, type DemoOrder, storeOrders } from './orders';
import { layOutPeople } from './people';
import { layOutPurchases } from './purchases';
import {
  layOutDayRecords,
  layOutDraftRoute,
  layOutRoutes,
  ROUTE_DAYS_AHEAD,
  ROUTE_DAYS_BACK,
} from './routes';
import { layOutVisits, VISIT_DAYS_AHEAD } from './visits';
import { type DemoWorld, presentStock } from './world';
import { layOutZones } from './zones';

/** Thirteen months of the company, up to the present moment. */
export function layOutWholeCompany(world: DemoWorld, accounts: Accounts): void {
  const { files, calendar, records, size } = world;
  const { days } = files.demand.orders;
  // Five days before the reach of the orders: with 390 days, 395 days ago. It dates what the
  // company had from the start, such as suppliers and products.
  const longAgo = calendar.moment(calendar.day(-days - 5), '08:00');

  const orders = buildOrders(world, files.orders, days);
  layOutPeople(
    records,
    accounts,
    { roles: files.roles, users: withOwnGoals(world, orders) },
    longAgo,
  );
  // This result and the next one end up as siguienteNum in the active numberings of
  // layOutConfiguration.
  const nextOrder = numberOrders(orders, 1);
  const nextManifest = layOutDeliveries(world, orders, 1, 'manifiesto');
  layOutInvoicingProvider(world, orders);
  bringTrailUpToToday(world, orders);
  storeOrders(world, orders);
  layOutVisits(world, orders, size.visits, { newest: -VISIT_DAYS_AHEAD, oldest: days });
  layOutClientLog(world, orders);
  layOutManualReturns(world, orders);
  layOutDaySummaries(world, 1, 10);

  layOutContacts(world, orders, longAgo);
  // The inner call runs first: purchases are laid out before the stock, whose trail and cost
  // adjustment read them.
  layOutStock(world, orders, layOutPurchases(world, orders), longAgo);
  layOutConfiguration(world, nextOrder, nextManifest);
  layOutMonth(world);
  layOutMoney(world);
  layOutOfficeWork(world);
  records.store();
}

/** A seller's monthly goal follows from his own sales. */
function withOwnGoals({ files }: DemoWorld, orders: readonly DemoOrder[]) {
  const halfYear = new Map<string, number>();
  for (const { order, daysAgo } of orders) {
    if (daysAgo > 182) continue;
    const seller = order.vendedorId ?? '';
    halfYear.set(seller, (halfYear.get(seller) ?? 0) + order.total);
  }
  // 5,400,000 is six times 900,000, so the goal is the monthly average divided by 0.9, in full
  // millions: sales of 54,000,000 average 9,000,000 a month and give a goal of 10,000,000. Sales
  // below 2,700,000 give 0. Users without the field stay without it, and files.users is not
  // changed.
  return files.users.map((user) =>
    user.meta_mensual === undefined
      ? user
      : { ...user, meta_mensual: Math.round((halfYear.get(user.id) ?? 0) / 5400000) * 1000000 },
  );
}

/** Clients, suppliers, zones and the sellers' routes. */
function layOutContacts(world: DemoWorld, orders: readonly DemoOrder[], longAgo: Date): void {
  const { files, calendar, records, now } = world;
  const clients = clientsWithFigures(world, orders);
  // layOutOfficeWork stores the audits from the same call, so both must keep the same arguments
  // for a client's stamp to match its audit.
  const audits = demoShopAudits(calendar, answeredShopQuestions);
  for (const client of clients) {
    // find stops at the client's first audit, which is the latest only while the list begins with
    // the newest. A client without an audit gets no stamp.
    const latest = audits.find(({ clienteId }) => clienteId === client.codigo);
    const stamp = latest && {
      last_audit_score: latest.puntajeTotal,
      last_audit_date: latest.fecha,
    };
    records.put('clientes', { ...client, ...stamp });
  }
  for (const supplier of files.suppliers) {
    const moments = { fecha_creacion: longAgo, createdAt: longAgo, updatedAt: longAgo };
    records.put('clientes', { ...supplier, ...moments });
  }
  const byCode = new Map(clients.map((client) => [client.codigo, client]));
  // The routes are laid out first, as the day records are made from what they return. Days count
  // forward here, so the past end is negative.
  layOutDayRecords(world, layOutRoutes(world, byCode, -ROUTE_DAYS_BACK, ROUTE_DAYS_AHEAD), orders);

  const freeShops = demoFreeShops(calendar, 1001 + clients.length);
  for (const shop of freeShops) records.put('clientes', { ...shop, updatedAt: now });
  // The draft route takes only the shops without a zone, while layOutZones below gets all of them.
  layOutDraftRoute(
    world,
    freeShops.filter(({ zona }) => zona === NO_ZONE),
  );
  layOutZones(world, clients, freeShops, longAgo);
}

/** Products, the trail of their changes and movements, and sales below zero with what a purchase corrected on them. */
function layOutStock(
  world: DemoWorld,
  orders: readonly DemoOrder[],
  purchases: readonly FacturaCompra[],
  longAgo: Date,
): void {
  const { files, calendar, records } = world;
  // Product records and audit trail share this function, so that both work with the same stock. It
  // scales the written figure: 40 pieces in a company of 900 orders (scale 2) become 80.
  const stockOf = (sku: string) => presentStock(world, sku);
  for (const product of files.products) {
    const moments = { createdAt: longAgo, updatedAt: world.now };
    records.put('productos', { ...product, stock_disponible: stockOf(product.sku), ...moments });
  }
  const changes = [
    ...demoInventoryChanges(calendar, files.products),
    demoChangeOfToday(calendar, files.products, world.now),
  ];
  layOutAuditTrail(world, { orders, purchases, changes, stockOf });
  records.putAll('costeo_salidas_negativas', demoNegativeOutflows(calendar));
  // The first purchase that contains this product is taken; without one there is no adjustment.
  const settling = purchases.find(({ lineas }) => lineas.some(({ sku }) => sku === 'MAS-007'));
  if (settling) records.put('costeo_ajustes_compra', demoCostAdjustment(calendar, settling));
}

function layOutConfiguration(world: DemoWorld, nextOrder: number, nextManifest: number): void {
  const { files, calendar, records, scale, now } = world;
  // Keyed by configuration id. An active numbering in a further document needs an entry here, or
  // its siguienteNum becomes undefined.
  const next: Record<string, number> = {
    maestroNumeraciones: nextOrder,
    maestroNumeracionesManifiestos: nextManifest,
  };
  for (const [id, content] of Object.entries(files.configuration)) {
    const numberings = content.numeraciones as { activa: boolean }[] | undefined;
    // Inactive numberings keep their written number, and a document without numberings does not
    // get the field.
    const numeraciones = numberings?.map((entry) =>
      entry.activa ? { ...entry, siguienteNum: next[id] } : entry,
    );
    records.set(`configuracion/${id}`, {
      ...content,
      ...(numeraciones && { numeraciones }),
      updatedAt: now,
    });
  }
  records.set('configuracion/remuneracionRules', {
    rules: demoPayRules(calendar, scale),
    updatedAt: now,
  });
  // One list feeds both the single records and the summary document, so that the two agree.
  const offers = demoOffers(calendar);
  records.putAll('ofertas', offers);
  records.set('configuracion/ofertasLista', { ofertas: offers, updatedAt: now });
  for (const indicator of files.indicators) {
    // Only the sales total follows the size of the company: 100,000,000 at scale 2 becomes
    // 200,000,000. For other indicators goal is false, and the spread below adds nothing.
    const goal = indicator.id === 'ventas_totales' && indicator.targetValue;
    records.put('sys_kpi_definitions', {
      ...indicator,
      ...(goal && { targetValue: Math.round(goal * scale) }),
    });
  }
  records.set('appConfig/syncVersion', { version: 1, forceUpdate: false });
}

function layOutMoney({ calendar, records, scale }: DemoWorld): void {
  records.putAll('gastos_generales', demoExpenses(calendar, scale));
  // This one is not given the scale, unlike the other money records here.
  records.put('gastos_generales', demoOldExpense(calendar));
  records.putAll('pagos_programados', demoScheduledPayments(calendar, scale));
  records.putAll('transacciones_billetera', demoWalletMovements(calendar, scale));
}

/** Supervision, customer work, tasks and support. */
function layOutOfficeWork({ calendar, records, files, now, size }: DemoWorld): void {
  records.putAll('registros_auditorias', demoShopAudits(calendar, answeredShopQuestions));
  records.putAll('registros_auditorias', demoCoachings(calendar, answeredCoachingQuestions));
  records.putAll('resumenes_diarios', demoInterventions(calendar));
  records.putAll('desempeno_logs', demoPerformanceLogs(calendar));
  records.putAll('crm_oportunidades', demoOpportunities(calendar));
  // These join the visit activities that layOutVisits put into the same collection.
  records.putAll('crm_actividades', demoActivities(calendar));
  records.putAll('crm_tareas', demoTasks(calendar));
  records.putAll('crm_oportunidades', demoCampaign(calendar, files.clients));
  records.putAll('crm_cotizaciones', demoQuotes(calendar));
  records.putAll('crm_notificaciones', demoNotifications(calendar));
  records.put('logros', DEMO_ACHIEVEMENT);
  records.putAll('soporte_incidencias', demoKnownIssues(calendar));
  // The alerts and the stored tickets come from this one list, so it is built once, before both.
  const tickets = demoTickets(calendar, now, size.tickets ?? 0);
  records.putAll('soporte_notificaciones', demoSupportAlerts(calendar, tickets));
  for (const { ticket, messages } of tickets) {
    records.put('soporte_tickets', ticket);
    records.putAll(`soporte_tickets/${ticket.id}/mensajes`, messages);
  }
}
