import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import type { AdminDashboardProps } from '@/admin/dashboard/AdminDashboard';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { EntregadorProps } from '@/deliverer/Entregador';
import type { MerchandiserHomeProps } from '@/merchandiser/home/MerchandiserHome';
import type { VendedorHomeProps } from '@/seller/VendedorHome';
import type { SupervisorHomeProps } from '@/supervision/supervisor/SupervisorHome';

/** A home and its code, which is fetched when the first user of its role needs it. */
export interface RoleHome<Props> {
  /** Name of the component and its file. */
  name: string;
  /** Null while the application has no such home. */
  Home: LazyExoticComponent<ComponentType<Props>> | null;
  load(): Promise<void>;
}

const files = import.meta.glob<Record<string, ComponentType<never>>>([
  '/src/seller/VendedorHome.tsx',
  '/src/merchandiser/home/MerchandiserHome.tsx',
  '/src/deliverer/Entregador.tsx',
  '/src/supervision/supervisor/SupervisorHome.tsx',
  '/src/admin/dashboard/AdminDashboard.tsx',
]);

function roleHome<Props>(folder: string, name: string): RoleHome<Props> {
  const file = files[`/src/${folder}/${name}.tsx`];
  if (!file) return { name, Home: null, load: async () => {} };

  let loading: Promise<{ default: ComponentType<Props> }> | undefined;
  const load = () => {
    loading ??= file().then(
      (module) => ({ default: module[name] as ComponentType<Props> }),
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
  vendedor: roleHome<VendedorHomeProps>('seller', 'VendedorHome'),
  mercaderista: roleHome<MerchandiserHomeProps>('merchandiser/home', 'MerchandiserHome'),
  entregador: roleHome<EntregadorProps>('deliverer', 'Entregador'),
  supervisor: roleHome<SupervisorHomeProps>('supervision/supervisor', 'SupervisorHome'),
  admin: roleHome<AdminDashboardProps>('admin/dashboard', 'AdminDashboard'),
} satisfies Record<RoleCategory, unknown>;

/** Resolves when the category's home can be drawn without a further wait. */
export function loadRoleHome(category: RoleCategory): Promise<void> {
  return ROLE_HOMES[category].load();
}

const kpiDashboard = import.meta.glob('/src/kpi/dashboard/grid/KpiDashboard.tsx');

/** Every home shows indicators sooner or later; nobody waits for this. */
export function preloadKpiDashboard(): void {
  for (const load of Object.values(kpiDashboard)) load().catch(() => {});
}
