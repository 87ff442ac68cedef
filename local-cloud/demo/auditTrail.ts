// What the callables and the purchases would have left behind for the audit log.
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { CambioInventario } from '@/products/costing/cambioInventario';
import { buildMovementKey, fnv1aHex } from '@/purchasing/services/movementKey';
import { recordOf, recordsOf } from '../callables/orders/fieldReaders';
import {
  combineUnits,
  heldAfterDelivery,
  holdsGoods,
  type Units,
  unitsOfLines,
} from '../callables/orders/heldStock';
import { deliveryChanges, itemChanges } from '../callables/orders/orderAudit';
import { type StockCause, stockCauses } from '../callables/orders/stockMovements';
import type { Fields } from '../contract';
import type { DemoOrder } from './orders';
import { toFields } from './records';
import { type DemoWorld, pastMoment, personName } from './world';

/** Stock movements and settlements go back so many days, at most. */
const TRAIL_DAYS = 90;

const SETTLER = 'oscar-tafur';
const VOIDER = 'luz-marina-ospina';

/**
 * Stands for an order that holds nothing out of the stock: before its sale, and after all its
 * goods have come back.
 */
const NO_UNITS: Units = new Map();

/** Something that a person did to an order. */
interface Deed {
  /**
   * Opens the ids of the audit entry and of the stock movements, so no two deeds of one order may
   * share a name.
   */
  name: string;
  at: Date;
  by: string;
  /**
   * Picks the wording of the stock movement and goes into its key; 'edit' also keeps an audit
   * entry however old it is.
   */
  cause: StockCause;
  /** What the order holds out of the stock afterwards. */
  held: Units;
  /** Absent for the sale itself. */
  entry?: object;
}

/** A change of one product's stock, stored once the stock before and after it is known. */
interface StockEvent {
  sku: string;
  at: Date;
  /** Positive when goods come in. */
  rise: number;
  store(before: number, after: number): void;
}

/**
 * Gives the audit log something of today, so that no tab is empty on the first of a month: an edit, and the newest
 * settlement. Before the orders are stored.
 */
export function bringTrailUpToToday(world: DemoWorld, orders: readonly DemoOrder[]): void {
  const todays = orders.find(({ daysAgo, order }) => daysAgo === 0 && order.estado === 'FACTURADO');
  // Changes the order in place: a count of edits makes deedsOf add an edit for it. A count that is
  // already there stays, since ||= replaces just a missing or zero one.
  if (todays) todays.order.num_ediciones ||= 1;

  const settled = orders.findLast(({ outcome }) => outcome?.handled)?.order;
  if (!settled) return;
  const morning = pastMoment(world, world.calendar.day(0), '07:40');
  // The last change never moves back: an order changed yesterday gets this morning's moment, one
  // changed later today keeps its own. settlementOf dates the deed by novedadGestionadaAt, so that
  // field has to follow.
  settled.updatedAt = new Date(Math.max(+morning, +settled.updatedAt));
  settled.novedadGestionadaAt = settled.updatedAt;
}

/** The settlement of the order's incident; `held` is what it had out of the stock until then. */
function settlementOf({ order, outcome }: DemoOrder, lines: Fields[], held: Units): Deed | null {
  const at = order.novedadGestionadaAt;
  // Without a date of settlement there is no deed, and deedsOf returns the others alone.
  if (!outcome || !(at instanceof Date)) return null;
  const approval = (kind: string, word: string, before: string, after: string, more = {}) => ({
    name: 'gestion',
    at,
    by: SETTLER,
    entry: {
      eventoTipo: 'GESTION_NOVEDAD',
      origen: `GESTION_NOVEDAD_${kind}`,
      accion: `APROBACION_${kind}`,
      detalleGestion: `Novedad ${word} gestionada y aprobada`,
      estadoAntes: before,
      estadoDespues: after,
      ...more,
    },
  });
  // Sent again: the goods stay out, so the units held are the same before and after.
  if (outcome.handledBefore) {
    return { ...approval('REENVIO', 'reenvío', 'NO ENTREGADO', 'FACTURADO'), cause: 'sale', held };
  }
  // Holding nothing afterwards makes eventsOfDeed bring every unit back into the stock.
  if (outcome.estadoFinal === 'RECHAZADO') {
    const annulment = approval('ANULACION', 'anulación', 'RECHAZADO', 'ANULADO');
    return { ...annulment, cause: 'annulledDelivery', held: NO_UNITS };
  }
  const delivery = recordOf(toFields(order).registroEntrega);
  return {
    ...approval('PARCIAL', 'parcial', 'ENTREGADO', 'ENTREGADO', {
      itemChanges: deliveryChanges(delivery),
    }),
    cause: 'partialDelivery',
    held: heldAfterDelivery(held, lines, delivery),
  };
}

