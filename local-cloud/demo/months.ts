import { demoCommercialCycle } from './material/commercialCycle';
import { demoBudgets } from './material/expenses';
import { demoManualFigures } from './material/manualFigures';
import { demoIncentives } from './material/payroll';
import type { DemoWorld } from './world';

/** What every month begins with: its cycle, incentives and budgets, and the past month's typed figures. */
export function layOutMonth({ calendar, records, scale, now }: DemoWorld): void {
  records.put('sys_kpi_definitions', demoCommercialCycle(calendar, scale));
  records.set('configuracion/incentivosLista', {
    items: demoIncentives(calendar, scale),
    updatedAt: now,
  });
  records.set('configuracion/presupuestos_mensuales', demoBudgets(calendar, scale));
  const figures = demoManualFigures(calendar, scale);
  records.set(`kpi_manual_registros/KPI_REG_${figures.periodo}`, figures);
}
