/*
 * Random steps of a company's working day are carried out through the application's own services,
 * and what should follow from each is written into the shared notebook. A deed picks a fitting
 * order, run, purchase or debt by what the notebook says of it, calls the service, and then
 * changes the entry; it returns "" when nothing fits. The `place` of an order steers most of this:
 * from the store to the road, on to the client or back, or to voided and deleted. Deeds must run
 * one after another, since each reads the notebook, waits for the server and then writes.
 */
import { Timestamp } from 'firebase/firestore';
import { localClockTime, todayLocalISODate } from '@/core/calendar/calendarDates';
import { newRequestId } from '@/core/documents/requestIds';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { EstadoFinalEntrega } from '@/core/records/registroEntrega';
import { readStoredProduct } from '@/core/records/storedProduct';
import { editarPedido, eliminarPedido, enviarPedido } from '@/core/services/orderServices';
import { getPendingIncidents } from '@/dispatch/delivery-rules/incidentType';
import {
  approveIncident,
  changeIncidentType,
  rescheduleIncident,
} from '@/dispatch/incidents/incidentActions';
import { saveManifestEdit } from '@/dispatch/manifest-edit/manifestEditSave';
import { finalizarManifiesto } from '@/dispatch/manifests/manifestClose';
import { crearManifiesto } from '@/dispatch/manifests/manifestDispatch';
import { readManifest, readOrders } from '@/dispatch/manifests/manifestDocuments';
import {
  eliminarManifiesto,
  iniciarManifiesto,
  registrarEntrega,
} from '@/dispatch/manifests/manifestServices';
import { actualizarEstadoPedido } from '@/dispatch/manifests/orderStateChange';
import { snapshotOrderCosts } from '@/dispatch/new-dispatch/orderCosts';
import { readTravelPaySettings, readUrbanPaySettings } from '@/dispatch/pay-schemes/paySettings';
import { EMPTY_ROUTE_ESTIMATE } from '@/dispatch/pay-schemes/routeEstimate';
import { newScheduledPaymentForm, toObligationPayload } from '@/finance/planning/obligationForm';
import { payInstalment, scheduleObligation } from '@/finance/planning/obligationService';
import { commitProductAdjustment } from '@/products/costing/productCostService';
import { planAdjustment } from '@/products/inventory/inventoryAdjustment';
import { eliminarFacturaCompra } from '@/purchasing/services/deletePurchaseInvoice';
import { storePurchaseInvoice } from '@/purchasing/services/storePurchaseInvoice';
import { registrarPagoCompra } from '@/purchasing/services/supplierPayments';
import { storedIn } from '../testProject';
import { CATALOGUE, type Company, PAY } from './company';
import type { Dice } from './dice';
import {
  ARTICLES,
  type Article,
  GOODS,
  type Notebook,
  type NotedOrder,
  PRODUCTS,
  priceOf,
  type Units,
  worthOf,
} from './notebook';
import { openInstalments } from './storedFigures';

/**
 * Articles with a count of zero get no line. The entry of LINES_OF_OFFERS is spread last and so
 * replaces the sku: two of `gift` become a line of PANELA with qty 2, at the price of the gift.
 * The constant stands further down, which works because it is read when the function runs, not
 * when it is defined.
 */
const toLines = (units: Units) =>
  ARTICLES.filter((article) => units[article]).map((article) => {
    const count = units[article] ?? 0;
    const precio = priceOf(article);
    return {
      ...{ sku: article, nombre: article, precio, ...LINES_OF_OFFERS[article] },
      ...{ qty: count, unidades: count, subtotal: count * precio, descuento: 0 },
    };
  });

/** How the application writes down what is no plain sale. */
const LINES_OF_OFFERS: Partial<Record<Article, Partial<ItemPedido>>> = {
  combo: {
    ...{ sku: 'COMBO', tag: 'Combo' },
    componentes: [
      { sku: 'CAFE', qty: 1 },
      { sku: 'PANELA', qty: 2 },
    ],
  },
  gift: { sku: 'PANELA', nombre: 'PANELA', tag: 'Bonificación', esBonificacion: true },
  damaged: { sku: 'PANELA', nombre: 'PANELA', tag: 'Devolución', reintegrarInventario: false },
  pair: {
    ...{ sku: 'COMBO', tag: 'Combo' },
    componentes: [
      { sku: 'CAFE', qty: 1 },
      { sku: 'ARROZ', qty: 1 },
    ],
  },
  returned: { sku: 'ARROZ', nombre: 'ARROZ', tag: 'Devolución', reintegrarInventario: true },
};

