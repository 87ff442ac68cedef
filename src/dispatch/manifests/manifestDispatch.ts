import { collection, doc, serverTimestamp, type Transaction } from 'firebase/firestore';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { readNumberingEntries } from '@/core/documents/numberingLists';
import { transact } from '@/core/documents/transactions';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import { getErrorText } from '@/core/messages/errorText';
import type {
  NumeracionManifiesto,
  PuntoPartida,
  TipoDespacho,
} from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { normalizeOrderState, STOCK_HOLDING_STATES } from '@/core/records/orderStates';
import { toTrimmedText } from '@/core/text/trimmedText';
import { manifestDocument, orderDocument } from '@/dispatch/manifests/manifestDocuments';
import { manifestNumberingsDocument } from '@/dispatch/manifests/manifestNumberings';

/** Pay terms frozen on the manifest; pesos, `porcentajeRecaudo` in percent. */
export interface ManifestTariffOptions {
  tipoDespacho: TipoDespacho;
  tarifaCantidad: number;
  tarifaKm: number;
  pagoBase?: number;
  porcentajeRecaudo?: number;
  valorKm?: number;
  kmRuta?: number;
  puntosEntrega?: number;
  bonoDispersion?: number;
  bonoDispersionAplicado?: number;
  puntoPartida?: PuntoPartida;
  /** Travelling runs only, down to the end. */
  costoRuta?: number;
  gastoGasolina?: number;
  costoPeajes?: number;
  ciudadRuta?: string;
}

/** Merchandise cost of one order when it is dispatched, pesos. */
export interface OrderCostSnapshot {
  pedidoId: string;
  costoSnapshot: number;
  /** Later corrections of stock sold below zero. */
  costoAjustes: number;
  /** Unit cost by SKU. */
  costosUnitariosSnapshot: Record<string, number>;
}

export interface NewManifest {
  entregador: { id: string; nombre: string };
  /** At most 249, all of them holding stock. */
  pedidos: Pedido[];
  /** The deliverer's total pay, pesos. */
  pagoTotal: number;
  /** Pesos. */
  costoMercancia: number;
  tarifa?: ManifestTariffOptions;
  creador: { id: string; nombre: string };
  costos?: OrderCostSnapshot[];
}

/** Two writes an order, one for the manifest and one for the numbering make the 500 of a transaction. */
const MOST_ORDERS = 249;

type OrderCosts = Omit<OrderCostSnapshot, 'pedidoId'>;

/** What the dispatching screen worked out for each order, else what the order itself holds. */
function collectCosts({ pedidos, costos = [] }: NewManifest): Map<string, OrderCosts> {
  const snapshots = new Map(costos.map((cost) => [toTrimmedText(cost.pedidoId), cost]));
  return new Map(
    pedidos.map((order) => {
      const snapshot = snapshots.get(order.id);
      return [
        order.id,
        {
          costoSnapshot: roundToCents(snapshot?.costoSnapshot ?? order.costoMercanciaSnapshot),
          costoAjustes: roundToCents(
            snapshot ? snapshot.costoAjustes : order.costoAjustesNegativos,
          ),
          costosUnitariosSnapshot: (snapshot ?? order).costosUnitariosSnapshot ?? {},
        },
      ];
    }),
  );
}

function buildPayTerms(terms: ManifestTariffOptions) {
  const { tipoDespacho, tarifaCantidad, tarifaKm, puntoPartida, ciudadRuta = '' } = terms;
  const { pagoBase = 0, porcentajeRecaudo = 0, valorKm = 0, kmRuta = 0, puntosEntrega = 0 } = terms;
  const { bonoDispersion = 0, bonoDispersionAplicado = 0 } = terms;
  const { costoRuta = 0, gastoGasolina = 0, costoPeajes = 0 } = terms;
  return {
    tipoDespacho,
    tarifaCantidad,
    tarifaKm,
    pagoBase,
    porcentajeRecaudo,
    valorKm,
    kmRuta,
    puntosEntrega,
    bonoDispersion,
    bonoDispersionAplicado,
    puntoPartida,
    ...(tipoDespacho === 'VIAJERO' && { costoRuta, gastoGasolina, costoPeajes, ciudadRuta }),
  };
}

function buildManifest(manifest: NewManifest, costs: ReadonlyMap<string, OrderCosts>, day: string) {
  const { entregador, pedidos, creador, tarifa, pagoTotal = 0 } = manifest;
  const declared = pedidos.reduce((sum, { total }) => sum + toFiniteNumber(total), 0);
  const merchandise = toFiniteNumber(manifest.costoMercancia);
  const adjustments = roundToCents(
    [...costs.values()].reduce((sum, { costoAjustes }) => sum + costoAjustes, 0),
  );
  return stripUndefinedDeep({
    entregadorId: entregador.id,
    entregadorNombre: entregador.nombre,
    fecha: serverTimestamp(),
    createdAt: serverTimestamp(),
    updatedAt: serverTimestamp(),
    fechaISO: day,
    pedidosIds: pedidos.map(({ id }) => id),
    totalPedidosRuta: pedidos.length,
    totalValorDeclarado: declared,
    totalValorOriginal: declared,
    estado: 'ASIGNADO',
    tarifaBase: pagoTotal,
    costoMercancia: merchandise,
    costoAjustesNegativos: adjustments,
    costoMercanciaFinal: roundToCents(merchandise + adjustments),
    gastosPagados: false,
    creadoPorId: creador.id,
    creadoPorNombre: creador.nombre,
    ...(tarifa && buildPayTerms(tarifa)),
  });
}

