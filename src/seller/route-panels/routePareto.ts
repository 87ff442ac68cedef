import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { ParetoDaySale, ParetoProductSale } from '@/seller/index/vendorDataIndex';
import { salesOfOrders } from '@/seller/route-panels/paretoOrderSales';
import { type ParetoClient, readParetoRoute } from '@/seller/route-panels/paretoRouteClients';

/** A row of any route: it names its client under one of these fields. */
export interface RouteRowLike {
  cliente_id?: string;
  clienteId?: string;
  codigo?: string;
  id?: string;
  cliente?: string;
  nombre_negocio?: string;
  nombre?: string;
}

/** Shares in percent, amounts in pesos. */
export interface ParetoProductRow {
  sku: string;
  nombre: string;
  presentacion: string;
  unidadesVendidas: number;
  totalVentaHistorica: number;
  participacionPct: number;
  acumuladoPct: number;
}

export interface ParetoClientRow {
  codigoCliente: string;
  nombreCliente: string;
  totalVentaHistorica: number;
  totalPedidos: number;
  participacionPct: number;
  acumuladoPct: number;
}

export interface ResumenParetoRuta {
  /** Best first, like the clients. */
  paretoProducts: ParetoProductRow[];
  paretoClients: ParetoClientRow[];
  totalVentasRuta: number;
  /** Sum of the product lines; differs from the route's total where orders lack lines. */
  totalVentasProductos: number;
  promedioVentaPorVisitaConVenta: number;
  mejorDiaVenta: number;
  /** `YYYY-MM-DD`; '' without sales. */
  mejorDiaFecha: string;
  totalVisitasConVenta: number;
  totalDiasRuta: number;
  ventaProyectada: number;
  summaryInfo: {
    clientesEnRuta: number;
    clientesConVenta: number;
    productosConVenta: number;
    pedidosConsiderados: number;
    /** The day of the first sale when no start is given; '' without either. */
    periodStart: string;
    periodEnd: string;
    pedidosSinDetalle: number;
  };
}

export interface RouteParetoInput {
  route: readonly RouteRowLike[];
  clientes: readonly Cliente[];
  orders: readonly Pedido[];
  catalogo: readonly Producto[];
  /** Sales of the commercial index; orders and products are not read then. */
  preparedSales?: readonly ParetoDaySale[];
  /** `YYYY-MM-DD`. */
  startDate?: string;
  endDate?: string;
  today: string;
}

const NAMELESS_CLIENT = 'Cliente sin nombre';
const spanish = new Intl.Collator('es');

const sumOf = <T>(rows: readonly T[], amount: (row: T) => number) =>
  rows.reduce((sum, row) => sum + amount(row), 0);

/** Never beyond today; a start after the end is none. */
function paretoPeriod(dates: Pick<RouteParetoInput, 'startDate' | 'endDate' | 'today'>): {
  start: string;
  end: string;
} {
  const [start, wantedEnd] = [toTrimmedText(dates.startDate), toTrimmedText(dates.endDate)];
  const end = wantedEnd && wantedEnd < dates.today ? wantedEnd : dates.today;
  return { start: start <= end ? start : '', end };
}

/** Of rows that are ranked already. */
function withShares<Row extends { totalVentaHistorica: number }>(rows: Row[], total: number) {
  let running = 0;
  return rows.map((row) => {
    const participacionPct = total ? (row.totalVentaHistorica / total) * 100 : 0;
    running += participacionPct;
    return { ...row, participacionPct, acumuladoPct: Math.min(running, 100) };
  });
}

