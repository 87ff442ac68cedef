/*
 * Holds the fixed data from which charts are offered: the tabs with their look, and for each tab
 * the charts it lists. A tab's `id` is the key into `KpiChartCatalog`, so `KPI_CHART_CATEGORIES`
 * gives the order and the record gives the entries. An entry is identified by its `k`, while
 * label, description and icon are there for display. Nothing is computed here, and `readonly`
 * binds the compiler alone: the objects aren't frozen at run time.
 */
import type { KpiUiIconKey } from '@/kpi/engine/icons/kpiUiIcons';

/**
 * Keys are unique across the categories, but no type checks that, so a new `k` has to be compared
 * with the others by hand. Labels can come close: 'Ranking Vendedores' and 'Ranking Vendedores
 * (Periodo)' are two charts with different keys.
 */
export interface KpiChartEntry {
  /** Chart key. */
  k: string;
  /** Spanish label, proposed as the chart's title. */
  l: string;
  desc: string;
  /**
   * Typed by the keys of the icon set, so a name that the set lacks doesn't compile.
   */
  icon: KpiUiIconKey;
}

/**
 * An id added here stops `KpiChartCatalog` from compiling until it has a list for it, since a
 * `Record` needs each member of the union. `KPI_CHART_CATEGORIES` is a plain array and raises no
 * such error: without a row there the new category is simply missing from the tabs.
 */
export type KpiChartCategoryId =
  | 'VENTAS'
  | 'RANKINGS'
  | 'OPERACIONES'
  | 'CLIENTES'
  | 'SEGMENTOS'
  | 'PRODUCTOS'
  | 'PDV'
  | 'PROVEEDORES';

/**
 * The look of one tab. Icons repeat, as CLIENTES and PDV share 'Store', so tabs are told apart by
 * `id`.
 */
export interface KpiChartCategory {
  id: KpiChartCategoryId;
  label: string;
  /**
   * "#" and six hex digits, a form that `isHexColor` accepts.
   */
  color: string;
  icon: KpiUiIconKey;
}

/** Tabs of the chart builder, in order; not the categories in which the dashboard shows charts. */
export const KPI_CHART_CATEGORIES: readonly KpiChartCategory[] = [
  { id: 'VENTAS', label: 'Ventas', color: '#10b981', icon: 'BarChart' },
  { id: 'RANKINGS', label: 'Rankings', color: '#8b5cf6', icon: 'User' },
  { id: 'OPERACIONES', label: 'Operaciones', color: '#f59e0b', icon: 'Truck' },
  { id: 'CLIENTES', label: 'Clientes', color: '#3b82f6', icon: 'Store' },
  { id: 'SEGMENTOS', label: 'Segmentos', color: '#0ea5e9', icon: 'Grid' },
  { id: 'PRODUCTOS', label: 'Productos', color: '#ef4444', icon: 'Box' },
  { id: 'PDV', label: 'Punto de Venta', color: '#6366f1', icon: 'Store' },
  { id: 'PROVEEDORES', label: 'Proveedores', color: '#7c3aed', icon: 'User' },
];

/**
 * Keys under PROVEEDORES begin with 'prov_', those of the other categories with 'chart_'. The
 * provider metrics in `kpiMetricCatalog` begin with 'prov_' as well, so the prefix alone doesn't
 * tell a chart from a metric.
 */
