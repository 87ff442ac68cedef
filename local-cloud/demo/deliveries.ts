/*
 * Turns orders with an outcome into finished delivery runs, and those marked `EN_CURSO` or
 * `ASIGNADO` into open ones, then writes what the runs leave behind. `layOutDeliveries` numbers
 * the runs, walks their stops, and passes the money collected on to the totals, the pay and the
 * expenses. Order objects are changed in place, and what a stop sets on them is read again when
 * the run is totalled. One seeded chance runs through all steps, so adding, dropping or moving a
 * draw changes what is drawn after it.
 */
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { ManifiestoEntrega, TipoDespacho } from '@/core/records/manifestRecords';
import type { CausaNovedad, LineaEntrega, RecaudoEntrega } from '@/core/records/registroEntrega';
import { buildDeliveryLines, totalToCollect } from '@/deliverer/checkout/deliveryLines';
import { type Chance, drawKey, seededChance } from './material/chance';
import type { DemoOrder, Outcome } from './orders';
import { type DemoWorld, pastMoment, personName, takeInTurn } from './world';

const BASE_CITY = 'Ibagué';

/** Days that an order of the city waits for others to fill its run. */
const URBAN_WAIT = 3;

/** A failed delivery has its outcome as its milestone. */
const DELIVERY_MILESTONES = new Map([
  ['ENTREGADO_TOTAL', 'FINALIZADO'],
  ['ENTREGADO_PARCIAL', 'DEVOLUCION_PARCIAL'],
]);

/**
 * A run before it becomes a manifest. Its `id` stays empty until `layOutDeliveries` has all runs
 * in order, since the id comes from the place in that list.
 */
interface Run {
  id: string;
  orders: DemoOrder[];
  estado: ManifiestoEntrega['estado'];
  tipoDespacho: TipoDespacho;
  /** YYYY-MM-DD */
  day: string;
  deliverer: string;
}

interface RouteCost {
  nombre: string;
  kmTotal: number;
  gastoGasolinaCOP: number;
  costoPeajesTotalCOP: number;
}

const minutes = (count: number) => count * 60000;

const sumOf = <T>(entries: readonly T[], value: (entry: T) => number) =>
  entries.reduce((sum, entry) => sum + value(entry), 0);

const toCents = (pesos: number) => Math.round(pesos * 100) / 100;

const thousands = (pesos: number) => pesos.toLocaleString('es-CO');

/** Unit cost of so many days ago: merchandise was cheaper then. */
export const costAt = (world: DemoWorld, sku: string, daysAgo: number) =>
  toCents(
    (world.products.get(sku)?.costo ?? 0) /
      (1 + world.files.purchases.costRisePerYear / 100) ** (daysAgo / 365),
  );

/** Kinds of run that an order can go with: the city, and one for each direction out of it. */
function direction({ client }: DemoOrder): string {
  if ((client.ciudad ?? BASE_CITY) === BASE_CITY) return BASE_CITY;
  return client.ciudad === 'Neiva' ? 'Neiva' : 'Alto Magdalena';
}

/** The day on which orders of so many days ago go out: the next one that isn't a Sunday, never a coming one. */
function dayAfter({ calendar }: DemoWorld, daysAgo: number): string {
  // Orders of 5 days ago go out 4 days ago, or 3 days ago if that is a Sunday. Orders of yesterday
  // or today go out today, even on a Sunday, because moving on would reach tomorrow.
  const next = calendar.day(Math.min(0, 1 - daysAgo));
  const sunday = new Date(`${next}T12:00:00Z`).getUTCDay() === 0;
  return sunday && daysAgo > 1 ? calendar.day(2 - daysAgo) : next;
}

