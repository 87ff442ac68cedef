import { afterEach, beforeEach, vi } from 'vitest';
import type { Incentivo } from '@/core/records/incentivo';
import type { Pedido } from '@/core/records/orderRecord';
import type { AdminUser } from '@/core/users/adminUsers';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { anOrder } from '@/testing/sampleRecords';

// For tests of the indicators, which all play in October 2025.

/** Stops the clock on Wednesday the 15th at 10:00: 13 of the month's 22 working days are left. */
export function standInMidOctober(): void {
  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 9, 15, 10) });
  });
  afterEach(() => {
    vi.useRealTimers();
  });
}

/** A card of the whole company over the month. */
export function october(peds: readonly Pedido[], fields: KpiContext = {}): KpiContext {
  return {
    peds,
    globalPeds: peds,
    catalogo: [],
    startDate: '2025-10-01',
    endDate: '2025-10-31',
    ...fields,
  };
}

/** A delivered order of 2025; the day is MM-DD and is part of its id. */
export function aSale(day: string, total: number, fields: Partial<Pedido> = {}): Pedido {
  return anOrder({ id: `p-${day}`, fecha: `2025-${day}`, total, estado: 'ENTREGADO', ...fields });
}

/** A seller without a pay rule, whose id is the name in lower case. */
export function aSeller(name: string, fields: Partial<AdminUser> = {}): AdminUser {
  const pay = {
    baseSalary: 0,
    salesCommissionRate: 0,
    manualBonus: 0,
    challengesBonus: 0,
    salesQuota: 0,
  };
  const lists = { quotaHistory: [], commissionTiers: [], excludedDates: [] };
  return {
    id: name.toLowerCase(),
    username: name,
    displayName: name,
    roleId: 'vendedor',
    ...pay,
    ...lists,
    ...fields,
  };
}

/** A bonus for everybody over the month. */
export function anIncentive(fields: Partial<Incentivo> = {}): Incentivo {
  const month = { startDate: '2025-10-01', endDate: '2025-10-31' };
  return {
    id: 'i-1',
    title: 'Bono',
    category: 'BONO',
    targetValue: 0,
    assignedUserId: 'ALL',
    ...month,
    ...fields,
  };
}

/** A card of the month's sales that no view shows. */
export function aDefinition(fields: Partial<SysKpiDefinition> = {}): SysKpiDefinition {
  return { fieldKey: 'ventas_totales', label: 'Ventas', type: 'CURRENCY', ...fields };
}
