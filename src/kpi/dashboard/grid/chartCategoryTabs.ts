/*
 * Lists the chart categories that have a tab, in the order in which the menu shows them, each with
 * its label, icon key and colour.
 */
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import type { KpiUiIconKey } from '@/kpi/engine/icons/kpiUiIcons';

/**
 * Leaving out "general" makes the compiler reject a tab for it, though a chart's domain may still
 * be "general".
 */
export type ChartCategoryKey = Exclude<ChartDomain, 'general'>;

export const CHART_CATEGORY_TABS: readonly {
  key: ChartCategoryKey;
  label: string;
  icon: KpiUiIconKey;
  color: string;
}[] = [
  { key: 'ventas', label: 'Ventas', icon: 'DollarSign', color: '#10b981' },
  { key: 'clientes', label: 'Clientes', icon: 'Users', color: '#3b82f6' },
  { key: 'segmentos', label: 'Segmentos', icon: 'Grid', color: '#0ea5e9' },
  { key: 'productos', label: 'Productos', icon: 'Package', color: '#f59e0b' },
  { key: 'vendedores', label: 'Vendedores', icon: 'User', color: '#8b5cf6' },
  { key: 'entregas', label: 'Entregas', icon: 'Truck', color: '#ef4444' },
  { key: 'pdv', label: 'PDV', icon: 'Store', color: '#6366f1' },
];
