/*
 * Checks the calculations behind the home without drawing anything: the month's figures, the
 * choice of indicators, the goal and the menu. The clock stands still at a fixed evening, since
 * the figures depend on the current day.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { visibleHomeMenu } from '@/admin/home/adminHomeMenu';
import { computeAdminHomeStats } from '@/admin/home/adminHomeStats';
import { findMonthGoal, selectInicioKpis } from '@/admin/home/homeIndicators';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

// In UTC it is already 02:00 on 11 June at this moment. A "today" taken from the UTC date would
// miss the sales of 10 June.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-06-10T21:00:00-05:00') }));
afterEach(() => void vi.useRealTimers());

/**
 * Without changes this is a sales indicator marked for the home; each test names only what
 * differs.
 */
const indicator = (part: Partial<SysKpiDefinition>): SysKpiDefinition => ({
  fieldKey: 'ventas_totales',
  label: 'Ventas',
  type: 'CURRENCY',
  showInInicio: true,
  ...part,
});

test('an order and a visit of one day count twice, the same visit once', () => {
  const client = { clienteId: 'C-1', clienteCodigo: 'C-1', fecha: '2026-06-10' };
  // The annulled 900 counts nowhere. That leaves 100 + 50 = 150 in two orders, 100 of it today,
  // and 150 of a goal of 200 is 75 per cent.
  const orders = [
    { ...client, id: 'o-1', total: 100, estado: 'FACTURADO' },
    { ...client, id: 'o-2', total: 900, estado: 'ANULADO' },
    { ...client, id: 'o-3', total: 50, estado: 'ENTREGADO', fecha: '2026-06-01' },
  ] as Pedido[];
  const visit = { ...client, id: 'v-1', usuario: 'Paula' } as VisitaCliente;
  // The second visit differs only in spaces and capitals of the user and merges with the first;
  // the third belongs to May. One visit and two orders make the 3.
  const visits = [visit, { ...visit, usuario: ' PAULA ' }, { ...visit, fecha: '2026-05-10' }];
  const stats = computeAdminHomeStats(orders, visits, 200);
  expect(stats).toEqual({
    ventasMes: 150,
    countPedidos: 2,
    ventasHoy: 100,
    visitasMes: 3,
    cumplimiento: 75,
  });
  // `toBe` asks for the very same object, so this passes only if the kept result is given again.
  expect(computeAdminHomeStats(orders, visits, 200)).toBe(stats);
  // Past midnight the same lists give other figures.
  vi.setSystemTime(new Date('2026-06-11T00:10:00-05:00'));
  expect(computeAdminHomeStats(orders, visits, 200).ventasHoy).toBe(0);
});

test('the home shows each marked figure once, by its lowest place', () => {
  // "late" and "first" have the same key once the label is trimmed and in lower case, so order 2
  // wins over 5. "year" differs in its period and stays. The text "True" is expected not to count
  // as a mark.
  const definitions = [
    indicator({ id: 'late', label: ' VENTAS ', order: 5 }),
    indicator({ id: 'first', order: 2, showInInicio: '1' }),
    indicator({ id: 'year', order: 3, period: 'YEAR' }),
    indicator({ id: 'unmarked', label: 'Otro', showInInicio: 'True' }),
  ];
  const chosen = selectInicioKpis(definitions);
  expect(chosen.map(({ id }) => id)).toEqual(['first', 'year']);
  expect(selectInicioKpis(chosen)).toEqual(chosen);
});

test.each<[string, Partial<SysKpiDefinition>[], number]>([
  [
    'sales before an assigned goal',
    [{ fieldKey: 'META_MENSUAL', targetValue: 9 }, { targetValue: 5 }],
    5,
  ],
  ['no goal of one seller', [{ context: 'VENDEDOR', targetValue: 5 }], 0],
  ['no goal for all time', [{ period: 'all_time', targetValue: 5 }], 0],
  [
    'an assigned goal',
    [
      { active: false, targetValue: 5 },
      { fieldKey: 'meta_asignada', targetValue: 9 },
    ],
    9,
  ],
])('the month has %s', (_, definitions, goal) => {
  // In the last case the sales indicator is inactive, so its 5 is passed over and the assigned 9
  // is taken.
  expect(findMonthGoal(definitions.map(indicator))).toBe(goal);
});

test('nobody sees an entry before the roles are there', () => {
  const roles = [
    { id: 'admin', nombre: 'Admin', permissions: ['admin:full_access' as const] },
    { id: 'cartera', nombre: 'Cartera', permissions: ['gastos:ver_por_cuenta' as const] },
  ];
  // Even "admin" gets nothing from an empty list: the id alone grants no rights.
  expect(visibleHomeMenu('admin', [])).toEqual([]);
  expect(visibleHomeMenu('admin', roles)).toHaveLength(24);
  expect(visibleHomeMenu('cartera', roles).map(({ label }) => label)).toEqual([
    'Flujo Caja',
    'GASTOS GENERALES',
  ]);
});
