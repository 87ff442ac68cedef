/*
 * Builds the demo company's orders and writes them to the record store. Worked examples and
 * randomly drawn orders are merged, today's times are squeezed in before the present moment, and
 * each entry becomes an order record paired with its client, its age and the fate of its delivery.
 * Drawn entries first get priced lines, perhaps with an offer, an exchange or a return, and then a
 * state that depends on their age. A single seeded random source runs through these steps, so
 * adding, removing or reordering a draw changes the orders after it. Storing is a separate call
 * that takes the finished list.
 */
import type { Cliente } from '@/core/records/cliente';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { EstadoFinalEntrega } from '@/core/records/registroEntrega';
import { electronicInvoiceFields } from './electronicInvoices';
import { clockTime } from './material/calendar';
import { type Chance, drawKey, seededChance } from './material/chance';
import { drawOrders, type OrderDraw, salePrice } from './material/orderDraws';
import type { ExampleOrder, StatesByAge } from './material/patterns';
import { type DemoWorld, masterNames, personName, takeInTurn } from './world';

/** How an order's delivery went. */
export interface Outcome {
  estadoFinal: EstadoFinalEntrega;
  reason?: string;
  /** Lines delivered short, by SKU; drawn when absent. */
  short?: Record<string, { cantidadEntregada: number; causaNovedad: string }>;
  /**
   * drawState sets this on settled orders that were delivered in part or refused at the door.
   */
  handled?: boolean;
  handledBefore?: string;
}

/** An order with what its delivery still needs to know. */
export interface DemoOrder {
  /**
   * fecha and hora are the local day and time of the order, and createdAt is the same moment as a
   * Date.
   */
  order: Pedido & { fecha: string; hora: string; createdAt: Date; updatedAt: Date };
  client: Cliente;
  daysAgo: number;
  /** Absent on orders that never left. */
  outcome?: Outcome;
  /** On a run that isn't over. */
  run?: 'EN_CURSO' | 'ASIGNADO';
  /**
   * Comes from the worked examples; drawn orders leave it unset.
   */
  electronic?: 'ISSUED' | 'DRAFT';
}

/**
 * Takes the first group that reaches the age, so the groups must run from the youngest to the
 * oldest. An age beyond the last group gets no weights.
 */
const statesAt = (groups: readonly StatesByAge[], daysAgo: number) =>
  groups.find(({ untilDay }) => untilDay >= daysAgo)?.weights ?? {};

/**
 * Reads fixed positions, so the hour needs two digits: '07:45' gives 7 * 60 + 45 = 465.
 */
const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5));

/** Moves today's orders together until the last one lies before the present time. */
function beforeNow<T extends { daysAgo: number; hora: string }>(
  world: DemoWorld,
  orders: readonly T[],
): T[] {
  const midnight = world.calendar.moment(world.calendar.day(0), '00:00').getTime();
  const present = (world.now.getTime() - midnight) / 60000;
  // Minutes after midnight of today's last order, or 0 when today has none.
  const latest = Math.max(
    0,
    ...orders.filter(({ daysAgo }) => daysAgo === 0).map(({ hora }) => minutesOf(hora)),
  );
  if (latest < present) return [...orders];
  // Scaling keeps the sequence of the day, and the + 1 puts even the last order short of the
  // present. With a last order at 17:00 (1020) and the present at 10:00 (600), that order moves to
  // 1020 / 1021 * 600, about 599.4 minutes, and one at 08:00 to about 282. Orders of earlier days
  // keep their time.
  return orders.map((order) =>
    order.daysAgo === 0
      ? { ...order, hora: clockTime((minutesOf(order.hora) / (latest + 1)) * present) }
      : order,
  );
}

