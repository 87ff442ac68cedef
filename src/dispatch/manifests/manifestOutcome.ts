import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { EntregaRegistrada, Pedido } from '@/core/records/orderRecord';
import { normalizeStatusCode } from '@/core/text/foldText';

/** What the close stores about a run's deliveries. */
export type ManifestOutcome = Required<
  Pick<
    ManifiestoEntrega,
    | 'totalPedidosRuta'
    | 'recaudoTotal'
    | 'recaudoEfectivoTotal'
    | 'recaudoTransferenciaTotal'
    | 'entregadosTotal'
    | 'entregadosParcial'
    | 'parcialesConteo'
    | 'parcialesValor'
    | 'parcialesDescuento'
    | 'reenviosConteo'
    | 'reenviosValor'
    | 'noEntregados'
    | 'anuladosConteo'
    | 'anuladosValor'
    | 'rechazados'
    | 'devolucionesConteo'
    | 'devolucionesValor'
    | 'puntualesTotal'
    | 'perfectasTotal'
    | 'piezasTotalesEntregadas'
    | 'puntualidadPct'
    | 'efectividadPct'
    | 'porcentajeEfectividad'
  >
>;

/** An amount as devices have sent it: "12.500" and "12,500" are thousands, "12.5" and "1.250,50" have decimals. */
export function readDeliveryAmount(value: unknown): number {
  if (typeof value !== 'string') return toFiniteNumber(value);
  const text = value.replace(/[^\d.,-]/g, '');
  const marks = text.replace(/[^.,]/g, '');
  const last = Math.max(text.lastIndexOf('.'), text.lastIndexOf(','));
  const behind = text.length - last - 1;
  const isMixed = marks.includes('.') && marks.includes(',');
  const hasDecimals = isMixed ? behind === 1 || behind === 2 : marks.length === 1 && behind !== 3;
  const whole = (hasDecimals ? text.slice(0, last) : text).replace(/[.,]/g, '');
  return toFiniteNumber(hasDecimals ? `${whole}.${text.slice(last + 1)}` : whole);
}

const sum = <T>(entries: readonly T[] | undefined, amountOf: (entry: T) => number) =>
  (entries ?? []).reduce((total, entry) => total + amountOf(entry), 0);

/**
 * The order as this run left it, where a later one has had its own outcome since: judged by this run's delivery
 * record alone, and without one not at all.
 */
export function takeBackToRun(order: Pedido, record: EntregaRegistrada | undefined): Pedido {
  const { reprogramado } = order.entregaInfo ?? {};
  return {
    ...order,
    estado: '',
    entregaInfo: { status: record?.estadoFinal, reprogramado },
    registroEntrega: record,
  };
}

/** The first three are tested one by one: an order can stand in more than one of them. */
function classifyDelivery({ estado, entregaInfo }: Pedido) {
  const state = normalizeStatusCode(estado);
  const status = normalizeStatusCode(entregaInfo?.status);
  const isPartial = [status, state].includes('ENTREGADO_PARCIAL') || status === 'PARCIAL';
  const isUndelivered = [status, state].includes('NO_ENTREGADO') || status === 'REENVIO';
  const isRejected = [status, state].includes('RECHAZADO') || state === 'ANULADO';
  const hasIncident = isPartial || isUndelivered || isRejected;
  const isFull =
    !hasIncident && (['ENTREGADO', 'FACTURADO'].includes(state) || status === 'ENTREGADO_TOTAL');
  return { isPartial, isUndelivered, isRejected, isFull };
}

/** Pesos that a delivery brought in; `all` is more than its two parts where the method is unknown. */
export function readCollected(delivery: EntregaRegistrada | undefined) {
  const { monto, metodo, montoEfectivo, montoTransferencia, desglose } = delivery?.recaudo ?? {};
  const amount = readDeliveryAmount(monto);
  const method = normalizeStatusCode(metodo);
  const partOf = (own: unknown, detail: unknown, wholeMethod: string) =>
    readDeliveryAmount(own ?? detail ?? (method === wholeMethod ? amount : 0));
  const cash = partOf(montoEfectivo, desglose?.efectivo, 'EFECTIVO');
  const transfer = partOf(montoTransferencia, desglose?.transferencia, 'TRANSFERENCIA');
  const all = amount > 0 ? amount : cash + transfer;
  return { all: Math.max(0, all), cash: Math.max(0, cash), transfer: Math.max(0, transfer) };
}

/** Pesos of a partial delivery that stayed undelivered. */
function undeliveredValue(delivery: EntregaRegistrada | undefined, orderValue: number): number {
  const { items, recaudo } = delivery ?? {};
  if (!items?.length) return Math.max(0, orderValue - readDeliveryAmount(recaudo?.monto));
  const valueBy = (field: 'cantidadSolicitada' | 'cantidadEntregada') =>
    sum(items, (line) => readDeliveryAmount(line[field]) * readDeliveryAmount(line.precio));
  return Math.max(0, valueBy('cantidadSolicitada') - valueBy('cantidadEntregada'));
}

/** `listedCount`: orders that the manifest lists, also those that are no longer stored. */
export function computeManifestOutcome(
  orders: readonly Pedido[],
  listedCount: number,
): ManifestOutcome {
  const judged = orders.map((order) => ({
    ...classifyDelivery(order),
    order,
    value: readDeliveryAmount(order.total),
    delivery: order.registroEntrega,
  }));
  type Judged = (typeof judged)[number];
  const orderValue = ({ value }: Judged) => value;

  const full = judged.filter(({ isFull }) => isFull);
  const partial = judged.filter(({ isPartial }) => isPartial);
  const undelivered = judged.filter(({ isUndelivered }) => isUndelivered);
  const rejected = judged.filter(({ isRejected }) => isRejected);
  const returned = judged.filter(({ isUndelivered, isRejected }) => isUndelivered || isRejected);
  const delivered = [...full, ...partial];
  const punctual = delivered.filter(({ order }) => order.entregaInfo?.reprogramado !== true);

  const collected = delivered.map(({ delivery }) => readCollected(delivery));
  const count = listedCount || delivered.length + undelivered.length + rejected.length;
  const percentOf = (part: number, whole: number) => (whole ? Math.round((part * 100) / whole) : 0);
  const effectiveness = percentOf(full.length + partial.length / 2, count);
  return {
    totalPedidosRuta: count,
    recaudoTotal: sum(collected, ({ all }) => all),
    recaudoEfectivoTotal: sum(collected, ({ cash }) => cash),
    recaudoTransferenciaTotal: sum(collected, ({ transfer }) => transfer),
    entregadosTotal: full.length,
    entregadosParcial: partial.length,
    parcialesConteo: partial.length,
    parcialesValor: sum(partial, orderValue),
    parcialesDescuento: sum(partial, ({ delivery, value }) => undeliveredValue(delivery, value)),
    reenviosConteo: undelivered.length,
    reenviosValor: sum(undelivered, orderValue),
    noEntregados: undelivered.length,
    anuladosConteo: rejected.length,
    anuladosValor: sum(rejected, orderValue),
    rechazados: rejected.length,
    devolucionesConteo: returned.length,
    devolucionesValor: sum(returned, orderValue),
    puntualesTotal: punctual.length,
    perfectasTotal: full.length,
    piezasTotalesEntregadas: sum(delivered, ({ order }) =>
      sum(order.items, ({ qty, unidades }) => readDeliveryAmount(qty ?? unidades)),
    ),
    puntualidadPct: percentOf(punctual.length, delivered.length),
    efectividadPct: effectiveness,
    porcentajeEfectividad: effectiveness,
  };
}
