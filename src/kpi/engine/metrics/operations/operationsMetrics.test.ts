/*
 * Checks the operations metrics through the engine's public calls, with one small set of company
 * records for March 2025. The records sit on the edges of the rules: dates just outside the
 * period, states in mixed case, a product without a record, negative stock and visits that were
 * never made. The expected numbers depend on each other through these shared records, so a changed
 * order, visit or product can move several of them. Tests that depend on today set the clock
 * themselves.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { mergeUserRemuneration } from '@/core/users/adminUsers';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { aClient, anOrder, anOrderLine, aProduct, aVisit } from '@/testing/sampleRecords';

/** 20 working days: the 24th is a holiday. */
const MARCH = { startDate: '2025-03-01', endDate: '2025-03-31' };

/**
 * By default one line of 12 units of product A, which is exactly one box.
 */
const order = (fecha: string, clienteId: string, estado: string, sku = 'A', qty = 12) =>
  anOrder({
    fecha,
    clienteId,
    estado,
    vendedorId: 'u-ana',
    items: [anOrderLine({ sku, qty, precio: 1000 })],
  });

const noSale = (fecha: string, clienteCodigo: string) =>
  aVisit({ fecha, clienteCodigo, tipo: 'NO VENTA', usuario: 'Ana Ruiz', vendedorId: 'u-ana' });

const shelfVisit = (fecha: string, clienteCodigo: string, comentarioRegistro = '') =>
  aVisit({ fecha, clienteCodigo, tipo: 'Mercaderista', comentarioRegistro });

/**
 * Five orders fall in March and one just before it. Of the nine March visits, seven were made; the
 * planned and the cancelled one at C-4 were not.
 */
const company: KpiContext = {
  ...MARCH,
  peds: [
    order('2025-03-10', 'C-1', 'ENTREGADO'),
    order('2025-03-10', 'C-1', 'Facturado', 'A', 13),
    order('2025-03-09', 'C-2', 'Pendiente', 'sin ficha', 5),
    order('2025-03-04', 'C-3', 'RECHAZADO'),
    order('2025-03-04', 'C-3', 'ANULADO'),
    order('2025-02-28', 'C-4', 'ENTREGADO'),
  ],
  visits: [
    noSale('2025-03-10', 'c-1 '),
    noSale('2025-03-09', 'C-2'),
    noSale('2025-03-09', 'C-2'),
    shelfVisit('2025-03-10', 'C-1', 'Con FOTO'),
    shelfVisit('2025-03-09', 'C-2', 'Todo bien'),
    shelfVisit('2025-03-03', 'C-1', 'Góndola surtida'),
    { ...shelfVisit('2025-03-01', 'C-3'), estado: 'Finalizada', imageUrl: 'https://foto' },
    shelfVisit('2025-02-28', 'C-4'),
    { ...shelfVisit('2025-03-20', 'C-4', 'Reponer la góndola'), estado: 'Programada' },
    { ...shelfVisit('2025-03-05', 'C-4', 'Reponer la góndola'), estado: 'Cancelada' },
  ],
  clientes: [
    aClient({ codigo: 'C-1', last_audit_score: 90, vendedor: 'ana' }),
    aClient({ codigo: 'C-2', last_audit_score: 0 }),
    aClient({ codigo: 'C-3' }),
    aClient({ codigo: 'C-4', last_audit_score: 100, ruta: 'u-ana' }),
  ],
  catalogo: [
    aProduct({
      sku: 'A',
      activo: true,
      presentacion: 'Caja x 12',
      stock_disponible: 5,
      precios: { lista1: { precio_base: 1000, costo: 660 }, b: 2000, c: 0 },
    }),
    aProduct({
      sku: 'B',
      activo: true,
      stock_disponible: 1,
      precios: { lista1: { precio_base: 1000 } },
    }),
    aProduct({ sku: 'C', activo: true, min_pedido: 2 }),
    aProduct({ sku: 'D', stock_disponible: -2, precios: { b: 500 } }),
  ],
};

// The projection tests set a false date, which would otherwise carry over into the tests after
// them.
afterEach(() => vi.useRealTimers());