/**
 * The way back from toLines. The sku alone is not enough, as `gift` and `damaged` both go by
 * PANELA, and `combo` and `pair` by COMBO, so the price decides between them. Articles that share
 * a sku therefore need different prices; with equal ones the first in ARTICLES would win.
 */
const articleOf = ({ sku, precio }: ItemPedido): Article | undefined =>
  ARTICLES.find(
    (article) => (LINES_OF_OFFERS[article]?.sku ?? article) === sku && priceOf(article) === precio,
  );

/**
 * The loop runs at least once, so the result holds at least one product.
 */
const anyGoods = (dice: Dice, most: number): Units => {
  const units: Units = {};
  // A product drawn twice keeps the later count, so three rounds may leave fewer than three
  // products. With `most` at 8 a count lies between 1 and 9.
  for (let line = dice.upTo(2); line >= 0; line--)
    units[dice.oneOf(PRODUCTS)] = 1 + dice.upTo(most);
  return units;
};

/**
 * Offers come on top of plain goods, each by a draw of its own, so an order can hold several of
 * them or none.
 */
const anyUnits = (dice: Dice, most: number): Units => {
  const units = anyGoods(dice, most);
  if (dice.upTo(2) === 0) units.combo = 1 + dice.upTo(2);
  if (dice.upTo(3) === 0) units.gift = 1 + dice.upTo(2);
  // Nobody is paid at the door, so returns go with a larger sale.
  const kind = dice.oneOf(['returned', 'damaged'] as const);
  // CAFE replaces the count that was drawn before instead of adding to it. With `most` at 8, one
  // returned piece goes with 4 to 12 of CAFE.
  if (dice.upTo(3) === 0) Object.assign(units, { [kind]: 1, CAFE: 4 + dice.upTo(most) });
  if (dice.upTo(4) === 0) units.pair = 1 + dice.upTo(2);
  return units;
};

/**
 * Deeds that hand a whole order to a service read it anew here, because the notebook keeps just a
 * few facts about it.
 */
async function storedOrder({ id }: NotedOrder): Promise<Pedido> {
  const [order] = await readOrders([id]);
  if (!order) throw new Error(`Order ${id} is gone.`);
  return order;
}

/** What was done, in words; "" when there was nothing to do it with. */
type Deed = (company: Company, dice: Dice) => Promise<string>;

/**
 * Zero counts are left out, so the text is "" for { CAFE: 0 } as well as for {}. Other deeds rely
 * on this to ask whether any units are there at all, which counting keys would not tell.
 */
const describe = (units: Units) =>
  ARTICLES.flatMap((article) => (units[article] ? `${units[article]} ${article}` : [])).join(', ');
/**
 * The number is the order's position in the notebook. It holds for the whole trial because orders
 * are added at the end and a deleted one keeps its entry.
 */
const nameOf = (notebook: Notebook, order: NotedOrder) =>
  `order ${notebook.orders.indexOf(order) + 1}`;

/**
 * Lines, total and notebook entry all come from the same `units`, so what the server is told and
 * what is expected later cannot drift apart.
 */
const sell: Deed = async (company, dice) => {
  const { notebook, seller } = company;
  const units = anyUnits(dice, 8);
  const client = `C-${dice.upTo(3)}`;
  const { pedidoId } = await enviarPedido(
    {
      clienteId: client,
      clienteNombre: client,
      ciudad: 'Ibagué',
      items: toLines(units),
      total: worthOf(units, 'price'),
      fecha: todayLocalISODate(),
      hora: localClockTime(),
    },
    { vendedorId: seller, vendedorNombre: 'Carlos' },
  );
  // The entry has to wait for the service, which gives the order its id.
  notebook.orders.push({
    ...{ id: pedidoId, client, units, place: 'store', run: '' },
    ...{ missing: {}, isOpen: false, paid: 0 },
  });
  return `order ${notebook.orders.length}: ${describe(units)}`;
};

/**
 * Every article gets an entry, zeros included; describe and toLines treat a zero like a missing
 * key.
 */
const eachArticle = (unitsOf: (article: Article) => number): Units =>
  Object.fromEntries(ARTICLES.map((article) => [article, unitsOf(article)]));

