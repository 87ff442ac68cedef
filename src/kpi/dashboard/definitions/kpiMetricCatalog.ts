/*
 * Holds the metrics that a card can show, grouped by domain, and finds a metric or its domains
 * from a key. The tabs come from `KPI_METRIC_DOMAINS`, and a tab's `id` leads to its entries in
 * `KpiMetricCatalog`. Both lookups walk that map in the order in which it was filled, so moving a
 * domain there can change which entry a shared key gives. Tabs and map are ordered separately:
 * CLIENT comes before OPERATIONAL in the map and after it in the tabs.
 */
import type { KpiValueType } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiUiIconKey } from '@/kpi/engine/icons/kpiUiIcons';

/**
 * The same `k` may stand in two domains under different labels, so a key alone doesn't say which
 * wording a user picked. Both shared keys have the same `t` in either place, which keeps the value
 * type independent of the entry found; a new shared key should keep to that.
 */
export interface KpiMetricEntry {
  /** Metric key. */
  k: string;
  /** Spanish label, proposed as the card's title. */
  l: string;
  /** "STRING" metrics can't be the metric of a challenge. */
  t: KpiValueType;
}

/**
 * A new id needs a row in `KPI_METRIC_DOMAINS` and a list in `KpiMetricCatalog`. The compiler asks
 * for neither, because an array and a `Map` may leave out members of the union, unlike the
 * `Record` in `kpiChartCatalog`.
 */
export type KpiMetricDomainId =
  'SALES' | 'LOGISTICS' | 'DELIVERY' | 'TRADE' | 'OPERATIONAL' | 'CLIENT' | 'PRODUCT' | 'PROVIDER';

/**
 * The heading of a tab. Icons repeat ('Box' for LOGISTICS and PRODUCT, 'User' for CLIENT and
 * PROVIDER), so they can't identify a domain.
 */
export interface KpiMetricDomain {
  id: KpiMetricDomainId;
  label: string;
  icon: KpiUiIconKey;
}

/** In the order of the builder's tabs. */
export const KPI_METRIC_DOMAINS: readonly KpiMetricDomain[] = [
  { id: 'SALES', label: 'Ventas', icon: 'BarChart' },
  { id: 'LOGISTICS', label: 'Logística', icon: 'Box' },
  { id: 'DELIVERY', label: 'Despachos', icon: 'Truck' },
  { id: 'TRADE', label: 'Trade / Merc.', icon: 'Clipboard' },
  { id: 'OPERATIONAL', label: 'Operativo', icon: 'Settings' },
  { id: 'CLIENT', label: 'Cliente', icon: 'User' },
  { id: 'PRODUCT', label: 'Producto', icon: 'Box' },
  { id: 'PROVIDER', label: 'Proveedor / Beneficiario', icon: 'User' },
];

/**
 * Keys here begin with 'ven_', 'op_', 'fin_', 'inc_' and others, so a prefix doesn't give the
 * domain; `metricDomainsOfKey` does. The key 'op_pedidos_total' stands in OPERATIONAL too, and
 * `metricEntryByKey` returns that entry and not this one with 'Ventas con Factura (#)'.
 */