/** In the order in which they were done. An edit added one unit to the first line. */
function deedsOf(world: DemoWorld, entry: DemoOrder): Deed[] {
  const { order, outcome } = entry;
  const by = order.creadoPorId ?? '';
  // Capped at the world's present, so that no deed lies in the future: for an order taken 10
  // minutes ago, the edit due after 25 minutes happens now.
  const later = (minutes: number) =>
    new Date(Math.min(+order.createdAt + minutes * 60000, +world.now));
  const lines = recordsOf(toFields({ items: order.items }).items);
  const [first] = order.items;
  const isVoided = order.estado === 'ANULADO';
  // holdsGoods judges the order's present state. A voided order is counted all the same, because
  // its sale did take the goods out before the voiding gave them back.
  const unitsOf = (held: Fields[]) =>
    isVoided || holdsGoods(order.estado) ? unitsOfLines(held) : NO_UNITS;
  const held = unitsOf(lines);

  const sale: Deed = { name: 'venta', at: order.createdAt, by, cause: 'sale', held };
  const deeds = [sale];
  if (order.num_ediciones && first) {
    // Works back from the present lines. With 5 units in the first line now, the sale took 4 and
    // the edit 1 more, and the total before was lower by one price. The sale is already in the
    // list, but it is the same object, so its new units count there too.
    const sold = lines.with(0, { ...lines[0], qty: (first.qty ?? 0) - 1 });
    sale.held = unitsOf(sold);
    const edit = {
      eventoTipo: 'EDICION_FACTURA',
      origen: 'EDICION_FACTURA',
      accion: 'EDICION',
      totalAntes: order.total - first.precio,
      totalDespues: order.total,
      itemChanges: itemChanges(sold, lines),
    };
    deeds.push({ name: 'edicion', at: later(25), by, cause: 'edit', held, entry: edit });
  }
  // A voided order that has a delivery outcome gets its annulment from settlementOf instead; doing
  // both would return the goods twice.
  if (isVoided && !outcome) {
    const voiding = {
      eventoTipo: 'CAMBIO_ESTADO',
      origen: 'CAMBIO_ESTADO_PEDIDO',
      accion: 'CAMBIO_ESTADO_MANUAL',
      detalleGestion: `Anulación manual con comentario: ${order.comentarioCambioEstadoManual} | Inventario: reintegro`,
      estadoDespues: 'ANULADO',
    };
    const at = later(60);
    deeds.push({
      name: 'anulacion',
      at,
      by: VOIDER,
      cause: 'voided',
      held: NO_UNITS,
      entry: voiding,
    });
  }
  const settlement = settlementOf(entry, lines, held);
  return settlement ? [...deeds, settlement] : deeds;
}

/**
 * The deed's own fields come after the two default states and replace them: a voiding gives just
 * estadoDespues and so reads FACTURADO to ANULADO, while an edit keeps FACTURADO on both sides.
 */
function storeEntry(world: DemoWorld, { order }: DemoOrder, { name, at, by, entry }: Deed): void {
  world.records.set(`auditoria_ediciones_factura/${name}-${order.id}`, {
    pedidoId: order.id,
    facturaNum: order.facturaNum,
    clienteNombre: order.clienteNombre,
    estadoAntes: 'FACTURADO',
    estadoDespues: 'FACTURADO',
    actorNombre: personName(world, by),
    actorId: by,
    usuarioEditor: by,
    ...entry,
    createdAt: at,
    updatedAt: at,
  });
}

/** What every stored movement says, whoever writes it. */
function movementFields(world: DemoWorld, sku: string, units: number, by: string, at: Date) {
  const product = world.products.get(sku);
  // The quantity goes in without its sign; the direction is told by the type that each caller
  // adds.
  return {
    sku,
    producto: product?.nombre ?? sku,
    presentacion: product?.presentacion ?? product?.pres ?? '',
    cantidad: Math.abs(units),
    usuario: personName(world, by),
    usuarioId: by,
    tipoCambio: 'STOCK',
    fecha: at,
    createdAt: at,
  };
}

/**
 * Turns the difference between what the order held before the deed and what it holds after it into
 * one event a product. From 4 units to 5 the rise is 4 - 5 = -1, so goods go out; from 5 to none
 * it is 5, so they come in.
 */