/** What was struck off is no more missing, and what is added later reaches the client. */
function noteCorrection(order: NotedOrder): void {
  // An order without a report has not been delivered yet, so there is no shortage to work out
  // again.
  const { report, units } = order;
  if (!report) return;
  const { taken, asked } = report;
  // What was asked can shrink but not grow. With 5 asked and 3 taken, a correction to 4 leaves 4
  // asked and 1 missing; a later change to 9 leaves both as they are.
  report.asked = eachArticle((article) => Math.min(asked[article] ?? 0, units[article] ?? 0));
  // The report of an earlier trip stays on the order after dispatch has emptied `missing`. Without
  // this return, its old shortage would come back with the next correction.
  if (!describe(order.missing)) return;
  order.missing = eachArticle((article) =>
    Math.max(0, (report.asked[article] ?? 0) - (taken[article] ?? 0)),
  );
}

const changeUnits: Deed = async (company, dice) => {
  const { notebook } = company;
  const order = dice.maybeOneOf(
    notebook.orders.filter(({ place }) => ['store', 'road', 'client'].includes(place)),
  );
  if (!order) return '';
  const struckOff = dice.upTo(1) ? { [dice.oneOf(ARTICLES)]: 0 } : {};
  // Later spreads win, so an article that was struck off can be drawn again at once. As anyUnits
  // yields at least one product, the order does not end up empty.
  const units = { ...order.units, ...struckOff, ...anyUnits(dice, 8) };
  await editarPedido(order.id, {
    items: toLines(units),
    total: worthOf(units, 'price'),
  });
  // noteCorrection compares the report with `order.units`, so the new units must be in place
  // before it is called.
  order.units = units;
  noteCorrection(order);
  return `${nameOf(notebook, order)} becomes ${describe(units)}`;
};

const setState: Deed = async ({ notebook }, dice) => {
  const order = dice.maybeOneOf(
    notebook.orders.filter(
      ({ place, paid, isMistaken }) => place !== 'deleted' && !paid && !isMistaken,
    ),
  );
  if (!order) return '';
  // A voided order can just be invoiced again and one in the store just be voided; for the other
  // places the draw decides.
  const isInvoicedAgain = order.place === 'voided' || (order.place !== 'store' && dice.upTo(1) > 0);
  const estado = isInvoicedAgain ? 'FACTURADO' : 'ANULADO';
  await actualizarEstadoPedido(order.id, estado, {
    camposAdicionales: { comentarioCambioEstadoManual: 'A mano' },
  });
  const place = isInvoicedAgain ? 'store' : 'voided';
  // Either state takes the order off its run and drops its shortage, so neither settle nor
  // closeRun has to wait for it any more.
  Object.assign(order, { place, run: '', missing: {}, isOpen: false });
  return `${nameOf(notebook, order)} is set to ${estado}`;
};

/** Voids what was delivered and paid; from then on only the delivery itself can be restored. */
const voidPaid: Deed = async ({ notebook }, dice) => {
  const order = dice.maybeOneOf(
    notebook.orders.filter(({ place, paid }) => ['client', 'voided'].includes(place) && paid),
  );
  if (!order) return '';
  // The same deed goes both ways: a paid order at the client is voided, and one that was voided
  // after payment is restored as delivered.
  const estado = order.place === 'client' ? 'ANULADO' : 'ENTREGADO';
  await actualizarEstadoPedido(order.id, estado, {
    camposAdicionales: { comentarioCambioEstadoManual: 'A mano' },
  });
  // Just the place changes. `run`, `paid` and `missing` stay, as does the sum collected on the
  // run, so restoring the delivery needs nothing more.
  order.place = estado === 'ANULADO' ? 'voided' : 'client';
  return `${nameOf(notebook, order)}, which was paid, is set to ${estado}`;
};

/** A payment that was reported by mistake: the order goes back to its deliverer, or to the store when his run is over. */
const takeReportBack: Deed = async ({ notebook }, dice) => {
  const order = dice.maybeOneOf(
    notebook.orders.filter(
      ({ place, paid, isMistaken, missing }) =>
        isMistaken || (place === 'client' && paid && !describe(missing)),
    ),
  );
  // The lookup comes before the check on `order`, hence the `?.`; with no order drawn, no run is
  // found either.
  const run = notebook.runs.find(({ id }) => id === order?.run);
  if (!order || !run) return '';
  // On an open run this takes two deeds: the first puts the order back on the road and marks it,
  // and a later one may bring it to the store. On a closed run both steps happen at once, as
  // nobody is left to deliver it.
  const isLeaving = order.isMistaken || run.isClosed;
  if (!order.isMistaken) {
    await actualizarEstadoPedido(order.id, 'EN TRANSITO');
    // The sum has to be taken off the run before `paid` is cleared in the next statement. With 90
    // collected, 30 of it from this order, 60 remain; a new report by deliver adds its own
    // payment.
    run.collected -= order.paid;
    Object.assign(order, { place: 'road', paid: 0, isMistaken: true });
  }
  if (isLeaving) {
    await actualizarEstadoPedido(order.id, 'FACTURADO');
    // The stop is kept while the order is back on the road and goes when the order leaves the run.
    run.stops.delete(order.id);
    Object.assign(order, { place: 'store', run: '', isMistaken: false });
  }
  return `${nameOf(notebook, order)} was reported by mistake, and is ${isLeaving ? 'in the store' : 'on the road'} again`;
};

