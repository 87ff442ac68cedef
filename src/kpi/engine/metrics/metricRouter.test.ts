/*
 * The keys come from the catalogues that the dashboard offers, so a new definition is tested
 * without a change here. One test sends them straight to the router with a company that has
 * something for each, where 0 betrays a key without a rule. The other asks the engine, at once and
 * in slices, with scant or incomplete records, and looks for unreadable answers and swallowed
 * failures.
 */
import { expect, test, vi } from 'vitest';
import { KpiChartCatalog } from '@/kpi/dashboard/definitions/kpiChartCatalog';
import { KpiMetricCatalog } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import { MANIFEST_METRIC_KEYS } from '@/kpi/dashboard/grid/definitionMetricKeys';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { routeMetric } from '@/kpi/engine/metrics/metricRouter';
import { runToEnd } from '@/kpi/engine/metrics/slicedMetric';
import {
  anIncentive,
  aSale,
  aSeller,
  october,
  standInMidOctober,
} from '@/testing/sampleIndicators';
import {
  aClient,
  aManifest,
  anOrder,
  anOrderLine,
  aProduct,
  aVisit,
} from '@/testing/sampleRecords';

standInMidOctober();

const keys = [...KpiMetricCatalog.values(), ...Object.values(KpiChartCatalog)]
  .flat()
  .map(({ k }) => k);

/**
 * A function, so that each call makes new lists; see the comparison in slices below. It holds a
 * sale without a client, a line without a SKU and a bare sample order.
 */
const smallCompany = (): KpiContext =>
  october(
    [
      aSale('10-15', 200, { vendedorId: 'ana', items: [anOrderLine({ qty: 2, precio: 100 })] }),
      aSale('10-02', 50, { clienteId: '', items: [anOrderLine({ sku: '' })] }),
      anOrder(),
    ],
    {
      visits: [aVisit({ fecha: '2025-10-03' })],
      catalogo: [aProduct()],
      clientes: [aClient()],
      adminUsers: [aSeller('Ana', { salesQuota: 1000 })],
      achievements: [anIncentive()],
      gastos: [{ id: 'g-1', fecha: '2025-10-03', monto: 10 }],
    },
  );

/** Something of everything, so that only a key without a rule stays at 0. */
function busyCompany(): KpiContext {
  const sold = { vendedorId: 'ana', items: [anOrderLine({ precio: 100, qty: 2 })] };
  const visited = { tipo: 'Mercaderista', estado: 'Finalizada', imageUrl: 'x' } as const;
  const won = { metricType: 'SALES_VOLUME', rewardType: 'MONEY', bonusAmount: 5 } as const;
  const spent = { monto: 10, cuentaContable: 'Aseo' };
  // The orders differ in state and delivery so that figures on rejections, cancellations and
  // partial deliveries have something to count. The run's 3 orders add up as well: 1 delivered, 1
  // in part and 1 sent again.
  return october(
    [
      aSale('10-02', 200, sold),
      aSale('10-08', 200, { ...sold, entregaInfo: { status: 'ENTREGADO_PARCIAL' } }),
      aSale('10-09', 200, { ...sold, estado: 'RECHAZADO' }),
      aSale('10-10', 200, { ...sold, estado: 'ANULADO', entregaInfo: { status: 'REENVIO' } }),
      aSale('10-15', 200, sold),
    ],
    {
      visits: [
        aVisit({ ...visited, fecha: '2025-10-03' }),
        aVisit({ ...visited, fecha: '2025-10-08' }),
        aVisit({ tipo: 'No Venta', fecha: '2025-10-08' }),
      ],
      catalogo: [
        aProduct({ activo: true, stock_disponible: 2, costo: 5, precios: { x: 9 } }),
        aProduct({ sku: 'B', activo: true }),
      ],
      clientes: [aClient({ last_audit_score: 80 })],
      adminUsers: [aSeller('Ana', { salesQuota: 1000 })],
      achievements: [anIncentive({ ...won, targetValue: 900, winningThreshold: 10 })],
      gastos: [
        { ...spent, id: 'g-1', fecha: '2025-10-03' },
        { ...spent, id: 'g-2', fecha: '2025-10-06' },
      ],
      manifiestos: [
        aManifest({
          estado: 'FINALIZADO',
          fecha: '2025-10-03',
          totalPedidosRuta: 3,
          entregadosTotal: 1,
          entregadosParcial: 1,
          parcialesValor: 90,
          reenviosConteo: 1,
        }),
      ],
    },
  );
}

test('every key on offer has a rule, and the keys that read the runs are those that get them', () => {
  const company = busyCompany();
  const readers = new Set<string>();
  for (const key of [...keys, ...MANIFEST_METRIC_KEYS]) {
    // Each key gets its own proxy. Indexes are remembered by the identity of their list, so with a
    // shared one a later key could be served without touching the runs and would go unnoticed.
    const manifiestos = new Proxy(company.manifiestos ?? [], {
      get(runs, name) {
        readers.add(key);
        return Reflect.get(runs, name);
      },
    });
    // Past the engine, which would turn a failure into 0 and might answer from its memo.
    const answer = runToEnd(routeMetric(key, { ...company, manifiestos }));
    expect(answer, `${key} has no rule, or the busy company nothing for it`).not.toBe(0);
  }
  // Compares both ways: a key that reads the runs without being listed fails, and so does a listed
  // key that never reads them.
  expect(readers).toEqual(MANIFEST_METRIC_KEYS);
});

test.each<[string, () => KpiContext]>([
  ['a small company with incomplete records', smallCompany],
  [
    'a client of it, over all time',
    () => ({
      ...smallCompany(),
      forcedContextId: 'C-1',
      kpiPeriod: 'ALL_TIME',
      startDate: 'GLOBAL_START',
    }),
  ],
  ['a company without records', () => october([])],
])('every key on offer has a readable answer, the same in slices: %s', async (_, makeContext) => {
  // The engine answers 0 after a failure, which passes for readable. Only the warning tells the
  // two apart, so none may come.
  const warn = vi.spyOn(console, 'warn');
  for (const key of keys) {
    const answer = kpiEngine.calculate(key, makeContext());
    expect(String(answer), key).not.toMatch(/NaN|Infinity|undefined|\[object/);
    // A second context with lists of its own has another memo key, so the figure is really
    // computed in slices and not recalled.
    expect(await kpiEngine.calculateInSlices(key, makeContext()), key).toBe(answer);
    // Also without records: a chart has to answer with text, never with the 0 of an unknown key.
    if (key.startsWith('chart_')) expect(answer, key).toBeTypeOf('string');
  }
  expect(warn).not.toHaveBeenCalled();
  warn.mockRestore();
});