function plainLine(world: DemoWorld, client: Cliente, sku: string, units: number): ItemPedido {
  const product = world.products.get(sku);
  // The price depends on the client's price list. An unknown SKU still yields a line, at price 0
  // and with the SKU as its name.
  const precio = product ? salePrice(product, client.lista_precios ?? '') : 0;
  return {
    sku,
    nombre: product?.nombre ?? sku,
    precio,
    qty: units,
    unidades: units,
    subtotal: precio * units,
    descuento: 0,
    tag: 'Base',
    empaque: (product?.empaquePredeterminado ?? product?.empaque ?? 'UNIDAD').split(',')[0],
    presentacion: product?.presentacion ?? product?.pres ?? '',
  };
}

/** The first offer that suits the order, as the order card puts it into the lines. */
function withOffer(world: DemoWorld, client: Cliente, lines: ItemPedido[]): ItemPedido[] {
  const colas = lines.find(({ sku, qty = 0 }) => sku === 'BEB-001' && qty >= 10);
  if (colas) {
    // One free unit for each full ten: 25 units give floor(2.5) = 2. The bonus is a line of its
    // own at price 0, so the order's total stays the same.
    const units = Math.floor((colas.qty ?? 0) / 10);
    const bonus: ItemPedido = {
      ...plainLine(world, client, 'BEB-001', units),
      precio: 0,
      subtotal: 0,
      descuento: 100,
      tag: 'BONIFICACION 10+1',
      oferta_aplicada_id: 'docena-gaseosa',
      bloqueado: true,
      esBonificacion: true,
    };
    return [...lines, bonus];
  }
  // Reached only when the 10+1 offer didn't apply, since an order gets one offer at most. The
  // discount lowers the subtotal and leaves precio at the list price: a subtotal of 10000 becomes
  // 8800.
  if (lines.some(({ sku }) => sku === 'SNA-012')) {
    return lines.map((line) =>
      line.sku === 'SNA-012'
        ? {
            ...line,
            descuento: 12,
            subtotal: Math.round(line.subtotal * 0.88),
            tag: 'DESCUENTO 12%',
            oferta_aplicada_id: 'descuento-integrales',
          }
        : line,
    );
  }
  // The gift needs a sum of at least 350000; below that the same array comes back without an
  // offer.
  if (lines.reduce((sum, { subtotal }) => sum + subtotal, 0) < 350000) return lines;
  const gift: ItemPedido = {
    ...plainLine(world, client, 'ASE-011', 1),
    precio: 0,
    subtotal: 0,
    descuento: 100,
    tag: 'OBSEQUIO ASEO',
    oferta_aplicada_id: 'regalo-esponjas',
  };
  return [...lines, gift];
}

/** Days that the running offers have been in force. */
const OFFER_DAYS = 75;

function drawnLines(
  world: DemoWorld,
  client: Cliente,
  draw: OrderDraw,
  seller: string,
  chance: Chance,
): ItemPedido[] {
  const { demand } = world.files;
  const plain = draw.lines.map(({ sku, units }) => plainLine(world, client, sku, units));
  const offers = demand.sellers[seller]?.withOffer ?? 0.1;
  // For orders too old for an offer the chance isn't drawn at all, so a change of OFFER_DAYS also
  // shifts the draws that follow.
  const lines =
    draw.daysAgo < OFFER_DAYS && chance() < offers ? withOffer(world, client, plain) : plain;
  // Taken from the plain lines, so an exchange or return refers to goods the client ordered at
  // list price and not to a bonus or gift.
  const first = plain[0];
  if (!first) return lines;

  // An order gets an exchange or a return, not both. The exchanged unit goes out at price 0 and
  // leaves the total alone.
  if (chance() < demand.orders.withExchange) {
    const { descuento, ...line } = plainLine(world, client, first.sku, 1);
    lines.push({ ...line, precio: 0, subtotal: 0, tag: 'Cambio' });
  } else if (chance() < demand.orders.withReturn && first.subtotal > first.precio) {
    // The condition above asks for more than one unit, so a return doesn't cancel the whole line.
    // Three units at 2000 make 6000, and the return takes off 2000. The negative price is also
    // what keeps returns out of the units sold in purchases.ts.
    const { descuento, ...line } = plainLine(world, client, first.sku, 1);
    lines.push({
      ...line,
      precio: -line.precio,
      subtotal: -line.precio,
      tag: 'Devolución',
      reintegrarInventario: chance() < demand.orders.returnRestocked,
    });
  }
  return lines;
}

