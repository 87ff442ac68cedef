import { toFiniteNumber } from '@/core/formatting/numbers';
import { isCalledOffState } from '@/core/records/orderReadings';
import { normalizeStatusCode } from '@/core/text/foldText';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import {
  orderClientAliases,
  recordClientNames,
  visitClientAliases,
} from '@/seller/identity/clientIdentity';
import { orderDateKey, visitDateKey } from '@/seller/identity/recordDates';
import { isNoSaleVisit, isVisitCompleted } from '@/seller/identity/visitRecord';
import { type ClientDirectory, createClientDirectory } from '@/seller/index/clientDirectory';
import {
  ORDER_MOMENT,
  readInteractionMoment,
  VISIT_MOMENT,
} from '@/seller/index/interactionMoments';
import {
  lineAmount,
  lineQuantity,
  readProductSale,
  richestLineList,
  skuKey,
} from '@/seller/index/orderLineReading';
import { addParetoSale, countsForPareto } from '@/seller/index/paretoDaySales';
import { createSellerOwnership } from '@/seller/index/sellerOwnership';
import type {
  ClientCommercialStats,
  IndexedOrder,
  IndexedVisit,
  InteraccionCliente,
  OfferLineUse,
  ParetoDaySale,
  ProjectedRecord,
  VendorDataIndex,
  VendorIndexRequest,
} from '@/seller/index/vendorDataIndex';

const CANCELLED = /^CANCELAD[AO]$/;

/** Upper case, without accents, words parted by one blank. */
const statusOf = ({ estado, status }: ProjectedRecord) =>
  normalizeStatusCode(estado || status).replace(/_+/g, ' ');

function referToClient(record: ProjectedRecord, aliases: string[], directory: ClientDirectory) {
  const clientNames = recordClientNames(record);
  const clientId = directory.resolve(aliases, clientNames);
  const clientIdentifiers = [...new Set([clientId, ...aliases])].filter(Boolean);
  return { clientId, clientIdentifiers, clientNames };
}

function indexOrder(order: ProjectedRecord, place: number, clients: ClientDirectory): IndexedOrder {
  const status = statusOf(order);
  return {
    id: firstFilledText(order.id, order.facturaNum) || `pedido-${place}`,
    date: orderDateKey(order),
    total: toFiniteNumber(order.total),
    status,
    validSale: !isCalledOffState(status),
    ...referToClient(order, orderClientAliases(order), clients),
  };
}

function indexVisit(visit: ProjectedRecord, place: number, clients: ClientDirectory): IndexedVisit {
  const reason = firstFilledText(visit.motivo, visit.motivoNoVenta, visit.razon);
  return {
    id: toTrimmedText(visit.id) || `visita-${place}`,
    date: visitDateKey(visit),
    completed: isVisitCompleted(visit),
    noSale: isNoSaleVisit(visit),
    ...referToClient(visit, visitClientAliases(visit), clients),
    ...(reason && { reason }),
  };
}

function offerUses(order: IndexedOrder, lines: readonly ProjectedRecord[]): OfferLineUse[] {
  // An order that was cancelled or refused has still used up its offers.
  if (order.status === 'ANULADO') return [];
  const { id: orderId, date, clientId, clientIdentifiers } = order;
  return lines.flatMap((line) => {
    const directOfferId = toTrimmedText(line.oferta_aplicada_id);
    const tag = toTrimmedText(line.tag).toLowerCase();
    // Nearly every line is tagged "Base", which names no offer and would double the index.
    if (!directOfferId && (!tag || tag === 'base')) return [];
    const [quantity, subtotal] = [lineQuantity(line), lineAmount(line)];
    return { orderId, date, clientId, clientIdentifiers, directOfferId, tag, quantity, subtotal };
  });
}

function countSale(stats: Map<string, ClientCommercialStats>, order: IndexedOrder): void {
  const sales = stats.get(order.clientId) ?? { total: 0, count: 0, lastDate: '' };
  stats.set(order.clientId, sales);
  sales.total += order.total;
  sales.count += 1;
  if (order.date > sales.lastDate) sales.lastDate = order.date;
}

