import { expect, test, vi } from 'vitest';
import { KpiChartCatalog } from '@/kpi/dashboard/definitions/kpiChartCatalog';
import { KpiMetricCatalog } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import {
  anIncentive,
  aSale,
  aSeller,
  october,
  standInMidOctober,
} from '@/testing/sampleIndicators';
import { aClient, anOrder, anOrderLine, aProduct, aVisit } from '@/testing/sampleRecords';

standInMidOctober();

const keys = [...KpiMetricCatalog.values(), ...Object.values(KpiChartCatalog)]
  .flat()
  .map(({ k }) => k);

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
  const warn = vi.spyOn(console, 'warn');
  for (const key of keys) {
    const answer = kpiEngine.calculate(key, makeContext());
    expect(String(answer), key).not.toMatch(/NaN|Infinity|undefined|\[object/);
    expect(await kpiEngine.calculateInSlices(key, makeContext()), key).toBe(answer);
    if (key.startsWith('chart_')) expect(answer, key).toBeTypeOf('string');
  }
  expect(warn).not.toHaveBeenCalled();
  warn.mockRestore();
});
