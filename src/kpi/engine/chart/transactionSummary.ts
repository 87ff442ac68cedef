import { formatCOP } from '@/core/formatting/money';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { PeriodFilter } from '@/kpi/engine/chart/chartPeriod';
import type { ChartPointDetail, ChartTransaction } from '@/kpi/engine/chart/chartPoint';
import { NONE } from '@/kpi/engine/chart/chartValueTexts';

export interface RankedSeller {
  name: string;
  /** Pesos. */
  amount: number;
  units: number;
}

export interface RankedClient extends RankedSeller {
  clientId: string;
  city: string;
  hood: string;
}

export interface RankedProduct extends RankedSeller {
  sku: string;
  presentacion: string;
}

/** The selected point's sale lines in figures. Texts are "N/A" when there is nothing to name. */
export interface PointTransactionSummary {
  hasTransactions: boolean;
  /** Pesos. */
  totalValue: number;
  totalUnits: number;
  uniqueOrders: number;
  uniqueClients: number;
  /** Name, amount and units, on two lines. */
  topClientDisplay: string;
  topClientName: string;
  topProduct: string;
  topCategory: string;
  topZone: string;
  topSalesperson: string;
  ticketAverage: number;
  productsSold: number;
  clientsList: RankedClient[];
  productsList: RankedProduct[];
  salespeopleList: RankedSeller[];
  /** Worked out when read. */
  readonly topClientProductsList: RankedProduct[];
  /** Worked out when read. */
  readonly topClientSalespeopleList: RankedSeller[];
}

export const UNKNOWN_NAME = 'Desconocido';

/** Adds the line to the group of the key; `start` makes the group at its first line. */
function addToGroup<T extends RankedSeller>(
  groups: Map<string, T>,
  key: string,
  line: ChartTransaction,
  start: () => T,
): T {
  const group = groups.get(key) ?? start();
  group.amount += toFiniteNumber(line.amount);
  group.units += toFiniteNumber(line.units);
  groups.set(key, group);
  return group;
}

function addClient(clients: Map<string, RankedClient>, line: ChartTransaction) {
  const name = String(line.clientName || UNKNOWN_NAME);
  const start = () => ({ name, amount: 0, units: 0, clientId: '', city: '', hood: '' });
  const client = addToGroup(clients, name, line, start);
  const id = toTrimmedText(line.clientId);
  if (!client.clientId || (id && id !== 'unknown')) client.clientId = id;
  client.city = toTrimmedText(line.city) || client.city;
  client.hood = toTrimmedText(line.hood) || client.hood;
}

function addProduct(products: Map<string, RankedProduct>, line: ChartTransaction) {
  const sku = toTrimmedText(line.sku);
  const name = toTrimmedText(line.productName) || sku;
  if (!name || name === UNKNOWN_NAME) return;
  const start = () => ({ name, amount: 0, units: 0, sku: sku || name, presentacion: '' });
  const product = addToGroup(products, name.toLowerCase(), line, start);
  product.presentacion ||= toTrimmedText(line.presentacion || line.presentation || line.unidad);
}

function addSeller(sellers: Map<string, RankedSeller>, line: ChartTransaction) {
  const name = toTrimmedText(line.salespersonName) || 'No asignado';
  addToGroup(sellers, name.toLowerCase(), line, () => ({ name, amount: 0, units: 0 }));
}

const byAmount = <T extends RankedSeller>(groups: Map<string, T>) =>
  [...groups.values()].sort((a, b) => b.amount - a.amount);

function countIn(counts: Map<string, number>, value: unknown) {
  const name = toTrimmedText(value);
  if (name) counts.set(name, (counts.get(name) ?? 0) + 1);
}

const mostCounted = (counts: Map<string, number>) =>
  [...counts].sort(([, a], [, b]) => b - a)[0]?.[0] ?? NONE;

