import { fetchedScreen } from '@/controls/fetchedScreen';
import type { RoleCategory } from '@/core/users/roleCategories';

/** A home's code is fetched when the first user of its role needs it. */
export const ROLE_HOMES = {
  vendedor: fetchedScreen(async () => (await import('@/seller/VendedorHome')).VendedorHome),
  mercaderista: fetchedScreen(
    async () => (await import('@/merchandiser/home/MerchandiserHome')).MerchandiserHome,
  ),
  entregador: fetchedScreen(async () => (await import('@/deliverer/Entregador')).Entregador),
  supervisor: fetchedScreen(
    async () => (await import('@/supervision/supervisor/SupervisorHome')).SupervisorHome,
  ),
  admin: fetchedScreen(
    async () => (await import('@/admin/dashboard/AdminDashboard')).AdminDashboard,
  ),
} satisfies Record<RoleCategory, unknown>;

/** Every home shows indicators sooner or later; nobody waits for this. */
export function preloadKpiDashboard(): void {
  import('@/kpi/dashboard/grid/KpiDashboard').catch(() => {});
}
