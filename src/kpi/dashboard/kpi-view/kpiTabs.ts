/*
 * Maps each tab to a loader that gives a function drawing it. The dashboard is part of this
 * module, while the other tabs import their code when they are chosen. Drawing takes the host,
 * which is the screen's props plus `select`, and picks from it the props that the component needs.
 * A failed import rejects the loader's promise, and `useTabSwitch` deals with that.
 */
import { type ComponentType, createElement, type ReactNode } from 'react';
import { monthlyGoalOf } from '@/core/users/monthlyGoal';
import type { SaludInventarioProps } from '@/intelligence/inventory-health/inventoryHealthContext';
import { KpiDashboard } from '@/kpi/dashboard/grid/KpiDashboard';
import type { KpiViewProps } from '@/kpi/dashboard/kpi-view/KpiView';
import { handOverProduct } from '@/products/record/productHandover';

export type KpiTabId =
  'GLOBAL' | 'PRODUCT_KARDEX' | 'CLIENT_KARDEX' | 'ALERTA' | 'MATRIZ' | 'ESTRATEGIA';

export interface KpiTabHost extends KpiViewProps {
  select(tab: KpiTabId): void;
}

export type DrawTab = (host: KpiTabHost) => ReactNode;

/** Fetches the tab's code. */
type LoadTab = () => Promise<DrawTab>;

/**
 * `NoInfer` makes the loaded component alone decide `Props`, so the object from `toProps` is
 * checked against it rather than widening it.
 */
function fetched<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  toProps: (host: KpiTabHost) => NoInfer<Props>,
): LoadTab {
  return async () => {
    const Content = await load();
    // An element is made instead of calling `Content`, so its hooks and state belong to a
    // component of its own. The props are worked out anew at each drawing, which keeps them up to
    // date.
    return (host) => createElement(Content, toProps(host));
  };
}

export const drawGlobalTab: DrawTab = ({
  allPedidos,
  allVisitas,
  clientes,
  adminUsers,
  kpis,
  catalogo,
}) =>
  createElement(KpiDashboard, {
    allPedidos,
    allVisitas,
    clientes,
    adminUsers,
    kpis,
    catalogo,
    hideHeader: true,
  });

const stockData = ({ catalogo, allFacturasCompra, allPedidos, clientes }: KpiTabHost) => ({
  catalogo,
  allFacturasCompra,
  allPedidos,
  clientes,
});

/**
 * The tab's own props are spread last and win over the shared ones. The three tabs built here
 * differ just in these.
 */
const inventoryTab = (toProps: (host: KpiTabHost) => Partial<SaludInventarioProps>) =>
  fetched(
    async () => (await import('@/intelligence/inventory-health/SaludInventario')).SaludInventario,
    (host) => ({
      ...stockData(host),
      kpis: host.kpis,
      hideTabs: true,
      onNavigateToOffers: () => host.onNavigate('OFERTAS'),
      ...toProps(host),
    }),
  );

export const KPI_TABS: Readonly<Record<KpiTabId, LoadTab>> = {
  // Nothing is fetched here; async gives it the same shape as the other loaders.
  GLOBAL: async () => drawGlobalTab,
  PRODUCT_KARDEX: fetched(
    async () =>
      (await import('@/intelligence/product-intelligence/HistorialProductos')).HistorialProductos,
    (host) => ({
      ...stockData(host),
      hideHeader: true,
      onNavigateToClientKardex: () => host.select('CLIENT_KARDEX'),
    }),
  ),
  CLIENT_KARDEX: fetched(
    async () => (await import('@/clients/intelligence/InteligenciaClientes')).InteligenciaClientes,
    ({ clientes, allPedidos, catalogo, select }) => ({
      clientes,
      allPedidos,
      catalogo,
      hideHeader: true,
      showDesktopKpiToolbar: true,
      onNavigateToProductKardex: () => select('PRODUCT_KARDEX'),
    }),
  ),
  ALERTA: inventoryTab(() => ({ initialModule: 'ACTION_PLAN' })),
  MATRIZ: inventoryTab(() => ({ initialModule: 'MATRIX' })),
  ESTRATEGIA: inventoryTab(({ adminUsers, select }) => ({
    initialModule: 'GOAL',
    monthlyGoal: monthlyGoalOf(adminUsers),
    // The product is handed over before the switch, so that it is already there when the kardex is
    // mounted.
    onSelectProduct(sku) {
      handOverProduct(sku);
      select('PRODUCT_KARDEX');
    },
  })),
};