export const KpiChartCatalog: Readonly<Record<KpiChartCategoryId, readonly KpiChartEntry[]>> = {
  VENTAS: [
    {
      k: 'chart_historico_ventas',
      l: 'Histórico Ventas',
      desc: 'Ventas por mes',
      icon: 'BarChart',
    },
    {
      k: 'chart_ventas_diario',
      l: 'Ventas Diario',
      desc: 'Comportamiento por día',
      icon: 'LineChart',
    },
    {
      k: 'chart_ventas_semanal',
      l: 'Ventas Semanal',
      desc: 'Comportamiento por semana',
      icon: 'LineChart',
    },
    {
      k: 'chart_ventas_mensual',
      l: 'Ventas Mensual',
      desc: 'Comparativo mensual',
      icon: 'BarChart',
    },
    {
      k: 'chart_cumplimiento_historico',
      l: 'Cumplimiento Histórico',
      desc: '% cumplimiento por mes',
      icon: 'BarChart',
    },
  ],
  RANKINGS: [
    {
      k: 'chart_historico_vendedores',
      l: 'Ranking Vendedores',
      desc: 'Ventas por vendedor',
      icon: 'User',
    },
    {
      k: 'chart_vendedores_ranking',
      l: 'Ranking Vendedores (Periodo)',
      desc: 'Ranking y detalle comercial',
      icon: 'User',
    },
    { k: 'chart_clientes_top', l: 'Top Clientes', desc: 'Clientes con mayor venta', icon: 'Store' },
    {
      k: 'chart_rutas_comparativo',
      l: 'Comparativo por Ruta',
      desc: 'Desempeño por ruta',
      icon: 'MapPin',
    },
  ],
  OPERACIONES: [
    {
      k: 'chart_historico_entregas',
      l: 'Histórico Entregas',
      desc: 'Entregas por mes',
      icon: 'Truck',
    },
    {
      k: 'chart_entregas_tendencia',
      l: 'Tendencia Entregas',
      desc: 'Evolución operacional',
      icon: 'Truck',
    },
    {
      k: 'chart_devoluciones_historico',
      l: 'Devoluciones Histórico',
      desc: 'Tendencia de devoluciones',
      icon: 'Refresh',
    },
  ],
  CLIENTES: [
    {
      k: 'chart_historico_clientes',
      l: 'Histórico Clientes',
      desc: 'Clientes activos por mes',
      icon: 'Store',
    },
    {
      k: 'chart_clientes_activos',
      l: 'Clientes Activos',
      desc: 'Actividad de clientes en tiempo',
      icon: 'Users',
    },
    {
      k: 'chart_frecuencia_compra',
      l: 'Frecuencia Compra',
      desc: 'Distribución de recurrencia',
      icon: 'Time',
    },
  ],
  SEGMENTOS: [
    { k: 'chart_segmentos', l: 'Segmentos', desc: 'Ventas agrupadas por segmento', icon: 'Grid' },
    {
      k: 'chart_clientes_segmentos',
      l: 'Clientes por Segmento',
      desc: 'Participación de clientes por segmento',
      icon: 'Grid',
    },
  ],
  PRODUCTOS: [
    {
      k: 'chart_historico_productos',
      l: 'Histórico Productos',
      desc: 'Productos vendidos',
      icon: 'Box',
    },
    {
      k: 'chart_productos_top',
      l: 'Top Productos',
      desc: 'Ranking general de productos',
      icon: 'Box',
    },
    {
      k: 'chart_productos_top_mes',
      l: 'Top Productos Mes',
      desc: 'Top 10 del mes actual',
      icon: 'Box',
    },
    {
      k: 'chart_categorias_venta',
      l: 'Categorías de Venta',
      desc: 'Participación por categoría',
      icon: 'Grid',
    },
  ],
  PDV: [
    {
      k: 'chart_pdv_presencia',
      l: 'Presencia PDV',
      desc: 'Promedio de auditoría por fecha',
      icon: 'LineChart',
    },
    {
      k: 'chart_pdv_aspectos',
      l: 'Aspectos PDV',
      desc: 'Promedio por criterio evaluado',
      icon: 'Clipboard',
    },
  ],
  PROVEEDORES: [
    {
      k: 'prov_gastos_por_dia',
      l: 'Evolución diaria',
      desc: 'Comportamiento del gasto día a día',
      icon: 'LineChart',
    },
    {
      k: 'prov_gastos_por_mes',
      l: 'Evolución mensual',
      desc: 'Tendencia histórica agrupada por mes',
      icon: 'LineChart',
    },
    {
      k: 'prov_gasto_acumulado',
      l: 'Gasto acumulado',
      desc: 'Crecimiento acumulado dentro del período',
      icon: 'LineChart',
    },
    {
      k: 'prov_comparacion_periodos',
      l: 'Actual vs. período anterior',
      desc: 'Compara períodos con la misma duración',
      icon: 'BarChart',
    },
    {
      k: 'prov_gastos_por_cuenta',
      l: 'Distribución por cuenta contable',
      desc: 'Dónde se concentra el gasto',
      icon: 'BarChart',
    },
    {
      k: 'prov_gastos_por_billetera',
      l: 'Distribución por billetera',
      desc: 'Origen financiero de los pagos',
      icon: 'BarChart',
    },
    {
      k: 'prov_gastos_por_responsable',
      l: 'Gastos por responsable',
      desc: 'Quién registró los movimientos',
      icon: 'User',
    },
    {
      k: 'prov_gastos_mayores',
      l: 'Movimientos de mayor valor',
      desc: 'Top 10 gastos individuales del proveedor',
      icon: 'BarChart',
    },
  ],
};