/** What becomes of a drawn order, and what its record says about it. */
function drawState(
  world: DemoWorld,
  daysAgo: number,
  chance: Chance,
  voidReason: () => string,
): Pick<DemoOrder, 'outcome' | 'run'> & { fields: Partial<Pedido> } {
  const { demand } = world.files;
  const { states, deliveredInPart, refusedAtTheDoor } = demand.orders;
  const estado = drawKey(statesAt(states, daysAgo), chance) || 'FACTURADO';
  // Settled means older than the second to last age group. With groups ending at days 2, 6 and 90,
  // that is from day 7 on.
  const settled = daysAgo > (states.at(-2)?.untilDay ?? 0);
  switch (estado) {
    case 'ENTREGADO':
      return settled && chance() < deliveredInPart
        ? { fields: { estado }, outcome: { estadoFinal: 'ENTREGADO_PARCIAL', handled: true } }
        : { fields: { estado }, outcome: { estadoFinal: 'ENTREGADO_TOTAL' } };
    // The partial delivery shows in the outcome, while the order itself counts as ENTREGADO.
    case 'ENTREGADO_PARCIAL':
      return { fields: { estado: 'ENTREGADO' }, outcome: { estadoFinal: estado } };
    case 'NO_ENTREGADO': {
      const reason = drawKey(demand.deliveries.failedReasons, chance);
      return { fields: { estado }, outcome: { estadoFinal: estado, reason } };
    }
    case 'RECHAZADO': {
      const reason = drawKey(demand.deliveries.refusedReasons, chance);
      return { fields: { estado }, outcome: { estadoFinal: estado, reason } };
    }
    case 'EN RUTA':
      return { fields: { estado }, run: 'ASIGNADO' };
    case 'ANULADO': {
      // Some settled voids began as a refusal at the door: the order is ANULADO, but its delivery
      // still reads RECHAZADO. The others never left and carry a comment instead of an outcome.
      if (settled && chance() < refusedAtTheDoor) {
        const reason = drawKey(demand.deliveries.refusedReasons, chance);
        return { fields: { estado }, outcome: { estadoFinal: 'RECHAZADO', reason, handled: true } };
      }
      const comment = voidReason();
      return {
        fields: { estado, comentarioCambioEstadoManual: comment, novedadObservacion: comment },
      };
    }
    default:
      return { fields: { estado } };
  }
}