function rankProducts(sales: readonly ParetoDaySale[]): ParetoProductRow[] {
  const bySku = new Map<string, ParetoProductSale>();
  for (const { products } of sales) {
    for (const line of products) {
      const sum = bySku.get(line.sku);
      if (!sum) {
        bySku.set(line.sku, { ...line });
        continue;
      }
      sum.quantity += line.quantity;
      sum.subtotal += line.subtotal;
      sum.name ||= line.name;
      sum.presentation ||= line.presentation;
    }
  }
  const rows = [...bySku.values()]
    .map(({ sku, name, presentation, quantity, subtotal }) => ({
      sku,
      nombre: name || 'Producto desconocido',
      presentacion: presentation,
      unidadesVendidas: quantity,
      totalVentaHistorica: subtotal,
    }))
    .sort(
      (a, b) =>
        b.totalVentaHistorica - a.totalVentaHistorica ||
        b.unidadesVendidas - a.unidadesVendidas ||
        spanish.compare(a.nombre, b.nombre),
    );
  return withShares(
    rows,
    sumOf(rows, (row) => row.totalVentaHistorica),
  );
}

function rankClients(
  salesByClient: ReadonlyMap<ParetoClient, readonly ParetoDaySale[]>,
  routeTotal: number,
): ParetoClientRow[] {
  const rows = Array.from(salesByClient, ([{ code, name }, sales]) => ({
    codigoCliente: code,
    nombreCliente: (name === NAMELESS_CLIENT && sales[0]?.clientName) || name,
    totalVentaHistorica: sumOf(sales, (sale) => sale.total),
    totalPedidos: sumOf(sales, (sale) => sale.orderCount),
  })).sort(
    (a, b) =>
      b.totalVentaHistorica - a.totalVentaHistorica ||
      b.totalPedidos - a.totalPedidos ||
      spanish.compare(a.nombreCliente, b.nombreCliente),
  );
  return withShares(rows, routeTotal);
}

export function computeRoutePareto(input: RouteParetoInput): ResumenParetoRuta {
  const route = readParetoRoute(input.route, input.clientes);
  const { start, end } = paretoPeriod(input);
  const offered = input.preparedSales ?? salesOfOrders(input.orders, input.catalogo, route);

  const sales: ParetoDaySale[] = [];
  const salesByClient = new Map(route.clients.map((client) => [client, [] as ParetoDaySale[]]));
  const totalByDay = new Map<string, number>();
  const visits = new Set<string>();
  for (const sale of offered) {
    const { date } = sale;
    if (!date || date < start || date > end) continue;
    const client =
      route.find(sale.clientId) ?? sale.clientIdentifiers.map(route.find).find(Boolean);
    if (!client) continue;
    sales.push(sale);
    salesByClient.get(client)?.push(sale);
    totalByDay.set(date, (totalByDay.get(date) ?? 0) + sale.total);
    visits.add(`${date}|${client.code}`);
  }

  const totalVentasRuta = sumOf(sales, (sale) => sale.total);
  const paretoProducts = rankProducts(sales);
  const paretoClients = rankClients(salesByClient, totalVentasRuta);
  const [mejorDiaFecha, mejorDiaVenta] = [...totalByDay].reduce(
    (best, day) => (day[1] > best[1] ? day : best),
    ['', 0],
  );
  return {
    paretoProducts,
    paretoClients,
    totalVentasRuta,
    totalVentasProductos: sumOf(paretoProducts, (row) => row.totalVentaHistorica),
    promedioVentaPorVisitaConVenta: visits.size ? totalVentasRuta / visits.size : 0,
    mejorDiaVenta,
    mejorDiaFecha,
    totalVisitasConVenta: visits.size,
    totalDiasRuta: totalByDay.size,
    ventaProyectada: sumOf(paretoClients, (row) =>
      row.totalPedidos ? row.totalVentaHistorica / row.totalPedidos : 0,
    ),
    summaryInfo: {
      clientesEnRuta: paretoClients.length,
      clientesConVenta: paretoClients.filter((row) => row.totalVentaHistorica > 0).length,
      productosConVenta: paretoProducts.length,
      pedidosConsiderados: sumOf(sales, (sale) => sale.orderCount),
      periodStart: start || ([...totalByDay.keys()].sort()[0] ?? ''),
      periodEnd: end,
      pedidosSinDetalle: sumOf(sales, (sale) => sale.ordersWithoutDetail),
    },
  };
}
