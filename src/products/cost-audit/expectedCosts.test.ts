import { expect, test } from 'vitest';
import type { FacturaCompra, PurchaseLine } from '@/core/records/purchaseRecords';
import { formatAuditDay } from './auditDates';
import { filterAuditRows, filterCostRecords } from './auditSearch';
import { buildCostTrace } from './costTrace';
import { buildCostAuditRows, type CostAuditInput } from './expectedCosts';
import { purchaseLineUnitCost } from './purchaseFacts';

const invoice = (fechaCreacion: string, lineas: Partial<PurchaseLine>[], more = {}) =>
  ({
    ...{ id: fechaCreacion, numeroFactura: `F-${fechaCreacion}`, fechaCreacion, lineas },
    ...more,
  }) as FacturaCompra;

const outflow = (sku: string, day: number, cantidadPendiente: number) =>
  ({
    ...{ sku, producto: `Antiguo ${sku}`, cantidadPendiente },
    createdAt: new Date(2026, 4, day, 23, 59, 30),
  }) as CostAuditInput['pendingOutflows'][number];

const adjustment = (sku: string, day: number, ajusteTotal: number) =>
  ({
    ...{ sku, ajusteTotal, createdAt: new Date(2026, 4, day) },
  }) as CostAuditInput['purchaseAdjustments'][number];

const input: CostAuditInput = {
  catalogo: [
    { id: '1', sku: 'a-1', nombre: 'Arroz', costo: 1250 },
    { id: '2', sku: 'B', nombre: 'Bocadillo', costo: 500, stock_disponible: -4 },
    { id: '3', sku: 'C', nombre: 'Café', costo: 900, stock_disponible: 8 },
  ],
  allFacturasCompra: [
    invoice('2026-05-01', [
      { sku: 'A-1 ', cantidad: 10, precioConIva: 1000 },
      { sku: 'A-1', cantidad: 0, precioConIva: 9000 },
    ]),
    invoice('2026-04-20', [{ sku: 'a-1', qty: 30, costoConIva: 1100 }], { estado: 'ANULADO' }),
  ],
  pendingOutflows: [outflow('D', 1, 2), outflow('D', 3, 5)],
  purchaseAdjustments: [adjustment('E', 2, 700), adjustment('A-1', 2, -300)],
};

test.each([
  [
    'a cost with VAT stands for itself',
    { precioUnitarioConIva: 1000, precio: 5, descuento: 50 },
    1000,
  ],
  ['exempt goods', { precioUnitario: 1000, ivaPorcentaje: 0 }, 1000],
  ['a VAT that is not told counts as 19 %', { precioUnitario: 1000 }, 1190],
  ['older names', { costo: 1000, discount: 10, taxRate: 5 }, 945],
  ['a negative VAT counts as none', { precio: 1000, iva: -5 }, 1000],
  ['a discount above 100', { precio: 1000, descuento: 120 }, 0],
])('unit cost of a purchase: %s', (_, line, cost) => {
  expect(purchaseLineUnitCost({ sku: 'A', ...line })).toBeCloseTo(cost);
});

test('a cost is held against the mean of its purchases; others say why they are there', () => {
  const rows = buildCostAuditRows(input);
  expect(rows).toMatchObject([
    { sku: 'B', costoEsperado: 0, ultimaFactura: 'Inventario negativo', ultimaFecha: null },
    {
      ...{ sku: 'A-1', nombre: 'Arroz', costoActual: 1250, costoEsperado: 1075, diferencia: 175 },
      ...{ facturas: 2, unidadesCompradas: 40, ultimaFactura: 'F-2026-05-01' },
    },
    { sku: 'D', nombre: 'Antiguo D', ultimaFactura: 'Negativo pendiente' },
    { sku: 'E', nombre: 'E', ultimaFactura: 'Ajuste de costeo' },
  ]);
  expect(formatAuditDay(rows[1]?.ultimaFecha)).toMatch(/^01/);
});

test('the trace names the likeliest cause and the figures behind it', () => {
  const [negative, strayed, pending] = buildCostAuditRows(input);
  if (!negative || !strayed || !pending) throw new Error('Rows are missing.');
  const log = (id: string, tipoCambio: string, day: number) => ({
    ...{ id, tipoCambio, sku: 'a-1', producto: '', presentacion: '', usuario: '', usuarioId: '' },
    ...{ valorAnterior: 0, valorNuevo: 1, fecha: new Date(2026, 4, day) },
  });
  const trace = buildCostTrace(strayed, input, [
    log('older', 'COSTO', 1),
    log('stock', 'STOCK', 2),
    log('newer', 'Costo', 3),
  ]);
  expect(trace).toMatchObject({
    title: 'Anomalia moderada',
    summary: 'El producto esta $\u00a0175 por encima del costo esperado (16.3%).',
    notes: [
      expect.stringContaining('ya tiene ajustes de costeo'),
      expect.stringContaining('F-2026-05-01 con costo unitario $\u00a01.000 y 10 uds.'),
      expect.stringContaining('Se encontraron 1 ajustes'),
    ],
    adjustmentCount: 1,
    auditLogs: [{ id: 'newer' }, { id: 'older' }],
  });
  expect(buildCostTrace(pending, input, [])).toMatchObject({
    pendingQty: 7,
    latestFactura: 'Negativo pendiente',
  });
  expect(buildCostTrace(negative, input, []).notes).toEqual([
    expect.stringContaining('en inventario negativo por 4 unidades'),
    expect.stringContaining('4 unidades negativas'),
  ]);
});

test('search and range narrow the rows and what explains them', () => {
  const narrow = (search: string, day: string) => {
    const filter = { search, range: { start: day, end: day } };
    const narrowed = { ...input, ...filterCostRecords(input, filter) };
    return filterAuditRows(buildCostAuditRows(narrowed), filter).map(({ sku }) => sku);
  };
  // The last minute of a day belongs to it.
  expect(narrow('', '2026-05-03')).toEqual(['D']);
  expect(narrow('', '2026-05-01')).toEqual(['A-1', 'D']);
  expect(narrow('ARROZ', '')).toEqual(['A-1']);
  expect(filterCostRecords(input, { search: 'arroz', range: { start: '', end: '' } })).toEqual({
    pendingOutflows: [],
    purchaseAdjustments: [],
  });
});
