import { afterEach, expect, test, vi } from 'vitest';
import { DEFAULT_PAYROLL_RULE } from '@/core/records/remuneracionRule';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { resolveCommercialCycle } from '@/kpi/engine/commercialCycle';
import { buildTodayVisitRoute } from '@/merchandiser/visits/visitRoute';
import { aClient, anOrder } from '@/testing/sampleRecords';
import { computeCycleFigures } from './cycleFigures';
import { computeRouteProgress } from './routeProgress';

const DAY = '2026-06-10';

afterEach(() => void vi.useRealTimers());

test('a visit can still be reported in the evening of its own day', () => {
  vi.setSystemTime('2026-06-10T21:00:00-05:00');
  const visits = [DAY, '2026-06-11'].map((fecha) => ({
    id: fecha,
    fecha,
    clienteCodigo: 'A',
    estado: 'Pendiente',
    mercaderistaId: 'paula',
  }));
  const session = { user: 'paula', role: 'mercaderista' } as const;
  const route = buildTodayVisitRoute(visits, session, [aClient({ codigo: 'A' })], [], DAY);
  expect(route.map(({ visitaId }) => visitaId)).toEqual([DAY]);
});

test.each<[string, Partial<VisitaCliente>, number]>([
  [
    'assigned by id, with blanks around the state',
    { mercaderistaId: 'paula', estado: ' Aceptada ' },
    1,
  ],
  ['assigned to nobody', {}, 1],
  ['assigned by name', { mercaderistaId: 'old', mercaderistaNombre: 'pau la' }, 1],
  ["a colleague's", { mercaderistaId: 'rosa' }, 0],
  ["a seller's own call", { tipo: 'Vendedor' }, 0],
  ['cancelled', { estado: 'Cancelada' }, 0],
  ['of an unknown client', { clienteCodigo: 'a' }, 0],
  ['of tomorrow', { fecha: '2026-06-11' }, 0],
])('a visit %s', (_, fields, counted) => {
  const visit = {
    id: 'v',
    clienteCodigo: 'A',
    fecha: DAY,
    tipo: 'Mercaderista',
    estado: 'Pendiente',
    ...fields,
  };
  const progress = computeRouteProgress(
    [],
    [],
    [visit],
    [aClient({ codigo: 'A' })],
    { user: 'paula', role: 'mercaderista' },
    DAY,
  );
  expect(progress.totalVisitas).toBe(counted);
});

test.each([
  ['holidays are worked', {}, DAY, { remainingWorkingDays: 15, cycleSales: 300, dailyGoal: 180 }],
  [
    'Saturdays count when the cycle says so',
    { includeSaturdays: true },
    DAY,
    { remainingWorkingDays: 18 },
  ],
  [
    'after its end all that is missing is due',
    {},
    '2026-07-02',
    { dailyGoal: 2700, cycleProgress: 10 },
  ],
  [
    'a cycle without a start takes every earlier sale',
    { startDate: 'GLOBAL_START' },
    DAY,
    { cycleSales: 5300, dailyGoal: 0, cycleProgress: 100 },
  ],
])('%s', (_, change, today, figures) => {
  const cycle = {
    ...resolveCommercialCycle([], '2026-06-10'),
    startDate: '2026-06-01',
    endDate: '2026-06-30',
    ...change,
  };
  const orders = [
    anOrder({ vendedorId: 'paula', fecha: '2026-05-31', total: 5000 }),
    anOrder({ vendedorId: 'paula', fecha: '2026-06-01', total: 300 }),
    anOrder({ vendedorId: 'paula', fecha: DAY, total: 70, estado: 'ANULADO' }),
    anOrder({ vendedorId: 'rosa', fecha: DAY, total: 9 }),
  ];
  const rules = [{ ...DEFAULT_PAYROLL_RULE, userId: 'paula', roleId: '', salesQuota: 3000 }];
  expect(computeCycleFigures(cycle, orders, rules, 'paula', today)).toMatchObject(figures);
});