/** Of two at the same moment the one offered first stays. */
function keepLatest(
  latest: Map<string, InteraccionCliente>,
  clientId: string,
  interaction: InteraccionCliente,
): void {
  const known = latest.get(clientId);
  if (!known || interaction.timestamp > known.timestamp) latest.set(clientId, interaction);
}

/** FNV-1a of 32 bits, continued over the parts joined by "|". */
function hashOn(hash: number, parts: readonly unknown[]): number {
  const text = parts.join('|');
  let next = hash;
  for (let place = 0; place < text.length; place++) {
    next = Math.imul(next ^ text.charCodeAt(place), 16777619);
  }
  return next >>> 0;
}

const versionOf = ({ updatedAt }: ProjectedRecord) =>
  (typeof updatedAt === 'object' ? readTimestampMillis(updatedAt) : updatedAt) || '';

/** Runs in the worker: it walks every order and visit. */
export function buildVendorCommercialIndex(request: VendorIndexRequest): VendorDataIndex {
  const { userId, orders, visits, clients, products } = request;
  const directory = createClientDirectory(clients);
  const seller = createSellerOwnership(userId, request.currentUser, request.userIds);
  const catalogue = new Map(products.map((product) => [skuKey(product), product]));
  const productOf = (sku: string) => catalogue.get(sku);

  const allOrders: IndexedOrder[] = [];
  const vendorOrders: IndexedOrder[] = [];
  const vendorVisits: IndexedVisit[] = [];
  const offerLines: OfferLineUse[] = [];
  const stats = new Map<string, ClientCommercialStats>();
  const latest = new Map<string, InteraccionCliente>();
  const paretoSales = new Map<string, ParetoDaySale>();
  let hash = 2166136261;

  for (const [place, source] of orders.entries()) {
    const order = indexOrder(source, place, directory);
    const { clientId } = order;
    allOrders.push(order);
    if (seller.ownsOrder(source)) vendorOrders.push(order);
    hash = hashOn(hash, [order.id, order.date, order.total, order.status, versionOf(source)]);

    if (clientId && order.validSale) {
      countSale(stats, order);
      const moment = readInteractionMoment(source, ORDER_MOMENT);
      if (moment) keepLatest(latest, clientId, { type: 'PEDIDO', ...moment });
    }
    const lines = richestLineList(source);
    offerLines.push(...offerUses(order, lines));
    if (countsForPareto(order)) {
      const name =
        directory.displayName(clientId) ??
        firstFilledText(source.clienteNombre, source.nombreCliente, clientId);
      const sold = lines.map((line) => readProductSale(line, productOf)).filter((sale) => !!sale);
      addParetoSale(paretoSales, order, name, sold);
    }
  }

  for (const [place, source] of visits.entries()) {
    const visit = indexVisit(source, place, directory);
    const { clientId, reason = '' } = visit;
    if (seller.ownsVisit(source)) vendorVisits.push(visit);
    hash = hashOn(hash, [visit.id, visit.date, source.estado, versionOf(source)]);

    if (clientId && visit.noSale && !CANCELLED.test(statusOf(source))) {
      const moment = readInteractionMoment(source, VISIT_MOMENT);
      if (moment) keepLatest(latest, clientId, { type: 'NO VENTA', reason, ...moment });
    }
  }

  hash = hashOn(hash, [clients.length, products.length, userId]);
  return {
    version: 1,
    userId,
    generatedAt: Date.now(),
    sourceFingerprint: hash.toString(16).padStart(8, '0'),
    sourceCounts: {
      orders: orders.length,
      visits: visits.length,
      clients: clients.length,
      products: products.length,
    },
    vendorOrders,
    vendorVisits,
    allOrders,
    commercialStatsByClient: Object.fromEntries(stats),
    latestInteractionsByClient: Object.fromEntries(latest),
    offerLines,
    paretoSales: [...paretoSales.values()],
  };
}