/** Gathers the delivered orders into runs, each on the working day after its last order. */
function gatherRuns(world: DemoWorld, orders: readonly DemoOrder[], chance: Chance): Run[] {
  const { demand } = world.files;
  const [least = 8, most = least] = demand.deliveries.stopsPerRun;
  const runs: Run[] = [];
  const open = new Map<string, { orders: DemoOrder[]; stops: number }>();

  const close = (kind: string, gathered: DemoOrder[]) => {
    // The smallest `daysAgo` belongs to the newest order, so no order goes out on a day before its
    // own.
    const last = Math.min(...gathered.map(({ daysAgo }) => daysAgo));
    const urban = kind === BASE_CITY;
    runs.push({
      id: '',
      orders: gathered,
      estado: 'FINALIZADO',
      tipoDespacho: urban ? 'URBANO' : 'VIAJERO',
      day: dayAfter(world, last),
      deliverer: urban
        ? drawKey(demand.deliveries.deliverers, chance)
        : demand.deliveries.travelling,
    });
  };

  for (const order of orders) {
    // Orders with `run` set are left to `openRuns`, and those without an outcome have nothing to
    // record as finished.
    if (!order.outcome || order.run) continue;
    const kind = direction(order);
    const waiting = open.get(BASE_CITY)?.orders ?? [];
    // Counts on orders arriving oldest first. If the first one waiting is 10 days old, an order of
    // 7 days ago still finds the run open, but one of 6 days ago closes it. With nobody waiting
    // the difference isn't above zero, so `close` gets no empty list, whose `Math.min` would be
    // Infinity. Orders of the other directions trigger this check too, while travelling runs have
    // no such limit.
    if ((waiting[0]?.daysAgo ?? 0) - order.daysAgo > URBAN_WAIT) {
      close(BASE_CITY, waiting);
      open.delete(BASE_CITY);
    }
    // The size is drawn once, when a run opens: between 8 and 26 stops, a draw of 0.5 gives 17.
    const gathered = open.get(kind) ?? {
      orders: [],
      stops: Math.round(least + chance() * (most - least)),
    };
    gathered.orders.push(order);
    open.set(kind, gathered);
    if (gathered.orders.length < gathered.stops) continue;
    close(kind, gathered.orders);
    open.delete(kind);
  }
  for (const [kind, gathered] of open) close(kind, gathered.orders);
  // Directions close at different times, so the list isn't in day order yet, and the manifest
  // numbers follow it.
  return runs.sort((a, b) => a.day.localeCompare(b.day));
}

/** The run under way and those to start, at most so many stops each. */
function openRuns(world: DemoWorld, orders: readonly DemoOrder[]): Run[] {
  const [, most = 26] = world.files.demand.deliveries.stopsPerRun;
  const running = orders.filter(({ run }) => run === 'EN_CURSO');
  const assigned = orders.filter(({ run }) => run === 'ASIGNADO');
  const run = (part: DemoOrder[], estado: Run['estado'], deliverer: string): Run => ({
    id: '',
    orders: part,
    estado,
    tipoDespacho: part.some((order) => direction(order) !== BASE_CITY) ? 'VIAJERO' : 'URBANO',
    day: world.calendar.day(0),
    deliverer,
  });
  const runs = running.length > 0 ? [run(running, 'EN_CURSO', 'jorge-pena')] : [];
  for (const kind of new Set(assigned.map(direction))) {
    const part = assigned.filter((order) => direction(order) === kind);
    // With a limit of 26, 60 orders of one direction become runs of 26, 26 and 8.
    for (let start = 0; start < part.length; start += most) {
      runs.push(run(part.slice(start, start + most), 'ASIGNADO', 'ivan-molina'));
    }
  }
  return runs;
}

/** What the client received: everything, or one line less than ordered. */
function deliveredLines(
  world: DemoWorld,
  { order }: DemoOrder,
  outcome: Outcome,
  chance: Chance,
): LineaEntrega[] {
  const { shortCauses } = world.files.demand.deliveries;
  const ordered = buildDeliveryLines(order);
  const partial = outcome.estadoFinal === 'ENTREGADO_PARCIAL';
  // Needs a price and at least 2 units, so that half of the line is delivered and something is
  // still missing: 5 ordered gives 2, and 2 gives 1. Without such a line the index is -1 and
  // nothing is cut.
  const shortIndex = ordered.findIndex((line) => line.precio > 0 && line.cantidadSolicitada > 1);
  return ordered.map((line, index): LineaEntrega => {
    // A reason means that nothing was handed over, so it comes before any shortage and empties all
    // lines.
    if (outcome.reason) {
      const causaNovedad: CausaNovedad =
        outcome.reason === 'Cliente Sin Dinero' ? 'CLIENTE_SIN_DINERO' : 'CERRADO_AUSENTE';
      return { ...line, cantidadEntregada: 0, causaNovedad, observacion: outcome.reason };
    }
    // Shortages set in advance go by product and touch only lines with a price; another line of
    // the same product at price 0 stays whole.
    const short = outcome.short?.[line.sku];
    if (short && line.precio > 0) return { ...line, ...short } as LineaEntrega;
    if (partial && !outcome.short && index === shortIndex) {
      return {
        ...line,
        cantidadEntregada: Math.floor(line.cantidadSolicitada / 2),
        causaNovedad: drawKey(shortCauses, chance) as CausaNovedad,
      };
    }
    return line;
  });
}