const SALES: readonly KpiMetricEntry[] = [
  { k: 'ventas_totales', l: 'Ventas Totales', t: 'CURRENCY' },
  { k: 'meta_mensual', l: 'Cumplimiento Meta', t: 'CURRENCY' },
  { k: 'meta_asignada', l: 'Meta Asignada (Global/Personal)', t: 'CURRENCY' },
  { k: 'ven_brecha_meta', l: 'Faltante para Meta', t: 'CURRENCY' },
  { k: 'meta_diaria', l: 'Ventas Diarias', t: 'CURRENCY' },
  { k: 'op_pedidos_total', l: 'Ventas con Factura (#)', t: 'NUMBER' },
  { k: 'ven_conteo_no_ventas', l: 'No Ventas (#)', t: 'NUMBER' },
  { k: 'ven_ventas_por_vendedor_hoy', l: 'Ventas por Vendedor (Hoy)', t: 'STRING' },
  { k: 'ven_ranking_diario', l: 'Ranking Diario (Detalle)', t: 'STRING' },
  { k: 'ven_sueldo_proyectado', l: 'Sueldo Proyectado', t: 'CURRENCY' },
  { k: 'ven_sueldo_actual', l: 'Sueldo Acumulado', t: 'CURRENCY' },
  { k: 'ven_comisiones', l: 'Comisiones Ganadas', t: 'CURRENCY' },
  { k: 'inc_bonos_ganados', l: 'Bonos Logrados', t: 'CURRENCY' },
  { k: 'op_pedidos_proyectados', l: 'Proyección Facturas', t: 'NUMBER' },
  { k: 'fin_ticket_promedio', l: 'Ticket Promedio', t: 'CURRENCY' },
  { k: 'ven_top_vendedor', l: 'Mejor Vendedor', t: 'STRING' },
  { k: 'ven_top_zona', l: 'Mejor Zona', t: 'STRING' },
  { k: 'ven_conteo_anulaciones', l: 'Conteo Anulaciones (#)', t: 'NUMBER' },
];

/**
 * 'inv_valor_total' is shared with OPERATIONAL, whose label 'Valor Inventario (Global)' wins in a
 * lookup by key. 'inv_stock_critico' is a key of its own, apart from 'inv_low_stock' there, though
 * the labels are much alike.
 */
const LOGISTICS: readonly KpiMetricEntry[] = [
  { k: 'log_pedidos_preparados', l: 'Pedidos Preparados (Cant)', t: 'NUMBER' },
  { k: 'log_total_bultos', l: 'Total Piezas (Ud. Logísticas)', t: 'NUMBER' },
  { k: 'log_productividad_hora', l: 'Productividad (Piezas/Hora)', t: 'NUMBER' },
  { k: 'inv_valor_total', l: 'Valor Inventario', t: 'CURRENCY' },
  { k: 'inv_stock_critico', l: 'Items Stock Crítico', t: 'NUMBER' },
  { k: 'inv_salud_inventario', l: 'Precisión Inventario (%)', t: 'PERCENTAGE' },
  { k: 'log_dias_inventario', l: 'Días de Inventario', t: 'NUMBER' },
];

/**
 * Counts and shares of the same thing are separate metrics: 'des_parciales_count' is a NUMBER and
 * 'des_parciales_pct' a PERCENTAGE. Go by the key and `t`, since labels may differ by a single
 * sign, as 'Anulados %' and 'Anulados #' do.
 */
const DELIVERY: readonly KpiMetricEntry[] = [
  { k: 'des_entrega_perfecta', l: 'Entrega Perfecta %', t: 'PERCENTAGE' },
  { k: 'des_conteo_perfectas', l: 'Entrega Perfecta #', t: 'NUMBER' },
  { k: 'des_total_pedidos_manifiesto', l: 'Total Pedido en Manifiesto', t: 'NUMBER' },
  { k: 'des_parciales_count', l: 'Parciales #', t: 'NUMBER' },
  { k: 'des_parciales_pct', l: 'Parciales %', t: 'PERCENTAGE' },
  { k: 'des_reenvio_count', l: 'Reenvío #', t: 'NUMBER' },
  { k: 'des_reenvio_pct', l: 'Reenvío %', t: 'PERCENTAGE' },
  { k: 'des_tasa_rechazo', l: 'Anulados %', t: 'PERCENTAGE' },
  { k: 'des_total_devoluciones', l: 'Anulados #', t: 'NUMBER' },
  { k: 'des_valor_devoluciones', l: 'Valor Anulados $', t: 'CURRENCY' },
];

