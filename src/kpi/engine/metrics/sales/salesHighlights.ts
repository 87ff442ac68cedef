/*
 * Names the best seller, zone and client of the period and the worst client, and adds a few
 * figures about the best client. Seller and zone are chosen among all of the period's valid
 * orders, clients among those of the selected scope. Totals are gathered by key and the highest is
 * taken. The client figures find the best client anew and then work on that client's orders, so
 * they agree with the client card.
 */
import { formatCOP } from '@/core/formatting/money';
import type { Pedido } from '@/core/records/orderRecord';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { normalizeIdentifier } from '@/core/users/userNames';
import { aggregateByKey, averageDaysBetweenOrders } from '@/kpi/engine/metrics/indicatorAggregates';
import type { MetricResult } from '@/kpi/engine/metrics/kpiContext';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { buildClientZoneIndex } from '@/kpi/engine/metrics/sales/clientZoneIndex';
import { isReturnedOrRefused, plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import { clientsByCode } from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesPreparation, SalesRules } from '@/kpi/engine/metrics/sales/salesPreparation';
import { type ClientSales, salesByClient } from '@/kpi/engine/metrics/sales/salesSums';
import { entryOf, highestBy, tallySliced } from '@/kpi/engine/metrics/sales/tallies';
import { filterSliced, forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

/**
 * Shown when no zones are configured, and also when no order could be placed in one.
 */
const NO_ZONE = 'Sin Zona Configurada';

/** Folded names that stand in a zone's field and name no zone. */
const NO_ZONE_NAMES: ReadonlySet<string> = new Set([
  '',
  'sin zona',
  'sin zona configurada',
  'sin ruta',
  'ruta',
  'zona general',
  'ibague',
  'viajera',
]);

const foldZoneName = rememberByText(foldText);

function* bestZone(sales: SalesPreparation): Sliced<string> {
  const { zonasDistribucion, clientes } = sales.context;
  const zones = compactRecords(zonasDistribucion);
  if (!zones.length) return NO_ZONE;
  const zoneIndex = yield* buildClientZoneIndex(zones, clientes);
  // Folded like the names on clients and orders, so that spellings can be compared. Zones without
  // a name are left out.
  const knownNames = new Set(zones.map(({ nombre }) => foldZoneName(nombre)).filter(Boolean));
  const clients = clientsByCode(clientes);
  const writtenZone = (order: Pedido) => {
    const client = clients.get(order.clienteId);
    const name = toTrimmedText(client?.zona || client?.ruta || order.zona || order.ruta);
    // A written zone counts just when it names a configured one. If none of the zones has a name,
    // there is nothing to check against and the text is taken as it is.
    return !knownNames.size || knownNames.has(foldZoneName(name)) ? name : '';
  };

  // Keyed by the folded name, so that spellings of one zone add up together; the label keeps the
  // first spelling met.
  const totals = new Map<string, { label: string; total: number }>();
  yield* forEachSliced((yield* sales.all()).valid, (order) => {
    // The zone index goes first. What is written on the client or the order is used only for
    // clients it doesn't hold.
    const label = zoneIndex.get(normalizeIdentifier(order.clienteId)) ?? writtenZone(order);
    const name = foldZoneName(label);
    // Applies to names from the index too, so a configured zone with one of these names can't win.
    if (NO_ZONE_NAMES.has(name)) return;
    entryOf(totals, name, () => ({ label, total: 0 })).total += plainTotal(order);
  });
  const best = highestBy(totals.values(), ({ total }) => total);
  return best ? `${best.label} - ${formatCOP(best.total)}` : NO_ZONE;
}

/** The scope's best client of the period; with the sign −1 its worst. */
function* leadingClient(sales: SalesPreparation, sign = 1): Sliced<ClientSales | undefined> {
  const clients = yield* salesByClient((yield* sales.scope()).valid);
  // Negating turns the highest into the lowest: totals of 300 and 100 become −300 and −100, and
  // the client with 100 comes out.
  return highestBy(clients, ({ total }) => sign * total);
}

const clientCardText = ({ name, id, total }: ClientSales) =>
  `${name || id || 'Sin Nombre'}\n${formatCOP(total)}`;

/** A figure of the best client, who is handed over with its valid orders of the period. */
function ofBestClient(figureOf: (client: ClientSales, orders: readonly Pedido[]) => number) {
  return function* (sales: SalesPreparation): Sliced<number> {
    const best = yield* leadingClient(sales);
    // Without an id the client's orders can't be picked out by `clienteId`, so the figure is 0.
    if (!best?.id) return 0;
    const { valid } = yield* sales.scope();
    return figureOf(best, yield* filterSliced(valid, (order) => order.clienteId === best.id));
  };
}

/** The period's best seller, zone and client, and its worst client. */
export const SALES_HIGHLIGHTS: SalesRules<MetricResult> = {
  *ven_top_vendedor(sales) {
    const { valid } = yield* sales.all();
    // Orders without a seller's name are gathered under an empty one.
    const totals = yield* tallySliced(valid, (order) => order.vendedorNombre ?? '', plainTotal);
    const rows = Array.from(totals, ([name, total]) => ({ name, total }));
    return aggregateByKey(rows, 'name', 'total', 'BEST_KEY');
  },
  ven_top_zona: bestZone,
  *ven_mejor_cliente(sales) {
    const best = yield* leadingClient(sales);
    return best ? clientCardText(best) : 'Sin ventas';
  },
  // With a single client in the scope, this is the same one as the best.
  *ven_peor_cliente(sales) {
    const worst = yield* leadingClient(sales, -1);
    return worst ? clientCardText(worst) : 'N/A';
  },
  ven_best_client_invoices: ofBestClient(({ orders }) => orders),
  ven_best_client_ticket: ofBestClient(({ total, orders }) => total / orders),
  ven_best_client_returns: ofBestClient((_, orders) => orders.filter(isReturnedOrRefused).length),
  ven_best_client_freq: ofBestClient((_, orders) => Math.ceil(averageDaysBetweenOrders(orders))),
};