const dispatch: Deed = async (company, dice) => {
  const { notebook, office, deliverer } = company;
  const waiting = notebook.orders.filter(({ place }) => place === 'store');
  // Each waiting order has two chances in three, and five at most go out. When none is drawn, no
  // run is made.
  const chosen = waiting.filter(() => dice.upTo(2) > 0).slice(0, 5);
  if (!chosen.length) return '';
  const orders = await readOrders(chosen.map(({ id }) => id));
  const { costoMercancia, snapshots } = snapshotOrderCosts(orders, CATALOGUE);
  const id = await crearManifiesto({
    entregador: { id: deliverer, nombre: 'Jorge' },
    creador: { id: office, nombre: 'Laura' },
    pedidos: orders,
    pagoTotal: PAY.base,
    costoMercancia,
    costos: snapshots,
    tarifa: {
      ...{ tipoDespacho: 'URBANO', pagoBase: PAY.base, porcentajeRecaudo: PAY.percent },
      ...{ tarifaCantidad: 0, valorKm: PAY.stop, tarifaKm: 0 },
    },
  });
  // Stops and collected money begin empty and are filled by deliver, as reports come in.
  notebook.runs.push({ id, stops: new Map(), collected: 0, isClosed: false, isDeleted: false });
  // An order may have been out before, so what remains of the earlier trip is cleared here;
  // `report` alone stays.
  for (const order of chosen) {
    Object.assign(order, {
      place: 'road',
      run: id,
      missing: {},
      isOpen: false,
      paid: 0,
    });
  }
  const names = chosen.map((order) => nameOf(notebook, order)).join(', ');
  return `run ${notebook.runs.length} goes out with ${names}`;
};

/**
 * Closed and deleted runs keep their entries in the notebook, which keeps the run numbers steady,
 * so they have to be sifted out here.
 */
const openRuns = ({ runs }: Notebook) =>
  runs.filter(({ isClosed, isDeleted }) => !isClosed && !isDeleted);

const changeRun: Deed = async (company, dice) => {
  const { notebook } = company;
  // Closed runs take part too, but orders can just be taken off them; the filter below adds to
  // open runs alone.
  const run = dice.maybeOneOf(notebook.runs.filter(({ isDeleted }) => !isDeleted));
  if (!run) return '';
  const manifest = await readManifest(run.id);
  // The list comes from the stored manifest, since the edit starts from what the server holds. An
  // order already listed cannot be added, and one that is not listed cannot be taken off.
  const listed = manifest.pedidosIds ?? [];
  const isAdded = dice.upTo(1) === 0;
  const order = dice.maybeOneOf(
    notebook.orders.filter(({ id, place, run: present, isMistaken }) =>
      isMistaken
        ? false
        : isAdded
          ? place === 'store' && !run.isClosed && !listed.includes(id)
          : present === run.id && listed.includes(id),
    ),
  );
  if (!order) return '';
  const ids = isAdded ? [...listed, order.id] : listed.filter((id) => id !== order.id);
  // Taking off the last order would leave an empty run, so that case is passed over.
  if (!ids.length) return '';
  const outcome = await saveManifestEdit(manifest, ids, {
    catalogo: CATALOGUE,
    // The pay settings are read from empty lists, so the edit depends on no stored pay settings.
    ensurePayRead: async () => ({
      urbanPay: readUrbanPaySettings([]),
      travelPay: readTravelPaySettings([]),
    }),
    openedOrders: new Map(),
    // With no client found and an empty route estimate, the edit needs no address data and no
    // route service.
    findClient: () => undefined,
    measureRun: async () => EMPTY_ROUTE_ESTIMATE,
  });
  const deed = `${nameOf(notebook, order)} is ${isAdded ? 'put on' : 'taken off'} run ${notebook.runs.indexOf(run) + 1}`;
  // This means a delivery in part that has been settled: the order is with the client, no longer
  // open, and something is still noted as missing.
  const cameBack = order.place === 'client' && !order.isOpen && describe(order.missing);
  // Here a refusal is the expected result. If the edit is saved all the same, the deed throws, and
  // the notebook stays as it was in the refused case.
  if (!isAdded && (order.paid || cameBack)) {
    if (outcome === 'saved') throw new Error(`${deed}, though it was paid or came back in part`);
    return `${deed}: refused`;
  }
  // In all other cases the edit must go through, so a warning ends the trial with its text.
  if (outcome !== 'saved') throw new Error(`${deed}: ${outcome.warning}`);
  if (!isAdded) run.stops.delete(order.id);
  const change = isAdded ? { place: 'road', run: run.id } : { place: 'store', run: '' };
  Object.assign(order, { ...change, missing: {}, isOpen: false });
  return deed;
};