/**
 * Splits the amount between cash and transfer. The two parts add up to `pesos` whatever the
 * method, because the transfer is what the cash leaves.
 */
function collected(
  world: DemoWorld,
  pesos: number,
  paymentTerm: string | undefined,
  chance: Chance,
): RecaudoEntrega {
  const { paid, banks } = world.files.demand.deliveries;
  const metodo = drawKey(
    paymentTerm === 'fp-1' ? paid.cashTerm : paid.otherTerm,
    chance,
  ) as RecaudoEntrega['metodo'];
  // A mixed payment is about half cash, in whole thousands: 45,300 gives 23,000 in cash and 22,300
  // by transfer.
  const efectivo =
    metodo === 'EFECTIVO'
      ? pesos
      : metodo === 'MIXTO'
        ? Math.min(pesos, Math.round(pesos / 2000) * 1000)
        : 0;
  const transferencia = pesos - efectivo;
  return {
    monto: pesos,
    metodo,
    banco: transferencia > 0 ? (drawKey(banks, chance) as RecaudoEntrega['banco']) : 'N/A',
    montoEfectivo: efectivo,
    montoTransferencia: transferencia,
    desglose: { efectivo, transferencia },
  };
}

/** The deliverer's report of one stop, on the order and in `registros_entregas`; gives the money collected. */
function recordStop(
  world: DemoWorld,
  run: Run,
  stop: DemoOrder,
  outcome: Outcome,
  at: Date,
  chance: Chance,
  note: () => string,
): RecaudoEntrega {
  const { order } = stop;
  // Draws come in a fixed order: shortage cause, payment, note, rating. A stop that failed for a
  // reason takes none of them.
  const items = deliveredLines(world, stop, outcome, chance);
  const failed = outcome.reason !== undefined;
  const missing = sumOf(
    items,
    ({ cantidadSolicitada, cantidadEntregada, precio }) =>
      (cantidadSolicitada - cantidadEntregada) * precio,
  );
  const recaudo: RecaudoEntrega = failed
    ? { monto: 0, metodo: 'NO_PAGO' }
    : collected(world, totalToCollect(items), order.formaDePago, chance);
  const word = outcome.estadoFinal === 'NO_ENTREGADO' ? 'Reprogramación' : 'Anulación';
  // `note` is called only for stops that get one, about 15 in 100 of those that succeed, so the
  // others don't use up texts.
  const observaciones = failed ? `${word}: ${outcome.reason}` : chance() < 0.15 ? note() : '';
  const npsScore = failed ? 0 : Number(drawKey(world.files.demand.deliveries.ratings, chance));
  const detailed = stop.daysAgo <= world.size.detailedDays;

  order.entregaInfo = {
    status: outcome.estadoFinal,
    fechaEntrega: at,
    manifiestoId: run.id,
    entregadorId: run.deliverer,
    observaciones,
  };
  // Older orders keep their lines only when something is missing, because `outcomeTotals` works
  // out the discount of partial deliveries from them. Without the lines that discount would be 0.
  order.registroEntrega = {
    estadoFinal: outcome.estadoFinal,
    ...((detailed || missing > 0) && { items }),
    recaudo,
    observaciones,
    fecha: at.toISOString(),
    manifiestoId: run.id,
  };
  order.updatedAt = at;
  if (outcome.handled) {
    order.novedadGestionada = true;
    // Handled 90 minutes after the stop, but not later than the present moment.
    order.novedadGestionadaAt = new Date(Math.min(at.getTime() + minutes(90), +world.now));
  }
  if (outcome.handledBefore) {
    // Approved after the first attempt; the second one failed since.
    order.entregaInfo.reprogramado = true;
    order.novedadGestionada = true;
    // One day before this stop, which puts the approval between the first attempt, stored two days
    // before, and the second.
    order.novedadGestionadaAt = new Date(at.getTime() - minutes(1440));
  }
  if (!detailed) return recaudo;

  const common = {
    pedidoId: order.id,
    clienteId: order.clienteId,
    entregadorId: run.deliverer,
    entregadorNombre: personName(world, run.deliverer),
    manifiestoId: run.id,
  };
  const record = {
    ...common,
    clienteNombre: order.clienteNombre,
    facturaNum: order.facturaNum,
    npsScore,
    items,
    recaudo,
    estadoFinal: outcome.estadoFinal,
    observaciones,
  };
  // `fields` comes after `record`, so it can replace the state and the remark of the second
  // attempt with those of the first.
  const store = (suffix: string, moment: Date, fields: object) =>
    world.records.set(`registros_entregas/entrega-${order.id}${suffix}`, {
      ...record,
      ...fields,
      fecha: moment.toISOString(),
      createdAt: moment,
      updatedAt: moment,
    });
  store('', at, {});
  if (outcome.handledBefore) {
    store('-antes', new Date(at.getTime() - minutes(2 * 1440)), {
      estadoFinal: 'NO_ENTREGADO',
      observaciones: `Reprogramación: ${outcome.handledBefore}`,
    });
  }
  world.records.set(`registros_rastreo/rastreo-${order.id}-fin`, {
    ...common,
    hito: DELIVERY_MILESTONES.get(outcome.estadoFinal) ?? outcome.estadoFinal,
    fecha: at.toISOString().slice(0, 10),
    detalle: observaciones || 'Entrega registrada',
    timestamp: at,
    createdAt: at,
    estadoFinal: outcome.estadoFinal,
    ...(npsScore > 0 && { npsScore }),
  });
  return recaudo;
}

