import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import { buildVendorCommercialIndex } from '@/seller/index/buildVendorCommercialIndex';
import { computeRoutePareto, type RouteParetoInput } from '@/seller/route-panels/routePareto';
import { aClient, anOrder, anOrderLine } from '@/testing/sampleRecords';

const clientes = [
  aClient({ id: 'doc-1', codigo: 'C-1', nombre_negocio: 'Tienda Ana' }),
  aClient({ id: 'C-2', codigo: 'C-2', nombre_negocio: 'Bodega Beto' }),
];
const route = [
  { cliente_id: 'c-1' },
  { id: 'doc-1' },
  { codigo: 'C-2' },
  { id: 'C-7', cliente: 'Zoila' },
];

const line = (sku: string, subtotal: number) =>
  anOrderLine({ sku, nombre: sku, unidades: 1, qty: 1, precio: subtotal, subtotal });
const sale = (clienteId: string, fecha: string, total: number, more: Partial<Pedido> = {}) =>
  anOrder({ id: `${clienteId} ${fecha} ${total}`, clienteId, fecha, total, items: [], ...more });
const pareto = (orders: Pedido[], more: Partial<RouteParetoInput> = {}) =>
  computeRoutePareto({ route, clientes, orders, catalogo: [], today: '2026-06-10', ...more });

const orders = [
  sale('C-1', '2026-06-01', 100_000, { items: [line('A', 50_000), line('B', 30_000)] }),
  sale('doc-1', '2026-06-02', 15_000, { items: [line('C', 20_000)] }),
  sale('C-2', '2026-06-02', 60_000),
  sale('C-2', '2026-06-02', 30_000),
  sale('C-2', '2026-06-03', 1000, { estado: 'Devolución' }),
  sale('C-2', '2026-06-04', 1000, { estado: 'no venta' }),
  sale('C-2', '2026-06-05', 1000, { estado: 'ANULADO' }),
  sale('C-2', '2026-06-11', 1000),
  sale('C-9', '2026-06-01', 1000),
];

test('an order is worth the larger of its lines and its total, and every client of the route is listed once', () => {
  const summary = pareto(orders, { endDate: '2026-12-31', startDate: '2026-07-01' });
  expect(summary).toMatchObject({
    totalVentasRuta: 210_000,
    totalVentasProductos: 100_000,
    totalVisitasConVenta: 3,
    totalDiasRuta: 2,
    promedioVentaPorVisitaConVenta: 70_000,
    ventaProyectada: 60_000 + 45_000,
    mejorDiaFecha: '2026-06-02',
    mejorDiaVenta: 110_000,
    paretoClients: [
      { codigoCliente: 'C-1', totalVentaHistorica: 120_000, totalPedidos: 2 },
      { codigoCliente: 'C-2', totalVentaHistorica: 90_000, totalPedidos: 2 },
      { nombreCliente: 'Zoila', participacionPct: 0 },
    ],
    summaryInfo: { pedidosSinDetalle: 2, periodStart: '2026-06-01', periodEnd: '2026-06-10' },
  });
  expect(summary.paretoProducts.map((row) => row.acumuladoPct)).toEqual([50, 80, 100]);
  expect(pareto(orders, { startDate: '2026-06-02' }).totalVentasRuta).toBe(110_000);
});

test("the index's sales give the same figures, however often they are summed", () => {
  const { paretoSales: preparedSales } = buildVendorCommercialIndex({
    userId: 'u-1',
    currentUser: {},
    userIds: [],
    orders: [...orders, sale('C-2', '2026-06-06', 5, { items: [line('A', 5)] })].map((order) => ({
      ...order,
    })),
    clients: clientes.map((client) => ({ ...client })),
    visits: [],
    products: [],
  });
  const first = pareto([], { preparedSales });
  expect(pareto([], { preparedSales })).toEqual(first);
  expect(pareto([], { preparedSales, endDate: '2026-06-05' })).toEqual(
    pareto(orders, { endDate: '2026-06-05' }),
  );
});

test('without sales nothing is divided by 0', () => {
  expect(pareto([])).toMatchObject({
    promedioVentaPorVisitaConVenta: 0,
    ventaProyectada: 0,
    mejorDiaFecha: '',
    paretoClients: [{ acumuladoPct: 0 }, { acumuladoPct: 0 }, { acumuladoPct: 0 }],
  });
});