/**
 * Repeats set the odds: of six entries two are full deliveries, two are partial, and one each is
 * not delivered or refused.
 */
const OUTCOMES: readonly EstadoFinalEntrega[] = [
  ...(['ENTREGADO_TOTAL', 'ENTREGADO_TOTAL', 'ENTREGADO_PARCIAL', 'ENTREGADO_PARCIAL'] as const),
  ...(['NO_ENTREGADO', 'RECHAZADO'] as const),
];

const deliver: Deed = async ({ notebook }, dice) => {
  const order = dice.maybeOneOf(notebook.orders.filter(({ place }) => place === 'road'));
  if (!order) return '';
  const run = notebook.runs.find(({ id }) => id === order.run);
  if (!run) throw new Error('An order travels on no run.');
  const stored = await storedOrder(order);
  const ordered = ARTICLES.filter((article) => order.units[article]);
  // A partial delivery falls short in one article alone, drawn from those the order really holds.
  const short = dice.oneOf(ordered);
  // Of a single product something arrives, or it would be no part.
  const mostShort = (order.units[short] ?? 0) - (ordered.length > 1 ? 0 : 1);
  const drawn = dice.oneOf(OUTCOMES);
  // A single piece of a single product cannot arrive in part, so `mostShort` is 0 and the delivery
  // counts as full. With 3 of one product 2 may be missing, and with a second product in the order
  // all 3.
  const outcome = drawn === 'ENTREGADO_PARCIAL' && !mostShort ? 'ENTREGADO_TOTAL' : drawn;
  let missing: Units = {};
  if (outcome === 'ENTREGADO_PARCIAL') missing = { [short]: 1 + dice.upTo(mostShort - 1) };
  else if (outcome !== 'ENTREGADO_TOTAL') missing = { ...order.units };
  const isFailed = outcome === 'NO_ENTREGADO' || outcome === 'RECHAZADO';
  // When nothing was handed over, `missing` equals the order and the worth is 0, so a failed
  // delivery brings no money whatever the draw says.
  const worth = worthOf(order.units, 'price') - worthOf(missing, 'price');
  const paid = dice.upTo(1) ? Math.max(0, worth) : 0;
  await registrarEntrega({
    ...{
      pedidoId: order.id,
      clienteId: stored.clienteId,
      clienteNombre: '',
      entregadorId: '',
      entregadorNombre: '',
    },
    ...{ fecha: new Date().toISOString(), npsScore: 5, observaciones: '', createdAt: null },
    estadoFinal: outcome,
    items: stored.items.map((line) => {
      // The report goes line by line, while the notebook counts by article. Finding the article
      // again keeps a missing `gift` from being taken off the plain PANELA line; a line that
      // matches none counts as fully delivered.
      const { sku, nombre, precio, qty = 0 } = line;
      const article = articleOf(line);
      return {
        ...{ sku, nombre, precio, presentacion: '', cantidadSolicitada: qty },
        cantidadEntregada: qty - ((article && missing[article]) ?? 0),
        causaNovedad: 'OK',
      };
    }),
    recaudo: paid ? { monto: paid, metodo: 'EFECTIVO' } : { monto: 0, metodo: 'NO_PAGO' },
  });
  // The stop is keyed by the order, so a second report for the same order replaces it instead of
  // adding another. Failed deliveries count as stops too.
  run.stops.set(order.id, order.client);
  run.collected += paid;
  const isOpen = outcome !== 'ENTREGADO_TOTAL';
  // `asked` points to the same object as `order.units`. That holds because changeUnits puts a new
  // object in its place and does not alter the old one, so the report keeps the units as they were
  // at the door.
  Object.assign(order, {
    ...{ place: isFailed ? 'back' : 'client', missing, isOpen, paid },
    isMistaken: false,
    report: {
      taken: eachArticle((article) => (order.units[article] ?? 0) - (missing[article] ?? 0)),
      asked: order.units,
    },
  });
  return `${nameOf(notebook, order)}: ${outcome}, without ${describe(missing) || 'nothing'}, paid ${paid}`;
};