/** Merchandise cost of the order's lines when it was dispatched. */
function setCosts(world: DemoWorld, { order, daysAgo }: DemoOrder): number {
  const unitCosts: Record<string, number> = {};
  let cost = 0;
  for (const { sku, qty = 0, componentes, precio } of order.items) {
    // Lines with a negative price add no cost, while lines at price 0 still do.
    if (precio < 0) continue;
    // A line without `componentes` stands for one unit of itself. Two kits that each hold 3 units
    // of a part costing 1,000 add 6,000.
    for (const part of componentes ?? [{ sku, qty: 1 }]) {
      // The cost follows the age of the order: with a rise of 10% a year, a product that costs
      // 1,100 today cost 1,000 a year ago.
      unitCosts[part.sku] = costAt(world, part.sku, daysAgo);
      cost += (unitCosts[part.sku] ?? 0) * (part.qty ?? 0) * qty;
    }
  }
  if (daysAgo <= world.size.detailedDays) order.costosUnitariosSnapshot = unitCosts;
  order.costoMercanciaSnapshot = toCents(cost);
  order.costoAjustesNegativos = 0;
  order.costoMercanciaFinal = toCents(cost);
  return cost;
}

/** Pay terms and pay of a run, by the company's two schemes. */
function payOf(world: DemoWorld, run: Run, base: number, withBonus: boolean) {
  // Counts shops, not orders: two orders of one client are one point to pay.
  const points = new Set(run.orders.map(({ client }) => client.codigo)).size;
  if (run.tipoDespacho === 'URBANO') {
    const bonus = withBonus ? 5000 : 0;
    const share = Math.round(base * 0.025);
    // In town `valorKm` is paid per point, not per kilometre. With 1,000,000 collected, 12 points
    // and the bonus, 18,000 for points and 5,000 bonus make a `tarifaKm` of 23,000. The share of
    // 25,000 and the fixed 20,000 bring `tarifaBase` to 68,000.
    return {
      porcentajeRecaudo: 2.5,
      valorKm: 1500,
      pagoBase: 20000,
      tarifaCantidad: share,
      puntosEntrega: points,
      bonoDispersion: 5000,
      bonoDispersionAplicado: bonus,
      kmRuta: 0,
      tarifaKm: points * 1500 + bonus,
      tarifaBase: 20000 + share + points * 1500 + bonus,
      costoRuta: 0,
      gastoGasolina: 0,
      costoPeajes: 0,
      ciudadRuta: '',
    };
  }
  const cities = [...new Set(run.orders.map(({ client }) => client.ciudad ?? ''))];
  const costs = (world.files.configuration.maestroRutas?.items ?? []) as RouteCost[];
  // City names are put in capitals to match the route names. The farthest match alone sets
  // distance, fuel and tolls; the costs of the other cities aren't added.
  const farthest = costs
    .filter(({ nombre }) => cities.some((city) => city.toUpperCase() === nombre))
    .sort((a, b) => b.kmTotal - a.kmTotal)[0];
  // Without a matching route the run counts as 160 km. With 1,000,000 collected that pays 30,000
  // plus 160 × 350 = 56,000, so 86,000.
  const km = farthest?.kmTotal ?? 160;
  const fuel = farthest?.gastoGasolinaCOP ?? 65000;
  const tolls = farthest?.costoPeajesTotalCOP ?? 0;
  const share = Math.round(base * 0.03);
  return {
    porcentajeRecaudo: 3,
    valorKm: 350,
    pagoBase: 0,
    tarifaCantidad: share,
    puntosEntrega: points,
    bonoDispersion: 0,
    bonoDispersionAplicado: 0,
    kmRuta: km,
    tarifaKm: km * 350,
    tarifaBase: share + km * 350,
    costoRuta: fuel + tolls,
    gastoGasolina: fuel,
    costoPeajes: tolls,
    ciudadRuta: cities.join(' - '),
  };
}