function summarizeLines(lines: readonly ChartTransaction[]): PointTransactionSummary {
  const clients = new Map<string, RankedClient>();
  const products = new Map<string, RankedProduct>();
  const sellers = new Map<string, RankedSeller>();
  const counter = () => new Map<string, number>();
  const [orders, clientIds, skus] = [counter(), counter(), counter()];
  const [categories, zones] = [counter(), counter()];
  let [totalValue, totalUnits] = [0, 0];
  for (const line of lines) {
    totalValue += toFiniteNumber(line.amount);
    totalUnits += toFiniteNumber(line.units);
    addClient(clients, line);
    addProduct(products, line);
    addSeller(sellers, line);
    countIn(orders, line.orderId);
    countIn(clientIds, line.clientId);
    countIn(skus, line.sku);
    countIn(categories, line.category);
    countIn(zones, line.zone || line.zona);
  }

  const clientsList = [...clients.values()].sort(
    (a, b) => b.amount - a.amount || b.units - a.units || a.name.localeCompare(b.name),
  );
  const [productsList, salespeopleList] = [byAmount(products), byAmount(sellers)];
  const [client, product] = [clientsList[0], productsList[0]];

  /** Takes in the client's branches: "Tienda Sol 2" counts for "Tienda Sol". */
  function rankForTopClient<T extends RankedSeller>(
    add: (groups: Map<string, T>, line: ChartTransaction) => void,
  ) {
    const groups = new Map<string, T>();
    const name = client?.name.toLowerCase();
    for (const line of lines) {
      if (name && toTrimmedText(line.clientName).toLowerCase().includes(name)) add(groups, line);
    }
    return byAmount(groups);
  }

  return {
    hasTransactions: true,
    totalValue,
    totalUnits,
    uniqueOrders: orders.size,
    uniqueClients: clientIds.size,
    topClientDisplay: client
      ? `${client.name}\n${formatCOP(client.amount)} - ${formatDecimal(client.units)} Unds`
      : NONE,
    topClientName: client?.name ?? NONE,
    topProduct: product ? [product.name, product.presentacion].filter(Boolean).join(' - ') : NONE,
    topCategory: mostCounted(categories),
    topZone: mostCounted(zones),
    topSalesperson: salespeopleList[0]?.name ?? NONE,
    ticketAverage: orders.size ? totalValue / orders.size : 0,
    productsSold: skus.size,
    clientsList,
    productsList,
    salespeopleList,
    get topClientProductsList() {
      return rankForTopClient(addProduct);
    },
    get topClientSalespeopleList() {
      return rankForTopClient(addSeller);
    },
  };
}

const textOrNone = (value: unknown) => toTrimmedText(value) || NONE;

function summarizeOwnFields(detail: ChartPointDetail): PointTransactionSummary {
  return {
    ...summarizeLines([]),
    hasTransactions: false,
    totalValue: toFiniteNumber(detail.numericValue),
    totalUnits: toFiniteNumber(detail.unidadesVendidas || detail.unidades),
    uniqueOrders: toFiniteNumber(detail.pedidos),
    uniqueClients: toFiniteNumber(detail.clientesAtendidos),
    topClientDisplay: textOrNone(detail.topCliente),
    topClientName: textOrNone(detail.topCliente),
    topProduct: textOrNone(detail.topProducto),
    topCategory: textOrNone(detail.topCategoria),
    topZone: textOrNone(detail.zona),
    topSalesperson: textOrNone(detail.topVendedor),
    ticketAverage: toFiniteNumber(detail.ticketPromedio),
    productsSold: toFiniteNumber(detail.productosVendidos),
  };
}

/** `transactions` are the point's sale lines inside the period. Null without a detail. */
export function summarizeTransactions(
  detail: ChartPointDetail | undefined,
  transactions: readonly ChartTransaction[],
  filter: PeriodFilter,
): PointTransactionSummary | null {
  if (!detail) return null;
  if (!Array.isArray(detail.transactions)) return summarizeOwnFields(detail);
  const summary = summarizeLines(transactions);
  return !transactions.length && filter === 'ALL_TIME'
    ? { ...summary, topClientDisplay: textOrNone(detail.topCliente) }
    : summary;
}