const closeRun: Deed = async ({ notebook, deliverer }, dice) => {
  // A run can be closed once none of its orders is on the road, which includes those put back
  // there by takeReportBack.
  const run = dice.maybeOneOf(
    openRuns(notebook).filter(
      ({ id }) => !notebook.orders.some((order) => order.run === id && order.place === 'road'),
    ),
  );
  if (!run) return '';
  // Starting and closing are done in one deed, in this order, so between deeds no run in the
  // notebook is merely started.
  await iniciarManifiesto(run.id, deliverer);
  await finalizarManifiesto(run.id);
  run.isClosed = true;
  return `run ${notebook.runs.indexOf(run) + 1} is closed`;
};

const settle: Deed = async ({ notebook }, dice) => {
  const order = dice.maybeOneOf(
    notebook.orders.filter(({ isOpen, place }) => isOpen && place !== 'voided'),
  );
  if (!order) return '';
  const stored = await storedOrder(order);
  // Before settling, the deed checks that the application itself lists the open delivery among its
  // pending incidents; otherwise it throws.
  if (!getPendingIncidents([stored], '').length) {
    throw new Error(`Nobody is told that ${nameOf(notebook, order)} went wrong.`);
  }
  // Paid orders and those already in the store are not sent out again. `isOpen` stays true after
  // rescheduling, so the order can still be approved from the store, unless a new dispatch clears
  // it first.
  if (!order.paid && order.place !== 'store' && dice.upTo(3) === 0) {
    await rescheduleIncident(stored);
    Object.assign(order, { place: 'store', run: '' });
    return `${nameOf(notebook, order)} is to go out again`;
  }
  await approveIncident(stored);
  order.isOpen = false;
  // Goods that came back whole end as voided when refused and as stock in the store otherwise. An
  // order at the client keeps its `missing`, by which changeRun knows that it came back in part.
  if (order.place === 'back') {
    const isRefused = stored.entregaInfo?.status === 'RECHAZADO';
    Object.assign(order, { place: isRefused ? 'voided' : 'store', run: '', missing: {} });
  }
  return `the delivery of ${nameOf(notebook, order)} is settled`;
};

/**
 * Each line takes its cost from GOODS and adds no tax, so the invoice total can be worked out from
 * the units alone.
 */
const toPurchaseLines = (units: Units) =>
  PRODUCTS.filter((product) => units[product]).map((product) => ({
    ...{ sku: product, producto: product, cantidad: units[product], ivaPorcentaje: 0 },
    precioUnitario: GOODS[product].cost,
  }));

/**
 * `former` holds the units before the change, or null for a new invoice. `arrives` decides whether
 * the save also handles the inventory.
 */
const savePurchase = (
  company: Company,
  id: string,
  units: Units,
  former: Units | null,
  arrives: boolean,
) => {
  const total = worthOf(units, 'cost');
  const invoice = {
    id,
    numeroFactura: id,
    proveedor: 'Molino',
    lineas: toPurchaseLines(units),
    total,
  };
  // The earlier state differs from the new one just in lines and total; for a new invoice the
  // expression gives null.
  const opened = former && {
    ...invoice,
    lineas: toPurchaseLines(former),
    total: worthOf(former, 'cost'),
  };
  return storePurchaseInvoice(
    invoice,
    { saveId: newRequestId(), processInventory: arrives, opened },
    company.office,
    () => 'Laura',
  );
};

const buy: Deed = async (company, dice) => {
  const { purchases } = company.notebook;
  const awaited = dice.maybeOneOf(purchases.filter(({ isReceived }) => !isReceived));
  if (awaited && dice.upTo(1)) {
    // The same units are passed as old and new, so the arrival is the one thing that changes.
    await savePurchase(company, awaited.id, awaited.units, awaited.units, true);
    awaited.isReceived = true;
    return `purchase ${purchases.indexOf(awaited) + 1} arrives`;
  }
  const units = anyGoods(dice, 40);
  const isReceived = dice.upTo(2) > 0;
  // Deleted purchases stay in the list, so its length gives a number that no earlier purchase has.
  const id = `FC-${purchases.length + 1}`;
  await savePurchase(company, id, units, null, isReceived);
  purchases.push({ id, units, isReceived, paid: 0 });
  return `purchase ${purchases.length}: ${describe(units)}${isReceived ? '' : ', still to come'}`;
};