/** The number that the active entry gives and the list in which it is used up; null without an active entry. */
function takeNumber(
  entries: readonly NumeracionManifiesto[],
): { number: string; numeraciones: NumeracionManifiesto[] } | null {
  const active = entries.find(({ activa }) => activa === true);
  if (!active) return null;
  const { prefijo, siguienteNum, numFinal } = active;
  if (siguienteNum > numFinal) {
    throw new Error(`La numeración de manifiestos '${prefijo}' ha llegado a su límite.`);
  }
  const numeraciones = entries.map((entry) =>
    entry === active ? { ...entry, siguienteNum: siguienteNum + 1 } : entry,
  );
  return { number: `${prefijo}${siguienteNum}`, numeraciones };
}

/** Whether an order, as it is stored, can go out without moving stock and without leaving another run. */
function canGoOut({ estado, manifiestoId }: Partial<Pedido>): boolean {
  const state = normalizeOrderState(estado);
  return STOCK_HOLDING_STATES.has(state) && (state === 'FACTURADO' || !manifiestoId);
}

/** Reads the orders as they are stored: the screen may not know yet that one of them went out or was voided. */
async function requireFreeOrders(transaction: Transaction, orders: readonly Pedido[]) {
  const stored = await Promise.all(orders.map(({ id }) => transaction.get(orderDocument(id))));
  const nameOf = ({ facturaNum, id }: Pedido) => facturaNum || id || 'N/A';
  const missing = orders.find((_, index) => !stored[index]?.exists());
  if (missing) throw new Error(`El pedido ${nameOf(missing)} ya no existe.`);
  const taken = orders.filter((_, index) => !canGoOut(stored[index]?.data() ?? {}));
  if (taken.length) {
    throw new Error(
      `No se puede asignar a ruta pedidos con estado no compatible para transición neutra a EN RUTA. Verifica: ${taken
        .slice(0, 5)
        .map(nameOf)
        .join(', ')}.`,
    );
  }
}

async function dispatch(manifest: NewManifest): Promise<string> {
  const { entregador, pedidos } = manifest;
  const day = todayLocalISODate();
  const costs = collectCosts(manifest);
  const fields = buildManifest(manifest, costs, day);
  const document = doc(collection(db, 'manifiestos_entrega'));
  const manifiestoId = document.id;

  await transact(async (transaction) => {
    const [written, numberings] = await Promise.all([
      transaction.get(manifestDocument(manifiestoId)),
      transaction.get(manifestNumberingsDocument()),
    ]);
    // An earlier attempt went through, only its answer was lost.
    if (written.exists()) return;
    await requireFreeOrders(transaction, pedidos);

    const taken = takeNumber(readNumberingEntries(numberings.data()));
    if (taken) {
      const { numeraciones } = taken;
      transaction.set(numberings.ref, { numeraciones, updatedAt: serverTimestamp() });
    }
    transaction.set(document, { ...fields, numeroManifiesto: taken?.number ?? null });
    for (const { id, clienteId = '' } of pedidos) {
      const {
        costoSnapshot = 0,
        costoAjustes = 0,
        costosUnitariosSnapshot = {},
      } = costs.get(id) ?? {};
      transaction.update(orderDocument(id), {
        estado: 'EN RUTA',
        entregadorAsignadoId: entregador.id,
        manifiestoId,
        costoMercanciaSnapshot: costoSnapshot,
        costoMercanciaFinal: roundToCents(costoSnapshot + costoAjustes),
        costosUnitariosSnapshot,
        updatedAt: serverTimestamp(),
      });
      transaction.set(doc(collection(db, 'registros_rastreo')), {
        pedidoId: id,
        manifiestoId,
        entregadorId: entregador.id,
        clienteId,
        hito: 'ASIGNADO_ENTREGADOR',
        fecha: day,
        // The audit log finds the manifest by this text.
        detalle: `Asignado al Manifiesto ${manifiestoId.slice(-6)}`,
        timestamp: serverTimestamp(),
      });
    }
  });
  return manifiestoId;
}

/** Puts orders on a new, numbered manifest in one transaction; answers its id. Rejects with a text for the user. */
export async function crearManifiesto(manifest: NewManifest): Promise<string> {
  if (!manifest.pedidos.length) throw new Error('No hay pedidos seleccionados');
  if (manifest.pedidos.length > MOST_ORDERS) {
    throw new Error(
      `Un despacho atómico admite máximo ${MOST_ORDERS} pedidos. Divide la selección en dos manifiestos.`,
    );
  }
  try {
    return await dispatch(manifest);
  } catch (cause) {
    throw new Error(`Error al generar el despacho: ${getErrorText(cause)}`, { cause });
  }
}
