import type { Page } from 'playwright/test';
import type { Company, Content, User } from './company';
import type { Person } from './person';

// For the journeys of the indicators, which play on Wednesday 2025-10-15: 13 of October's 22 working days are left.

/** Signs in and goes through the settings to the screen on which indicators are arranged. */
export async function enterIndicatorSettings(person: Person, user: User): Promise<void> {
  const { page } = person;
  await person.enterAs(user);
  if (page.viewportSize()?.width === 390) await person.chooseInSideMenu('AJUSTES');
  else await page.getByRole('button', { name: 'AJUSTES' }).first().click();
  await page.getByRole('button', { name: 'CONFIGURACIÓN VISTA KPI' }).click();
}

/** The card, or its edit tile, with that title. */
export const indicator = (page: Page, title: string) =>
  page.getByRole('article', { name: title, exact: true });

/** Definitions by id, in this order; money cards of the global view unless they say otherwise. */
export function storeIndicators(company: Company, definitions: Record<string, Content>): void {
  Object.entries(definitions).forEach(([id, fields], order) => {
    const usual = { fieldKey: id, type: 'CURRENCY', showInDashboard: true, order };
    company.store({ [`sys_kpi_definitions/${id}`]: { ...usual, ...fields } });
  });
}

export const aSale = (seller: string, fecha: string, total: number, estado = 'ENTREGADO') => ({
  vendedorId: seller.toLowerCase(),
  vendedorNombre: seller,
  clienteId: 'C-1',
  items: [],
  fecha,
  total,
  estado,
});

/** The sellers Ana and Luis with these quotas, Monday to Friday; gives their administrator. */
export function hireSellers(company: Company, quotas: { ana: number; luis?: number }) {
  company.role('administrador', ['admin:full_access']);
  company.role('vendedor', ['pedidos:crear', 'dashboard:ver', 'kpi:ver_global']);
  company.user({ id: 'ana', name: 'Ana', roleId: 'vendedor' });
  company.user({ id: 'luis', name: 'Luis', roleId: 'vendedor' });
  const rules = Object.entries(quotas).map(([userId, salesQuota]) => ({
    userId,
    roleId: 'vendedor',
    baseSalary: 1_750_000,
    salesCommissionRate: 0.01,
    salesQuota,
    includeSaturdays: false,
  }));
  company.store({ 'configuracion/remuneracionRules': { rules } });
  return company.user({ id: 'laura', name: 'Laura Gómez', roleId: 'administrador' });
}