const correctPurchase: Deed = async (company, dice) => {
  const { purchases } = company.notebook;
  // A deleted purchase has no units left and is passed over by this test.
  const purchase = dice.maybeOneOf(purchases.filter(({ units }) => describe(units)));
  if (!purchase) return '';
  // Half the time the new goods are laid over the old ones, and otherwise they replace them
  // altogether.
  const units = { ...(dice.upTo(1) ? purchase.units : {}), ...anyGoods(dice, 40) };
  // A purchase may not become worth less than what was paid for it: with 80 paid, a correction to
  // 70 is dropped before anything is saved.
  if (worthOf(units, 'cost') < purchase.paid) return '';
  await savePurchase(company, purchase.id, units, purchase.units, purchase.isReceived);
  purchase.units = units;
  return `purchase ${purchases.indexOf(purchase) + 1} is corrected to ${describe(units)}`;
};

const deletePurchase: Deed = async ({ notebook, office }, dice) => {
  const { purchases } = notebook;
  const purchase = dice.maybeOneOf(purchases.filter(({ paid, units }) => !paid && describe(units)));
  if (!purchase) return '';
  await eliminarFacturaCompra(purchase.id, { actor: { id: office, nombre: 'Laura' } });
  // Empty units and `isReceived` together keep the entry out of later deeds: it is not awaited,
  // not corrected, and nothing is owed for it.
  Object.assign(purchase, { units: {}, isReceived: true });
  return `purchase ${purchases.indexOf(purchase) + 1} is deleted`;
};

const countStore: Deed = async ({ notebook, office }, dice) => {
  const product = dice.oneOf(PRODUCTS);
  const stored = (await storedIn('productos')).find(({ sku }) => sku === product);
  // The difference runs from 10 too few to 10 too many.
  const found = dice.upTo(20) - 10;
  const now = Timestamp.now();
  // The draft states the whole count and not the difference: with 30 expected and 4 fewer found,
  // it says "26".
  const plan = planAdjustment({
    product: readStoredProduct({ ...stored, id: product, sku: product }),
    ...{ costInEffect: GOODS[product].cost, priceLists: [], now },
    draft: { stock: String(notebook.stockOf(product) + found), prices: {}, review: '' },
    rights: { canAdjustStock: true },
    actor: { id: office, name: 'Laura' },
  });
  // A refused plan comes back as a value and does not throw, so it has to be turned into an error
  // here.
  if ('refusal' in plan) throw new Error(plan.refusal);
  await commitProductAdjustment({
    ...{ productId: product, sku: product, logs: plan.logs },
    ...{ productChanges: plan.productChanges, actorName: 'Laura', actorId: office },
  });
  // Differences add up over several counts, so +3 and then -5 are noted as -2.
  notebook.counted[product] = (notebook.counted[product] ?? 0) + found;
  return `${found} ${product} more are found in the store`;
};

const paySupplier: Deed = async ({ notebook }, dice) => {
  const owed = (purchase: (typeof notebook.purchases)[number]) =>
    worthOf(purchase.units, 'cost') - purchase.paid;
  const purchase = dice.maybeOneOf(notebook.purchases.filter((each) => owed(each) > 0));
  if (!purchase) return '';
  // Either the whole debt is paid or a part of at least 1.
  const monto = dice.upTo(1) ? owed(purchase) : 1 + dice.upTo(owed(purchase) - 1);
  await registrarPagoCompra({
    ...{ facturaId: purchase.id, monto, expectedMontoPagado: purchase.paid },
    cuentaPagoContable: '1105',
  });
  // The amount paid so far goes along with the payment as the expected one, so it must be raised
  // here and not before the call.
  purchase.paid += monto;
  return `${monto} is paid for purchase ${notebook.purchases.indexOf(purchase) + 1}`;
};

const borrow: Deed = async ({ notebook }, dice) => {
  // The number gives each debt a payee of its own, by whom repay later finds the instalments.
  const payee = `Prestamista ${notebook.debts.length + 1}`;
  // Debts run from 50,000 to 300,000 in steps of 50,000. Of these just 200,000 is a multiple of
  // the 40,000 repaid each time, so the last instalment mostly has to differ.
  const owed = 50_000 * (1 + dice.upTo(5));
  await scheduleObligation(
    toObligationPayload(
      {
        ...newScheduledPaymentForm('2380'),
        ...{ tipoObligacion: 'DEUDA', modalidadPago: 'SOLO_CAPITAL', tasaInteresMensual: 0 },
        ...{ beneficiario: payee, beneficiarioContactoId: 'P-1', frecuencia: 'MENSUAL' },
        ...{
          fechaProgramada: todayLocalISODate(),
          capitalInicial: owed,
          capitalProgramado: 40_000,
        },
      },
      'co-1',
      'Socios',
    ),
    newRequestId(),
  );
  notebook.debts.push({ payee, owed });
  return `${owed} are borrowed, to be repaid by 40000`;
};