// Each row holds the key, the answer for the company and the answer without any records. The first
// goes through the sliced calculation and the second through the direct one, so both ways of
// running a rule are covered.
test.each([
  ['op_pedidos_total', 5, 0],
  ['log_pedidos_preparados', 4, 0],
  ['log_total_bultos', 1 + 2 + 5 + 1 + 1, 0],
  ['log_productividad_hora', 10 / 192, 0],
  ['ven_conteo_no_ventas', 3, 0],
  // Two orders and a no-sale at C-1 are one interaction; the pending order at C-2 is no sale.
  ['op_visitas_total', 2, 0],
  ['op_tasa_efectividad', 50, 0],
  ['op_ciclo_visita', 9 / 6, 0],
  ['mer_total_visitas', 4, 0],
  ['mer_efectividad_visita', 25, 0],
  ['mer_tienda_perfecta', 190 / 3, 0],
  ['mer_fotos_tomadas', 3, 0],
  ['mer_cumplimiento_ruta', 75, 0],
  ['inv_valor_total', 5 * 1500 + 1000, 0],
  ['inv_low_stock', 3, 0],
  ['inv_stock_critico', 3, 0],
  ['inv_salud_inventario', 200 / 3, 0],
  // A stock of 4,000 at cost, against 20,000 sold in 20 days.
  ['log_dias_inventario', 4, 0],
  ['cli_historico_activos', 'Semana 03 Mar::1\nSemana 10 Mar::1', 'Sin datos en el periodo'],
  ['des_historico_entregas', 'Semana 10 Mar::2', 'Sin datos en el periodo'],
  [
    'op_historico_visitas',
    'Semana 24 Feb::1\nSemana 03 Mar::4\nSemana 10 Mar::2',
    'Sin datos en el periodo',
  ],
])('%s', async (key, expected, withoutRecords) => {
  expect(await kpiEngine.calculateInSlices(key, company)).toBe(expected);
  expect(kpiEngine.calculate(key, MARCH)).toBe(withoutRecords);
});

// Four orders count, as the rejected one is not cancelled. On 12 March 8 of 20 working days have
// passed, so 4 × 20 / 8 = 10. With Saturdays and the 13th off it is 10 of 24 days, so 4 × 24 / 10
// = 9.6. Over all time nothing is projected, and the February order makes five.
test.each([
  ['before the period', '2025-02-20', {}, 20, 0],
  ['before its first working day', '2025-03-02', {}, 20, 0],
  ['on its eighth working day', '2025-03-12', {}, 13, 10],
  ['with the card’s own days', '2025-03-12', { workingDays: 22 }, 13, 11],
  [
    'with Saturdays and a day off',
    '2025-03-12',
    { includeSaturdays: true, excludedDates: ['2025-03-13'] },
    15,
    9.6,
  ],
  ['on its last day', '2025-03-31', {}, 1, 4],
  ['after it', '2025-04-01', {}, 0, 4],
  ['over all time', '2025-03-12', { startDate: 'GLOBAL_START' }, 13, 5],
])('days left and projected orders %s', (_, today, settings, daysLeft, projected) => {
  // Late in the evening on purpose: where local time is three or more hours behind UTC, the UTC
  // date is already tomorrow, so a rule that read it would fail.
  vi.setSystemTime(new Date(`${today}T21:00`));
  const context = { ...company, ...settings };
  expect(kpiEngine.calculate('sys_ciclo_comercial', context)).toBe(daysLeft);
  expect(kpiEngine.calculate('op_pedidos_proyectados', context)).toBe(projected);
});

test('a field user’s route is measured over the own clients, an administrator’s over all', () => {
  const users = mergeUserRemuneration(
    [
      { id: 'u-ana', username: 'ana', roleId: 'vendedor' },
      { id: 'u-luis', username: 'luis', roleId: 'vendedor' },
      { id: 'u-eva', username: 'eva', roleId: 'administrador' },
    ],
    [],
  );
  const shares = users.map((userContext) =>
    kpiEngine.calculate('mer_cumplimiento_ruta', { ...company, userContext }),
  );
  // Ana has C-1 as seller and C-4 by route, and only C-1 was visited. Luis has no clients, which
  // gives 0. Eva's share is three of all four.
  expect(shares).toEqual([50, 0, 75]);
});

// From 1 March to 30 April is 60 days, the longest span shown by weeks; one day more turns to
// months, as does a period without a start.
test.each([
  ['2025-03-01', '2025-04-30', 'Semana 03 Mar::1234'],
  ['2025-03-01', '2025-05-01', 'Mar 2025::1234'],
  ['GLOBAL_START', '2025-03-31', 'Mar 2025::1234'],
])('a histogram from %s to %s is %s', (startDate, endDate, expected) => {
  // 9 March is a Sunday, so it belongs to the week that began on Monday the 3rd. A count above a
  // thousand shows that no separator is put in.
  const visits = Array.from({ length: 1234 }, () => aVisit({ fecha: '2025-03-09' }));
  expect(kpiEngine.calculate('op_historico_visitas', { visits, startDate, endDate })).toBe(
    expected,
  );
});

test('all time begins with the first order', () => {
  // The packages come from their own metric, so this test pins down only the divisor: 8 hours on 6
  // working days.
  const since = { ...company, startDate: 'GLOBAL_START', endDate: '2025-03-07' };
  // From Friday 28 February to Friday 7 March.
  expect(kpiEngine.calculate('log_productividad_hora', since)).toBeCloseTo(
    Number(kpiEngine.calculate('log_total_bultos', since)) / (8 * 6),
  );
});