/** The orders of today and the days before it up to `oldest` days ago, in the order in which they were taken. */
export function buildOrders(
  world: DemoWorld,
  examples: readonly ExampleOrder[],
  oldest: number,
): DemoOrder[] {
  const { files, calendar, size } = world;
  const { demand } = files;
  // The fixed seed makes the same input draw the same orders again.
  const chance = seededChance(17);
  const voidReason = takeInTurn(files.texts.voidReasons);
  const orderNote = takeInTurn(files.texts.orderNotes);
  const formerClients = new Set(demand.formerSeller.clients);
  const paymentTerms = masterNames(files, 'maestroFormasPago');

  // Values in fields override the defaults above them, such as num_ediciones. The creator and both
  // timestamps come after the spread, so fields can't replace the timestamps.
  const record = (
    client: Cliente,
    { daysAgo, hora }: { daysAgo: number; hora: string },
    seller: string,
    fields: Partial<Pedido> & Pick<Pedido, 'items' | 'total'>,
  ): DemoOrder['order'] => {
    const fecha = calendar.day(-daysAgo);
    const createdAt = calendar.moment(fecha, hora);
    const formaDePago = client.forma_de_pago_id ?? 'fp-1';
    const creator = fields.creadoPorId ?? seller;
    return {
      id: '',
      clienteId: client.codigo,
      clienteNombre: client.nombre_negocio ?? client.nombre,
      canal: client.canal,
      ciudad: client.ciudad,
      vendedorId: seller,
      vendedorNombre: personName(world, seller),
      creadoPorNombre: personName(world, creator),
      formaDePago,
      formaDePagoNombre: paymentTerms.get(formaDePago) ?? 'N/A',
      fecha,
      hora,
      num_ediciones: 0,
      ...fields,
      creadoPorId: creator,
      createdAt,
      updatedAt: createdAt,
    };
  };

  // The count is set before the filter, so orders older than the limit or without lines reduce the
  // final number and aren't replaced.
  const drawn = drawOrders({
    count: size.orders - examples.length,
    today: calendar.day(0),
    seed: 23,
    products: files.products,
    clients: files.clients,
    routes: files.routes,
    demand,
  }).filter(({ daysAgo, lines }) => daysAgo <= oldest && lines.length > 0);

  const orders: DemoOrder[] = [];
  // Examples and drawn orders are shifted together, which keeps today's sequence intact across
  // both. Entries whose client isn't in the world are dropped.
  for (const entry of beforeNow(world, [...examples, ...drawn])) {
    const client = world.clients.get(entry.clienteId);
    if (!client) continue;
    const { daysAgo } = entry;
    // Only the worked examples bring finished items; they skip the random steps and so don't use
    // up draws.
    if ('items' in entry) {
      const { clienteId, vendedorId, hora, run, delivery, electronic, ...fields } = entry;
      const { daysAgo: _, ...order } = fields;
      // A delivered example without delivery details counts as delivered in full.
      const delivered = entry.estado === 'ENTREGADO' && { estadoFinal: 'ENTREGADO_TOTAL' as const };
      orders.push({
        order: record(client, entry, vendedorId, order),
        client,
        daysAgo,
        run,
        outcome: delivery ?? (delivered || undefined),
        electronic,
      });
      continue;
    }

    // Orders from before the handover stay with the former seller, for the clients that seller
    // had.
    const former = daysAgo > demand.formerSeller.untilDay && formerClients.has(client.codigo);
    const ownSeller = former ? demand.formerSeller.id : client.vendedor_id;
    const writer = drawKey(demand.orders.writtenBy, chance);
    // A client without a seller falls to whoever wrote the order, or to one fixed seller when the
    // writer is drawn as 'seller'.
    const seller = ownSeller || (writer === 'seller' ? 'luz-marina-ospina' : writer);
    const items = drawnLines(world, client, entry, seller, chance);
    const { fields, ...rest } = drawState(world, daysAgo, chance, voidReason);
    // The total is summed after offers, exchanges and returns. The state's fields come last so
    // that they win over the drawn ones.
    const order = record(client, entry, seller, {
      items,
      total: items.reduce((sum, { subtotal }) => sum + subtotal, 0),
      creadoPorId: writer === 'seller' ? seller : writer,
      ...(chance() < demand.orders.withNote && { notas: orderNote() }),
      ...(chance() < demand.orders.edited && { num_ediciones: 1 }),
      ...fields,
    });
    orders.push({ order, client, daysAgo, ...rest });
  }
  // Oldest first, by the moment of creation.
  return orders.sort((a, b) => a.order.createdAt.getTime() - b.order.createdAt.getTime());
}

/** Stores the orders, and the invoices of those invoiced electronically. */
export function storeOrders(world: DemoWorld, orders: readonly DemoOrder[]): void {
  for (const entry of orders) {
    // put takes the id as the document's name and throws without one, so each order needs its id
    // by now. The invoice fields override the order's own.
    world.records.put('pedidos', { ...entry.order, ...electronicInvoiceFields(world, entry) });
  }
}