const expenseAccounts = {
  'Pago Entregador': { id: 'PAGO_ENTREGADOR', code: '51355002', name: 'Entregas a clientes' },
  Combustible: { id: 'COMBUSTIBLE', code: '519535', name: 'Combustibles y lubricantes' },
  Peajes: { id: 'PEAJES', code: '519585', name: 'Peajes' },
} as const;

/** What the close of a run books. */
function bookRun(
  world: DemoWorld,
  run: Run,
  number: string,
  pay: ReturnType<typeof payOf>,
  at: Date,
): void {
  const travelling = run.tipoDespacho === 'VIAJERO';
  const kind = travelling ? 'Ruta Viajera' : 'Ruta Urbana';
  const share = `Recaudo ${pay.porcentajeRecaudo}%: $${thousands(pay.tarifaCantidad)}`;
  // `tarifaKm` of a run in town includes the bonus, which the remark names separately: 23,000 less
  // 5,000 leaves 18,000 for the points.
  const points = pay.tarifaKm - pay.bonoDispersionAplicado;
  const book = (
    account: keyof typeof expenseAccounts,
    monto: number,
    concepto: string,
    observacion: string,
  ) => {
    // Drops amounts of 0, which is why a run in town books the deliverer's pay but no fuel or
    // tolls.
    if (monto <= 0) return;
    const { id, code, name } = expenseAccounts[account];
    // One key per run and account, used as the id too, so booking the same run again would give
    // the same ids.
    const key = `manifiesto_${run.id}_${id}`;
    const expense: GastoGeneral = {
      id: key,
      idempotencyKey: key,
      fecha: run.day,
      monto,
      concepto,
      observacion,
      beneficiario: personName(world, run.deliverer),
      categoriaGastoOriginal: account,
      cuentaContable: name,
      codigoCuentaContable: code,
      nombreCuentaContable: name,
      manifiestoId: run.id,
      tipoEntrega: run.tipoDespacho,
      origenAutomatico: true,
      createdAt: at,
      updatedAt: at,
    };
    world.records.put('gastos_generales', expense);
  };
  book(
    'Pago Entregador',
    pay.tarifaBase,
    `Pago Entregador · Manifiesto ${number} · ${kind}`,
    travelling
      ? `Manifiesto ${number} | ${kind} | ${share} | Km: $${thousands(pay.tarifaKm)}`
      : `Manifiesto ${number} | ${kind} | Base: $${thousands(pay.pagoBase)} | ${share} | Puntos ${pay.puntosEntrega}: $${thousands(points)} | Dispersión: $${thousands(pay.bonoDispersionAplicado)}`,
  );
  book(
    'Combustible',
    pay.gastoGasolina,
    `Combustible · Manifiesto ${number} · ${kind}`,
    `Manifiesto ${number} | ${kind} | Combustible para ${pay.ciudadRuta}`,
  );
  book(
    'Peajes',
    pay.costoPeajes,
    `Peajes Ruta ${pay.ciudadRuta}`,
    `Manifiesto #${run.id.slice(-6)} | Peajes para ruta viajero`,
  );
}

