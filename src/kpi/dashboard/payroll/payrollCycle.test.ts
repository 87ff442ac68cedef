import { expect, test } from 'vitest';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { resolvePayrollCycle } from '@/kpi/dashboard/payroll/payrollCycle';

const october = { start: '2025-10-01', end: '2025-10-31' };

test.each<[string, object]>([
  ['MONTH', october],
  ['LAST_MONTH', { start: '2025-09-01', end: '2025-09-30' }],
  ['CUSTOM', { start: '2025-10-06', end: '2025-11-05' }],
  // Their last day is today, and a payment that was made yesterday would be open again.
  ['WEEK', october],
  ['YEAR', october],
  ['TODAY', october],
])('a cycle over %s pays for %o', (period, days) => {
  const definition: SysKpiDefinition = {
    ...{ id: 'cycle', fieldKey: 'sys_ciclo_comercial', label: 'Ciclo', type: 'NUMBER', period },
    ...(period === 'CUSTOM' && { customStartDate: '2025-10-06', customEndDate: '2025-11-05' }),
  };
  for (const today of ['2025-10-15', '2025-10-16']) {
    expect(resolvePayrollCycle([definition], today)).toMatchObject(days);
  }
});