const repay: Deed = async ({ notebook }, dice) => {
  const debt = dice.maybeOneOf(notebook.debts.filter(({ owed }) => owed > 0));
  if (!debt) return '';
  const instalments = await openInstalments(debt.payee);
  const place = dice.upTo(instalments.length - 1);
  const instalment = instalments[place];
  // As long as the notebook shows a debt, there must be an open instalment to pay it with.
  if (!instalment) throw new Error(`${debt.owed} are owed, and no instalment is left.`);
  // Neither the debt nor the principal left on the instalment may be exceeded.
  const most = Math.min(debt.owed, instalment.saldoCapital ?? 0);
  // Half the time the planned amount is paid, cut to what is left: if 10,000 are left and 40,000
  // planned, 10,000 are paid. Otherwise it is any sum from 1 up to that limit.
  const capitalPagado = dice.upTo(1) ? Math.min(most, instalment.monto) : 1 + dice.upTo(most - 1);
  await payInstalment(
    {
      ...{ cuotaId: instalment.id, monto: capitalPagado, capitalPagado, interesPagado: 0 },
      fechaPago: todayLocalISODate(),
    },
    newRequestId(),
  );
  debt.owed -= capitalPagado;
  return `${capitalPagado} are repaid on open instalment ${place + 1}`;
};

/** The deliverer's "another time" becomes a refusal, or the other way round. */
const changeIncident: Deed = async ({ notebook }, dice) => {
  const order = dice.maybeOneOf(notebook.orders.filter(({ place }) => place === 'back'));
  if (!order) return '';
  // The new type is taken from the service's answer and decides the place. `isOpen` is left alone:
  // in the store the order still waits for settle, which passes over a voided one.
  const type = await changeIncidentType(await storedOrder(order));
  const place = type === 'ANULADO' ? 'voided' : 'store';
  Object.assign(order, { place, run: '', missing: {} });
  return `the delivery of ${nameOf(notebook, order)} becomes ${type}`;
};

const deleteRun: Deed = async ({ notebook }, dice) => {
  const ordersOf = (run: string) => notebook.orders.filter((order) => order.run === run);
  // One reported delivery is enough to rule a run out. A run that all orders have left passes the
  // test too, since `every` holds for an empty list.
  const run = dice.maybeOneOf(
    openRuns(notebook).filter(({ id }) =>
      ordersOf(id).every(({ place, isMistaken }) => place === 'road' && !isMistaken),
    ),
  );
  if (!run) return '';
  await eliminarManifiesto(run.id);
  run.isDeleted = true;
  for (const order of ordersOf(run.id)) Object.assign(order, { place: 'store', run: '' });
  return `run ${notebook.runs.indexOf(run) + 1} is deleted`;
};

const deleteOrder: Deed = async ({ notebook }, dice) => {
  const order = dice.maybeOneOf(
    notebook.orders.filter(({ place, paid }) => ['store', 'voided'].includes(place) && !paid),
  );
  if (!order) return '';
  await eliminarPedido(order.id);
  // The entry stays so that other orders keep their numbers, and no filter here picks this place
  // again.
  Object.assign(order, { place: 'deleted', run: '', missing: {}, isOpen: false });
  return `${nameOf(notebook, order)} is deleted`;
};

/**
 * With an even draw, settling has 4 of the office's 25 entries and borrowing 1, while the
 * deliverer makes four deliveries for each attempt to close a run.
 */
type Who = 'office' | 'seller' | 'deliverer';

/** A deed stands as often as it is done more than others. */
export const DEEDS: Readonly<Record<Who, readonly Deed[]>> = {
  seller: [sell],
  office: [
    ...[dispatch, dispatch, dispatch, settle, settle, settle, settle],
    ...[changeUnits, changeUnits, setState, setState, changeRun, changeRun],
    ...[changeIncident, deleteRun, deleteOrder, buy, paySupplier, borrow, repay],
    ...[correctPurchase, deletePurchase, countStore, voidPaid, takeReportBack],
  ],
  deliverer: [deliver, deliver, deliver, deliver, closeRun],
};