const TRADE: readonly KpiMetricEntry[] = [
  { k: 'mer_cumplimiento_ruta', l: 'Cumplimiento Ruta (%)', t: 'PERCENTAGE' },
  { k: 'mer_tienda_perfecta', l: 'Ejecución Perfecta (Punto de Venta)', t: 'PERCENTAGE' },
  { k: 'mer_disponibilidad_anaquel', l: 'Disponibilidad Anaquel', t: 'PERCENTAGE' },
  { k: 'mer_efectividad_visita', l: 'Visitas Efectivas', t: 'NUMBER' },
  { k: 'mer_total_visitas', l: 'Total Visitas Realizadas', t: 'NUMBER' },
  { k: 'mer_fotos_tomadas', l: 'Fotos / Checklist Completos', t: 'NUMBER' },
];

/**
 * Half of these are STRING metrics, which rules them out for a challenge. SALES and PRODUCT also
 * hold some; the other domains have none.
 */
const CLIENT: readonly KpiMetricEntry[] = [
  { k: 'ven_mejor_cliente', l: 'Mejor Cliente ($ Compras)', t: 'STRING' },
  { k: 'ven_peor_cliente', l: 'Cliente Menos Compra ($)', t: 'STRING' },
  { k: 'cli_compras_totales', l: 'Compras Totales (Cliente)', t: 'CURRENCY' },
  { k: 'cli_segmento', l: 'Segmento (Ficha)', t: 'STRING' },
  { k: 'cli_canal', l: 'Canal (Ficha)', t: 'STRING' },
  { k: 'ven_ultimo_feedback', l: 'Último Feedback (Visita)', t: 'STRING' },
  { k: 'cli_ultimo_comentario', l: 'Último Comentario (Admin)', t: 'STRING' },
  { k: 'cli_ultimo_estado_pedido', l: 'Último Estado Pedido (Interacción)', t: 'STRING' },
  { k: 'cli_ultima_interaccion', l: 'Última Interacción (Cliente)', t: 'STRING' },
  { k: 'cli_total_facturas', l: 'Total Facturas (Contexto)', t: 'NUMBER' },
  { k: 'cli_total_devoluciones', l: 'Total Devoluciones (Contexto)', t: 'NUMBER' },
  { k: 'op_visita_mercaderista', l: 'Visitas Mercaderista', t: 'NUMBER' },
  { k: 'op_ciclo_visita', l: 'Ciclo de Visita (Días)', t: 'NUMBER' },
  { k: 'ven_best_client_invoices', l: 'Mejor Cliente: # Facturas', t: 'NUMBER' },
  { k: 'ven_best_client_returns', l: 'Mejor Cliente: # Devoluciones', t: 'NUMBER' },
  { k: 'ven_best_client_ticket', l: 'Mejor Cliente: Ticket Promedio', t: 'CURRENCY' },
  { k: 'ven_best_client_freq', l: 'Mejor Cliente: Frecuencia (Días)', t: 'NUMBER' },
  { k: 'cli_datos_ubicacion', l: 'Perfil Cliente + GPS', t: 'STRING' },
];

/**
 * Comes after SALES and LOGISTICS in the map, and that is why its entries win for the two shared
 * keys. Placed before them, 'op_pedidos_total' would look up as 'Ventas con Factura (#)'.
 */
const OPERATIONAL: readonly KpiMetricEntry[] = [
  { k: 'sys_ciclo_comercial', l: 'Ciclo Comercial', t: 'NUMBER' },
  { k: 'op_visitas_total', l: 'Total Visitas', t: 'NUMBER' },
  { k: 'op_pedidos_total', l: 'Pedidos Totales', t: 'NUMBER' },
  { k: 'op_tasa_efectividad', l: 'Tasa Efectividad (%)', t: 'PERCENTAGE' },
  { k: 'inv_valor_total', l: 'Valor Inventario (Global)', t: 'CURRENCY' },
  { k: 'inv_low_stock', l: 'Stock Crítico', t: 'NUMBER' },
];