function eventsOfDeed(
  world: DemoWorld,
  { order }: DemoOrder,
  deed: Deed,
  held: Units,
): StockEvent[] {
  const { name, at, by, cause } = deed;
  return [...combineUnits(held, deed.held, (before, after) => before - after)].map(
    ([sku, rise]) => {
      const { origen, tipo, detalle } = stockCauses[cause][rise > 0 ? 'in' : 'out'];
      // Put off until layOutAuditTrail knows the stock on both sides. The key carries the moment
      // in microseconds, hence the factor 1000.
      const store = (valorAnterior: number, valorNuevo: number) =>
        world.records.set(`inventoryLogs/${name}-${order.id}-${sku}`, {
          ...movementFields(world, sku, rise, by, at),
          tipo,
          origen,
          facturaNum: order.facturaNum,
          referencia: order.facturaNum,
          pedidoId: order.id,
          clienteNombre: order.clienteNombre,
          usuarioRol: world.users.get(by)?.roleId ?? null,
          detalle: `${detalle} · Factura: ${order.facturaNum}`,
          movementKey: [order.id, cause, sku, +at * 1000].join('|'),
          valorAnterior,
          valorNuevo,
          updatedAt: at,
        });
      return { sku, at, rise, store };
    },
  );
}

function eventsOfPurchase(world: DemoWorld, invoice: FacturaCompra): StockEvent[] {
  const { id, createdAt: at, numeroFactura } = invoice;
  if (!invoice.mercanciaRecibida || !(at instanceof Date)) return [];
  return invoice.lineas.map(({ sku, cantidad: rise = 0 }) => {
    // The document's id is a hash of this key, so the same purchase line gets the same id whenever
    // the demo is laid out.
    const movementKey = buildMovementKey('COMPRA', 'COMPRA_REV', id, '0', sku, 'INGRESO', rise);
    const store = () =>
      world.records.set(`inventoryLogs/mov_${fnv1aHex(movementKey)}`, {
        ...movementFields(world, sku, rise, invoice.creadoPorId, at),
        tipo: 'INGRESO',
        origen: 'COMPRA',
        facturaNum: numeroFactura,
        referencia: numeroFactura,
        pedidoId: id,
        clienteNombre: invoice.proveedor,
        usuarioRol: null,
        detalle: `Ingreso por factura compra ${numeroFactura}`,
        movementKey,
        valorAnterior: 0,
        valorNuevo: rise,
      });
    return { sku, at, rise, store };
  });
}

export interface TrailSources {
  orders: readonly DemoOrder[];
  purchases: readonly FacturaCompra[];
  /** Made by hand; those of the stock keep their difference, and get their two values from the count. */
  changes: readonly CambioInventario[];
  /** The product's present stock. */
  stockOf(sku: string): number;
}

/** Stores the entries of orders, the manual changes and the stock movements, counted back from the present stock. */
export function layOutAuditTrail(world: DemoWorld, sources: TrailSources): void {
  const { calendar, records, size } = world;
  // Midnight at the start of the first day kept; a world with 30 detailed days goes back 30 days,
  // not 90.
  const since = calendar.moment(calendar.day(-Math.min(TRAIL_DAYS, size.detailedDays)), '00:00');
  const events = sources.purchases.flatMap((invoice) => eventsOfPurchase(world, invoice));

  for (const entry of sources.orders) {
    // An old order still counts when something was done to it lately, such as a settlement.
    if (entry.daysAgo > size.detailedDays && entry.order.updatedAt < since) continue;
    // Each deed is measured against the one before it, so the deeds must come in order and held
    // must move on after each.
    let held = NO_UNITS;
    for (const deed of deedsOf(world, entry)) {
      const isKept = deed.at >= since || deed.cause === 'edit';
      if (deed.entry && isKept) storeEntry(world, entry, deed);
      events.push(...eventsOfDeed(world, entry, deed, held));
      held = deed.held;
    }
  }

  for (const change of sources.changes) {
    const { sku, tipoCambio, createdAt: at } = change;
    const put = (values = {}) =>
      records.put('historial_cambios_inventario', { ...change, ...values });
    // Changes of the stock within the period wait for the count; all others are stored at once
    // with the values they came with.
    if (tipoCambio === 'STOCK' && at instanceof Date && at >= since) {
      const rise = Number(change.valorNuevo) - Number(change.valorAnterior);
      events.push({
        sku,
        at,
        rise,
        store: (valorAnterior, valorNuevo) => put({ valorAnterior, valorNuevo }),
      });
    } else put();
  }

  const stock = new Map<string, number>();
  // Sorting upwards and then reversing matters when two deeds share a moment: the sort keeps their
  // order, so the walk undoes the later one first.
  const oldestFirst = events
    .filter(({ sku, at }) => at >= since && world.products.has(sku))
    .sort((a, b) => +a.at - +b.at);
  for (const { sku, rise, store } of oldestFirst.reverse()) {
    // The map holds each product's stock as it was before the newer events already walked. With 20
    // in stock now, a sale of 3 goes from 23 to 20, and an older manual rise of 10 then goes from
    // 13 to 23.
    const after = stock.get(sku) ?? sources.stockOf(sku);
    store(after - rise, after);
    stock.set(sku, after - rise);
  }
}
