/*
 * Checks the seller's figures through the whole controller, from sample records to the values that
 * a screen reads. The tests share one set of clients, orders and visits around a single working
 * day, and `open` starts a day from it with the inputs that a test replaces. The sign-in has to
 * come first, because ownership of orders and visits is judged by that seller. The expected
 * numbers follow from the sample records, so a change to these shifts several tests at once.
 */
import { act, waitFor } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { DEFAULT_PAYROLL_RULE } from '@/core/records/remuneracionRule';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { readCandidate } from '@/seller/day-route/sellerRouteCandidates';
import { buildVendorCommercialIndex } from '@/seller/index/buildVendorCommercialIndex';
import { aClient, anOrder, anOrderLine, aProduct, aVisit } from '@/testing/sampleRecords';
import { openSellerDay } from '@/testing/sellerDay';
import { layOut, signInWith } from '../../../local-cloud/testing/testProject';

const DAY = '2026-06-10';
/**
 * C-10 is inactive, which leaves 10 of the 11 clients to count. The first three carry an accented
 * channel that has to be recognised as `distribucion`.
 */
const clientes = Array.from({ length: 11 }, (_, n) =>
  aClient({
    codigo: `C-${n}`,
    nombre: `Tienda ${n}`,
    nit: `900.00${n}`,
    frecuencia_dias: 45,
    canal: n < 3 ? 'DISTRIBUCIÓN' : 'POTENCIAL',
    activo: n < 10,
  }),
);
const route = (fecha: string, codes: string[], more = {}) =>
  readCandidate({
    id: fecha,
    fecha,
    nombre_ruta: 'Centro',
    clientes_ordenados: codes.map((id) => ({ id })),
    ...more,
  });
const today = route(
  DAY,
  clientes.map(({ codigo }) => codigo),
);
const sale = (clienteId: string, total: number, more = {}) =>
  anOrder({
    id: `${clienteId} ${total}`,
    clienteId,
    total,
    fecha: DAY,
    hora: '9:05',
    vendedorId: 'ven-01',
    ...more,
  });
const noSale = (clienteCodigo: string, vendedorId = 'ven-01') =>
  aVisit({
    id: clienteCodigo,
    clienteCodigo,
    vendedorId,
    fecha: DAY,
    hora: '10:00',
    tipo: 'NO VENTA',
    motivo: 'CERRADO',
  });

/**
 * '900003' is the tax number of C-3 without its dot. Five valid sales make 350,000 for the day;
 * the annulled order and the other seller's add nothing, and the 5,500,000 of the day before
 * counts for the cycle only.
 */
const allPedidos = [
  ...['C-0', 'C-1', 'C-2', '900003', 'C-4'].map((client) => sale(client, 70_000)),
  sale('C-5', 99_000, { estado: 'ANULADO' }),
  sale('C-9', 99_000, { vendedorId: 'otro' }),
  sale('C-0', 5_500_000, { fecha: '2026-06-09' }),
];
/**
 * C-0 has also bought that day and must not count twice; the visit to C-8 belongs to another
 * seller.
 */
const allVisitas = [noSale('C-0'), noSale('C-6'), noSale('C-8', 'otro')];
/**
 * Gives the index record objects of its own, apart from those that the controller receives as
 * lists.
 */
const copies = (records: object[]) => records.map((record) => ({ ...record }));
const vendorDataIndex = buildVendorCommercialIndex({
  userId: 'ven-01',
  currentUser: {},
  userIds: [],
  products: [],
  orders: copies(allPedidos),
  visits: copies(allVisitas),
  clients: copies(clientes),
});
const cycle = {
  id: 'ciclo',
  type: 'NUMBER',
  label: 'Ciclo',
  fieldKey: 'sys_ciclo_comercial',
  period: 'MONTH',
  customStartDate: '2026-06-01',
  customEndDate: '2026-06-30',
} as const;
const rule = {
  ...DEFAULT_PAYROLL_RULE,
  roleId: 'vendedor',
  salesQuota: 12_000_000,
  includeSaturdays: false,
};

const open = (more: Partial<SellerControllerInput> = {}, clientId = '') =>
  openSellerDay(
    {
      clientes,
      allPedidos,
      allVisitas,
      vendorDataIndex,
      vendorActiveRoute: today,
      kpis: [cycle],
      remuneracionRules: [rule],
      ...more,
    },
    clientId,
  ).result;

beforeAll(async () => void (await signInWith([], { id: 'ven-01' })));