/** Totals of a finished run, counted as its close does. */
function outcomeTotals(run: Run, money: readonly RecaudoEntrega[]) {
  const by = (...states: string[]) =>
    run.orders.filter(({ outcome }) => outcome && states.includes(outcome.estadoFinal));
  const value = (orders: readonly DemoOrder[]) => sumOf(orders, ({ order }) => order.total);
  const full = by('ENTREGADO_TOTAL');
  const partial = by('ENTREGADO_PARCIAL');
  const again = by('NO_ENTREGADO');
  const refused = by('RECHAZADO');
  const delivered = [...full, ...partial];
  // A partial delivery counts half: 17 full and 2 partial out of 20 stops give 18 / 20, so 90. The
  // floor of 1 avoids dividing by zero for a run without orders.
  const effective = Math.round(
    ((full.length + partial.length / 2) / Math.max(1, run.orders.length)) * 100,
  );
  return {
    recaudoTotal: sumOf(money, ({ monto }) => monto),
    recaudoEfectivoTotal: sumOf(money, ({ montoEfectivo = 0 }) => montoEfectivo),
    recaudoTransferenciaTotal: sumOf(money, ({ montoTransferencia = 0 }) => montoTransferencia),
    entregadosTotal: full.length,
    entregadosParcial: partial.length,
    parcialesConteo: partial.length,
    parcialesValor: value(partial),
    parcialesDescuento: sumOf(partial, ({ order }) =>
      sumOf(
        order.registroEntrega?.items ?? [],
        ({ cantidadSolicitada = 0, cantidadEntregada = 0, precio = 0 }) =>
          (cantidadSolicitada - cantidadEntregada) * precio,
      ),
    ),
    reenviosConteo: again.length,
    reenviosValor: value(again),
    noEntregados: again.length,
    anuladosConteo: refused.length,
    anuladosValor: value(refused),
    rechazados: refused.length,
    devolucionesConteo: again.length + refused.length,
    devolucionesValor: value(again) + value(refused),
    puntualesTotal: delivered.length,
    perfectasTotal: full.length,
    piezasTotalesEntregadas: sumOf(delivered, ({ order }) =>
      sumOf(order.items, ({ qty = 0 }) => qty),
    ),
    puntualidadPct: delivered.length > 0 ? 100 : 0,
    efectividadPct: effective,
    porcentajeEfectividad: effective,
  };
}

/** Fields of a manifest that was dispatched without pay terms. */
const PAY_TERMS = new Set([
  ...['tipoDespacho', 'porcentajeRecaudo', 'valorKm', 'pagoBase', 'puntosEntrega', 'tarifaKm'],
  ...['bonoDispersion', 'bonoDispersionAplicado', 'kmRuta', 'ciudadRuta'],
]);

/**
 * Sends the orders out: manifests with their numbers from `firstNumber` on, delivery records, milestones and the
 * expenses of each run. Gives the next number.
 */
