import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import type { RoleCategory } from '@/core/users/roleCategories';

/** A home and its code, which is fetched when the first user of its role needs it. */
export interface RoleHome<Props> {
  /** Name of the component and its file. */
  name: string;
  /** Null while the application has no such home. */
  Home: LazyExoticComponent<ComponentType<Props>> | null;
  load(): Promise<void>;
}

function roleHome<Props>(
  name: string,
  fetchComponent: () => Promise<ComponentType<Props>>,
): RoleHome<Props> {
  let loading: Promise<{ default: ComponentType<Props> }> | undefined;
  const load = () => {
    loading ??= fetchComponent().then(
      (Home) => ({ default: Home }),
      (error) => {
        // A lost connection must not spoil the next attempt.
        loading = undefined;
        throw error;
      },
    );
    return loading;
  };
  return { name, Home: lazy(load), load: async () => void (await load()) };
}

export const ROLE_HOMES = {
  vendedor: roleHome(
    'VendedorHome',
    async () => (await import('@/seller/VendedorHome')).VendedorHome,
  ),
  mercaderista: roleHome(
    'MerchandiserHome',
    async () => (await import('@/merchandiser/home/MerchandiserHome')).MerchandiserHome,
  ),
  entregador: roleHome(
    'Entregador',
    async () => (await import('@/deliverer/Entregador')).Entregador,
  ),
  supervisor: roleHome(
    'SupervisorHome',
    async () => (await import('@/supervision/supervisor/SupervisorHome')).SupervisorHome,
  ),
  admin: roleHome(
    'AdminDashboard',
    async () => (await import('@/admin/dashboard/AdminDashboard')).AdminDashboard,
  ),
} satisfies Record<RoleCategory, unknown>;

/** Resolves when the category's home can be drawn without a further wait. */
export function loadRoleHome(category: RoleCategory): Promise<void> {
  return ROLE_HOMES[category].load();
}

/** Every home shows indicators sooner or later; nobody waits for this. */
export function preloadKpiDashboard(): void {
  import('@/kpi/dashboard/grid/KpiDashboard').catch(() => {});
}
