import type { KpiChartCategoryId } from '@/kpi/dashboard/definitions/kpiChartCatalog';

/** The first that holds decides: the top products are a ranking. */
const CATEGORY_MARKS: readonly [RegExp, KpiChartCategoryId][] = [
  [/^prov_/, 'PROVEEDORES'],
  [/pdv/, 'PDV'],
  [/segment/, 'SEGMENTOS'],
  [/vendedor|ruta|top/, 'RANKINGS'],
  [/entrega|devol|visita/, 'OPERACIONES'],
  [/cliente|cli_|frecuencia|ticket/, 'CLIENTES'],
  [/producto|categoria/, 'PRODUCTOS'],
];

/** The builder's tab on which a chart opens. */
export const guessChartCategory = (key = ''): KpiChartCategoryId =>
  CATEGORY_MARKS.find(([mark]) => mark.test(key))?.[1] ?? 'VENTAS';

/** Whether its charts may begin with their largest items alone; the others are read in the order of their series. */
export const hasItemsLimit = (category: KpiChartCategoryId): boolean =>
  category === 'PRODUCTOS' || category === 'RANKINGS';