/**
 * The 'prod_best_seller' keys describe one product from several sides, each as a metric with its
 * own type: the name is a STRING, the units sold a NUMBER.
 */
const PRODUCT: readonly KpiMetricEntry[] = [
  { k: 'prod_best_seller', l: 'Producto Más Vendido (Nombre)', t: 'STRING' },
  { k: 'prod_worst_seller', l: 'Producto Menos Vendido (Nombre)', t: 'STRING' },
  { k: 'prod_pareto_count', l: 'Conteo Pareto (80% Venta)', t: 'NUMBER' },
  { k: 'prod_cobertura', l: 'Cobertura Global (Promedio)', t: 'NUMBER' },
  { k: 'prod_sin_rotacion', l: 'Items Sin Movimiento', t: 'NUMBER' },
  { k: 'prod_best_seller_qty', l: 'Más Vendido: Unidades Totales', t: 'NUMBER' },
  { k: 'prod_best_seller_inv_count', l: 'Más Vendido: # Facturas', t: 'NUMBER' },
  { k: 'prod_best_seller_cli_count', l: 'Más Vendido: # Clientes', t: 'NUMBER' },
  { k: 'prod_best_seller_top_route', l: 'Más Vendido: Mejor Ruta', t: 'STRING' },
  { k: 'prod_best_seller_top_client', l: 'Más Vendido: Mejor Cliente', t: 'STRING' },
];

/**
 * The keys share the prefix 'prov_' with the provider charts of `kpiChartCatalog`, but no key is
 * in both.
 */
const PROVIDER: readonly KpiMetricEntry[] = [
  { k: 'prov_gastos_total', l: 'Gasto total del período', t: 'CURRENCY' },
  { k: 'prov_variacion_periodo', l: 'Variación vs. período anterior', t: 'PERCENTAGE' },
  { k: 'prov_gastos_cantidad', l: 'Movimientos del período', t: 'NUMBER' },
  { k: 'prov_gasto_promedio', l: 'Valor promedio por movimiento', t: 'CURRENCY' },
  { k: 'prov_frecuencia_dias', l: 'Frecuencia promedio entre gastos (días)', t: 'NUMBER' },
  { k: 'prov_dias_ultimo_gasto', l: 'Días desde el último gasto', t: 'NUMBER' },
  { k: 'prov_concentracion_cuenta', l: 'Concentración en cuenta principal', t: 'PERCENTAGE' },
  { k: 'prov_cuentas_cantidad', l: 'Cuentas contables utilizadas', t: 'NUMBER' },
];

/** In catalogue order, which differs from that of the tabs. */
export const KpiMetricCatalog: ReadonlyMap<KpiMetricDomainId, readonly KpiMetricEntry[]> = new Map<
  KpiMetricDomainId,
  readonly KpiMetricEntry[]
>([
  ['SALES', SALES],
  ['LOGISTICS', LOGISTICS],
  ['DELIVERY', DELIVERY],
  ['TRADE', TRADE],
  ['CLIENT', CLIENT],
  ['OPERATIONAL', OPERATIONAL],
  ['PRODUCT', PRODUCT],
  ['PROVIDER', PROVIDER],
]);

/** Two keys stand in two domains: the later entry wins. */
export function metricEntryByKey(key: string): KpiMetricEntry | undefined {
  // The lists are joined in map order and searched from the end, so OPERATIONAL is met before
  // SALES. The match is exact, and an unknown key gives undefined.
  return [...KpiMetricCatalog.values()].flat().findLast(({ k }) => k === key);
}

/** In catalogue order. */
export function metricDomainsOfKey(key: string): KpiMetricDomainId[] {
  // 'op_pedidos_total' gives SALES, then OPERATIONAL, and an unknown key an empty list. For a
  // shared key the last domain, not the first, is the one whose entry `metricEntryByKey` returns.
  return [...KpiMetricCatalog]
    .filter(([, entries]) => entries.some(({ k }) => k === key))
    .map(([domain]) => domain);
}