// Visited are C-0 to C-5 by an order, annulled or not, and C-6 by a no-sale: 7 of 10 is 70%, and 5
// buyers out of 7 are 71%. The goal is 12,000,000 less the 5,500,000 sold before, over 13 working
// days: 500,000.
test('the day counts each client once and spreads what is missing of the quota', () => {
  expect(open().current).toMatchObject({
    totalVisitas: 10,
    porcentajeProgreso: 70,
    efectividad: 71,
    distribucion: 3,
    totalVendido: 350_000,
    metaDinero: 500_000,
    goalProgressPercent: 70,
    cycleAccumulatedSales: 5_850_000,
  });
  // The seller's own rule wins although it comes second and writes the id in capitals. Its
  // Saturdays add three working days: 6,500,000 / 16 = 406,250.
  const own = { ...rule, userId: 'VEN-01', includeSaturdays: true };
  expect(open({ remuneracionRules: [rule, own] }).current.metaDinero).toBe(406_250);
  // The 5,500,000 sold before the day already exceeds this quota, so a goal of 0 shows as 100%.
  expect(open({ remuneracionRules: [{ ...rule, salesQuota: 5_000_000 }] }).current).toMatchObject({
    metaDinero: 0,
    goalProgressPercent: 100,
  });
});

test('rows tell the visit and the last interaction, also before there is an index', () => {
  const day = open();
  expect(day.current.routeWithStatus.map(({ visitStatus }) => visitStatus.status)).toEqual([
    ...Array(6).fill('COMPRO'),
    'NO VENTA',
    ...Array(3).fill('POR VISITAR'),
  ]);
  const lastOf = ({ current }: typeof day) =>
    current.routeWithStatus.map((row) => [row.ultimaInteraccionHora, row.motivoNoVenta].join());
  // These are C-3 to C-6: C-3 is found by its tax number, and the annulled order of C-5 leaves no
  // interaction.
  expect(lastOf(day).slice(3, 7)).toEqual(['09:05,', '09:05,', ',', '10:00,CERRADO']);
  // Without an index the same rows have to come out of the raw lists.
  expect(lastOf(open({ vendorDataIndex: null }))).toEqual(lastOf(day));
  act(() => day.current.handleChannelFilter('distribucion'));
  expect(day.current.filteredRouteForCard).toHaveLength(3);
});

test("a single day takes the stored record as its floor; a period sums each day's own goal", async () => {
  // The text in `visitasPendientes` must add nothing: the total stays at the 12 visits made.
  await layOut({
    [`kpi_ruta_diaria/ven-01_${DAY}`]: {
      fecha: DAY,
      visitasRealizadas: 12,
      visitasPendientes: 'x',
    },
  });
  // Made on the 7th for the 20th, so it must stay out of a period that includes the 7th.
  const madeAhead = route('2026-06-20', ['C-1'], { createdAt: '2026-06-07' });
  // '900.000' is the tax number of C-0, so this route has two clients, not three.
  const day = open({
    vendorRouteHistory: [route('2026-06-09', ['C-0', '900.000', 'C-1']), madeAhead],
  });
  // The figures stay empty until the progress screen is opened.
  expect(day.current.advanceStats.totalVisitas).toBe(0);
  act(() => day.current.switchSellerScreen('RUTA_KPI'));
  await waitFor(() =>
    expect(day.current.advanceStats).toMatchObject({
      visitasRealizadas: 12,
      totalVisitas: 12,
      metaDinero: 500_000,
    }),
  );

  // From a Sunday, over a holiday: 12,000,000 in 14 days on the 9th, then 6,500,000 in 13.
  act(() => day.current.setAdvanceDateEnd('2026-06-07'));
  // The 9th adds 2 clients, 1 visited and 1 buyer to the 10, 7 and 6 - 1 = 5 of the 10th.
  expect(day.current.advanceStats).toMatchObject({
    totalVisitas: 12,
    visitasRealizadas: 8,
    clientesCompraron: 6,
    totalVendido: 5_850_000,
    metaDinero: 857_143 + 500_000,
    routeName: 'Rutas del período',
  });

  // May's cycle is June's, moved: its last working day is asked the whole quota.
  act(() => {
    day.current.setAdvanceDateStart('2026-05-29');
    day.current.setAdvanceDateEnd('2026-05-31');
  });
  // The 29th is a Friday and Saturdays are off, so it is the last working day of the moved cycle,
  // 1 to 30 May. The 31st lies outside that cycle and takes the calendar month, but as a Sunday it
  // adds no goal.
  expect(day.current.advanceStats.metaDinero).toBe(12_000_000);
});

test.each([
  [0, 30],
  [12, 12],
])(
  'with %i in stock the history suggests %i, of sold lines only',
  (stock_disponible, unidadesSugeridas) => {
    const bought = (fecha: string, qty: number, precio: number, tag = 'Base') =>
      anOrder({ id: fecha, fecha, items: [anOrderLine({ qty, precio, tag })] });
    // The newest sale is deliberately not the last in the list, and its price of 1000 must win.
    // The later return and gift may change neither price nor units.
    const history = [
      bought('2026-01-01', 10, 900),
      bought('2026-03-01', 30, 1000),
      bought('2026-02-01', 20, 950),
      bought('2026-04-01', 5, -1000, 'Devolución'),
      bought('2026-05-01', 1, 0, 'Regalo'),
    ];
    const day = open({ allPedidos: history, catalogo: [aProduct({ stock_disponible })] }, 'C-1');
    act(() => day.current.switchSellerScreen('HISTORIAL'));
    expect(day.current.historialData.detalle).toMatchObject([
      { precio: 1000, unidadesHistorial: 60, unidadesSugeridas },
    ]);
  },
);