export function layOutDeliveries(
  world: DemoWorld,
  orders: readonly DemoOrder[],
  firstNumber: number,
  runName: string,
): number {
  const chance = seededChance(31);
  const note = takeInTurn(world.files.texts.deliveryNotes);
  const { minutesPerStop } = world.files.demand.deliveries;
  const [shortest = 8, longest = shortest] = minutesPerStop;
  // Finished runs come first, by day, and open ones last, so the manifest numbers rise with the
  // days.
  const runs = [...gatherRuns(world, orders, chance), ...openRuns(world, orders)];

  for (const [index, run] of runs.entries()) {
    run.id = `${runName}-${String(index + 1).padStart(4, '0')}`;
    const number = `MAN-${firstNumber + index}`;
    const dispatched = pastMoment(world, run.day, '07:20');
    const cost = sumOf(run.orders, (order) => setCosts(world, order));
    const money: RecaudoEntrega[] = [];
    let at = pastMoment(world, run.day, '08:10');
    for (const stop of run.orders) {
      const { order, outcome } = stop;
      order.entregadorAsignadoId = run.deliverer;
      order.manifiestoId = run.id;
      // An order can't have changed before it was made, which matters when it came in after 07:20
      // on the day it goes out.
      order.updatedAt = new Date(Math.max(+dispatched, +order.createdAt));
      if (stop.daysAgo <= world.size.detailedDays) {
        world.records.set(`registros_rastreo/rastreo-${order.id}`, {
          pedidoId: order.id,
          manifiestoId: run.id,
          entregadorId: run.deliverer,
          clienteId: order.clienteId,
          hito: 'ASIGNADO_ENTREGADOR',
          fecha: dispatched.toISOString().slice(0, 10),
          detalle: `Asignado al Manifiesto ${run.id.slice(-6)}`,
          timestamp: dispatched,
        });
      }
      if (!outcome) continue;
      // Each stop moves `at` on from the previous one, so visits follow the order of the list.
      // Once the clock reaches the present, the remaining stops share that moment.
      const next = at.getTime() + minutes(shortest + chance() * (longest - shortest));
      at = new Date(Math.min(next, world.now.getTime()));
      money.push(recordStop(world, run, stop, outcome, at, chance, note));
      if (outcome.estadoFinal === 'NO_ENTREGADO' || outcome.estadoFinal === 'RECHAZADO') {
        order.novedadManifiestoId = run.id;
        if (outcome.estadoFinal === 'RECHAZADO') order.motivoRechazo = outcome.reason;
        // A handled failure frees the order from this run. `novedadManifiestoId` keeps the link,
        // and `run.orders` still holds the order, so manifest and totals count it.
        if (outcome.handled) {
          order.manifiestoId = null;
          order.entregadorAsignadoId = null;
        }
      }
    }

    const finished = run.estado === 'FINALIZADO';
    const declared = sumOf(run.orders, ({ order }) => order.total);
    // Has to come after the stops, as it reads the `registroEntrega` that they set. The totals of
    // an open run aren't stored.
    const totals = outcomeTotals(run, money);
    // A finished run is paid on what was collected, an open one on the declared value. The bonus
    // draw happens for travelling runs too, though their pay ignores it.
    const pay = payOf(world, run, finished ? totals.recaudoTotal : declared, chance() < 0.3);
    const closed = new Date(Math.min(at.getTime() + minutes(25), world.now.getTime()));
    const manifest: Omit<ManifiestoEntrega, 'pedidosIds'> = {
      id: run.id,
      entregadorId: run.deliverer,
      entregadorNombre: personName(world, run.deliverer),
      numeroManifiesto: number,
      estado: run.estado,
      fecha: dispatched,
      createdAt: dispatched,
      fechaISO: dispatched.toISOString().slice(0, 10),
      creadoPorId: 'oscar-tafur',
      creadoPorNombre: personName(world, 'oscar-tafur'),
      updatedAt: finished ? closed : dispatched,
      totalPedidosRuta: run.orders.length,
      totalValorDeclarado: declared,
      totalValorOriginal: declared,
      costoMercancia: toCents(cost),
      costoAjustesNegativos: 0,
      costoMercanciaFinal: toCents(cost),
      tipoDespacho: run.tipoDespacho,
      ...pay,
      puntoPartida: { lat: 4.4389, lng: -75.2322, nombre: 'Centro Ibagué' },
      gastosPagados: finished,
      ...(finished && { ...totals, finalizedAt: closed }),
    };
    // Two of the first manifests are older than the present form of the record.
    const withoutPayTerms = firstNumber === 1 && index === 1;
    // The very first manifest lists its orders under `pedidos`, and the second lacks the pay
    // fields. Both need `firstNumber` to be 1, so a call with a higher number writes the present
    // form only.
    const orderList = firstNumber === 1 && index === 0 ? 'pedidos' : 'pedidosIds';
    const fields = Object.entries(manifest).filter(
      ([name]) => !withoutPayTerms || !PAY_TERMS.has(name),
    );
    world.records.put('manifiestos_entrega', {
      ...Object.fromEntries(fields),
      id: run.id,
      [orderList]: run.orders.map(({ order }) => order.id),
    });
    if (finished) bookRun(world, run, number, pay, closed);
  }
  return firstNumber + runs.length;
}
