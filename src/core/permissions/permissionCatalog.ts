/** The entries of one group of the role editor. */
const group = <const Id extends string>(name: string, labels: readonly (readonly [Id, string])[]) =>
  labels.map(([id, label]) => ({ id, label, group: name }));

/**
 * Left without a type annotation on purpose of the types below: `group` keeps each id as a
 * literal, and `CatalogPermissionId` is the union of them, so a key added here is at once a valid
 * permission in typed code. An annotation with `PermissionCatalogEntry` would be circular, as that
 * type is built from this list. Give each group a single call, since a second call elsewhere would
 * split it on display. The group doesn't follow from the key's prefix: 'reportes:ver' stands under
 * Auditoría, 'auditoria:ver' under Bitácora y Seguridad, and CRM holds both 'tareas:' and 'crm:'
 * keys.
 */
const CATALOG = [
  ...group('Administración', [['admin:full_access', 'Acceso Total (Super Admin)']]),
  ...group('Dashboard', [['dashboard:ver', 'Ver Dashboard Principal']]),
  ...group('Pedidos', [
    ['pedidos:ver', 'Ver Lista de Pedidos'],
    ['pedidos:crear', 'Crear Pedidos Nuevos'],
    ['pedidos:editar', 'Editar Pedidos Existentes'],
    ['pedidos:eliminar', 'Eliminar Pedidos'],
    ['pedidos:cambiar_estado', 'Cambiar Estado de Pedidos'],
    ['pedidos:imprimir', 'Imprimir Facturas/Remisiones'],
    ['pedidos:anular', 'Anular Pedidos'],
    ['pedidos:editar_descuentos', 'Modificar Descuentos en Pedidos'],
    ['pedidos:editar_precios', 'Modificar Precios en Pedidos'],
    ['pedidos:gestionar_devoluciones', 'Gestionar Cambios y Devoluciones'],
  ]),
  ...group('Productos e Inventario', [
    ['productos:ver', 'Ver Catálogo de Productos'],
    ['productos:crear', 'Crear Productos Nuevos'],
    ['productos:editar', 'Editar Productos Existentes'],
    ['productos:eliminar', 'Eliminar Productos'],
    ['productos:ver_costos', 'Ver Costos de Productos'],
    ['productos:editar_costos', 'Editar Costos de Productos'],
    ['productos:ver_precios', 'Ver Precios de Productos'],
    ['productos:editar_precios', 'Editar Precios de Productos'],
    ['inventario:ver', 'Ver Niveles de Inventario'],
    ['inventario:editar', 'Editar Inventario'],
    ['inventario:ajustar_stock', 'Ajustar Stock Manualmente'],
  ]),
  ...group('Clientes', [
    ['clientes:ver', 'Ver Lista de Clientes'],
    ['clientes:crear', 'Crear Clientes Nuevos'],
    ['clientes:editar', 'Editar Datos de Clientes'],
    ['clientes:eliminar', 'Eliminar Clientes'],
    ['clientes:ver_detalle', 'Ver Ficha Completa del Cliente'],
    ['clientes:ver_kpi', 'Ver KPIs de Cliente'],
    ['clientes:ver_seguimiento', 'Ver Seguimiento Profundo'],
    ['clientes:agregar_comentarios', 'Agregar Comentarios a Clientes'],
    ['clientes:ver_facturas', 'Ver Facturas del Cliente'],
    ['clientes:ver_todos', 'Consultar cualquier cliente de la empresa'],
  ]),
  ...group('CRM', [
    ['tareas:ver', 'Ver Todas las Tareas'],
    ['tareas:crear', 'Crear y Asignar Tareas'],
    ['tareas:editar', 'Editar Cualquier Tarea'],
    ['tareas:eliminar', 'Eliminar Tareas'],
    ['tareas:aprobar', 'Aprobar Tareas Completadas'],
    ['crm:ver', 'Ver CRM Comercial'],
    ['crm:oportunidades_crear', 'Crear Oportunidades'],
    ['crm:oportunidades_editar', 'Editar Oportunidades'],
    ['crm:oportunidades_eliminar', 'Eliminar Oportunidades'],
    ['crm:actividades_crear', 'Crear Actividades'],
    ['crm:actividades_editar', 'Editar Actividades'],
    ['crm:actividades_eliminar', 'Eliminar Actividades'],
    ['crm:actividades_finalizar', 'Finalizar Actividades'],
    ['crm:campanas_gestionar', 'Gestionar Campañas del CRM'],
  ]),
  ...group('Visitas', [
    ['visitas:ver', 'Ver Lista de Visitas'],
    ['visitas:crear', 'Programar Visitas Nuevas'],
    ['visitas:editar', 'Editar Visitas Programadas'],
    ['visitas:eliminar', 'Eliminar Visitas'],
    ['visitas:finalizar', 'Finalizar Visitas'],
  ]),
  ...group('Ofertas', [
    ['ofertas:ver', 'Ver Ofertas y Promociones'],
    ['ofertas:crear', 'Crear Ofertas Nuevas'],
    ['ofertas:editar', 'Editar Ofertas Existentes'],
    ['ofertas:eliminar', 'Eliminar Ofertas'],
    ['ofertas:activar_desactivar', 'Activar/Desactivar Ofertas'],
  ]),
  ...group('Ventas', [
    ['ventas:ver', 'Ver Reporte de Ventas'],
    ['ventas:ver_detalle', 'Ver Detalle de Ventas'],
    ['ventas:exportar', 'Exportar Reporte de Ventas'],
  ]),
  ...group('Entregas', [
    ['entregas:ver', 'Ver Lista de Entregas'],
    ['entregas:crear_manifiesto', 'Crear Manifiestos de Entrega'],
    ['entregas:asignar', 'Asignar Entregas a Entregadores'],
    ['entregas:editar', 'Editar Estado de Entregas'],
    ['entregas:registrar', 'Registrar Entregas Realizadas'],
    ['entregas:ver_rastreo', 'Ver Rastreo de Entregas'],
    ['entregas:configurar_tarifas', 'Configurar Tarifas/Rutas de Despacho'],
    ['entregas:eliminar_manifiesto', 'Eliminar Manifiestos de Entrega'],
  ]),
  ...group('Auditoría', [
    ['reportes:ver', 'Ver módulo Auditoría (panel principal)'],
    ['reportes:ventas', 'Ver reportes de ventas en Auditoría'],
    ['reportes:inventario', 'Ver reportes de inventario en Auditoría'],
    ['reportes:clientes', 'Ver reportes de clientes en Auditoría'],
    ['reportes:exportar', 'Exportar reportes de Auditoría a Excel'],
    ['reportes:compras', 'Ver reportes de compras en Auditoría'],
  ]),
  ...group('Cargue de Datos', [
    ['cargue:ver', 'Acceso al Módulo de Cargue'],
    ['cargue:clientes', 'Importar Clientes desde Excel'],
    ['cargue:productos', 'Importar Productos desde Excel'],
    ['cargue:pedidos', 'Importar Pedidos desde Excel'],
    ['cargue:precios', 'Importar Precios desde Excel'],
    ['cargue:costos', 'Importar Costos desde Excel'],
  ]),
  ...group('Financiero', [
    ['costos:ver', 'Ver Módulo de Costos'],
    ['costos:editar', 'Editar Costos'],
    ['utilidad:ver', 'Ver Análisis de Utilidad'],
    ['utilidad:ver_detalle', 'Ver Detalle de Utilidad por Producto'],
    ['rentabilidad:ver', 'Ver módulo Financiero general'],
    ['rentabilidad:ver_producto', 'Ver Financiero por Producto'],
    ['rentabilidad:ver_cliente', 'Ver Financiero por Cliente'],
  ]),
  ...group('Contabilidad', [
    ['contabilidad:ver', 'Ver todas las vistas contables'],
    ['contabilidad:ver_resumen', 'Ver Resumen contable'],
    ['contabilidad:ver_estados_financieros', 'Ver Estados financieros'],
    ['contabilidad:ver_movimientos', 'Ver Movimientos contables'],
    ['contabilidad:ver_auxiliares', 'Ver Auxiliares contables'],
    ['contabilidad:ver_catalogo_cuentas', 'Ver Catálogo de cuentas'],
    ['contabilidad:ver_control', 'Ver Control contable'],
    ['contabilidad:ver_configuracion', 'Ver Configuración contable'],
    ['contabilidad:crear_borradores', 'Gestionar todos los borradores'],
    ['contabilidad:crear_comprobantes_manuales', 'Crear comprobantes manuales'],
    ['contabilidad:reprocesar_operaciones', 'Reprocesar operaciones e incidencias'],
    ['contabilidad:conciliar_historico', 'Conciliar movimientos históricos'],
    ['contabilidad:contabilizar', 'Contabilizar comprobantes'],
    ['contabilidad:reversar', 'Reversar comprobantes contabilizados'],
    ['contabilidad:configurar', 'Administrar toda la configuración contable'],
    ['contabilidad:configurar_empresa', 'Inicializar y configurar la empresa contable'],
    ['contabilidad:configurar_automatizacion', 'Configurar automatizaciones contables'],
    ['contabilidad:administrar_catalogo', 'Administrar el Catálogo de cuentas'],
    ['contabilidad:administrar_periodos', 'Abrir, cerrar y reabrir períodos contables'],
    ['facturas_venta_electronicas:ver', 'Ver documentos electrónicos'],
    ['documentos_electronicos:ver_facturas_venta', 'Ver facturas electrónicas de venta'],
    ['documentos_electronicos:ver_soportes', 'Ver documentos soporte electrónicos'],
    ['facturas_venta_electronicas:crear_borrador', 'Crear borradores de venta en Alegra'],
    ['facturas_venta_electronicas:sincronizar', 'Sincronizar estados de facturas en Alegra'],
    [
      'documentos_electronicos:configurar_resoluciones',
      'Configurar resoluciones fiscales DIAN en Alegra',
    ],
  ]),
  ...group('KPIs', [
    ['kpi:ver_config', 'Ver Configuración de KPIs'],
    ['kpi:editar_config', 'Configurar KPIs del Sistema'],
    ['kpi:ver_cliente', 'Ver KPIs de Clientes'],
    ['kpi:ver_global', 'Ver KPIs Globales'],
  ]),
  ...group('Gastos', [
    ['gastos:ver', 'Ver todos los gastos'],
    ['gastos:ver_por_cuenta', 'Ver gastos por cuentas contables'],
    ['gastos:cuentas_crear', 'Crear cuentas contables'],
    ['gastos:cuentas_editar', 'Editar cuentas contables'],
    ['gastos:cuentas_eliminar', 'Eliminar cuentas contables'],
    ['gastos:crear', 'Registrar Gastos Nuevos'],
    ['gastos:editar', 'Editar Gastos Existentes'],
    ['gastos:eliminar', 'Eliminar Gastos'],
    ['gastos:aprobar', 'Aprobar Gastos'],
    ['gastos:cambiar_billetera', 'Cambiar Billetera de Gasto'],
    ['gastos:gestionar_presupuesto', 'Crear y editar presupuestos'],
  ]),
  ...group('Buzón ERP', [
    ['buzon:sincronizar', 'Sincronizar buzones de Gmail'],
    ['buzon:revisar', 'Revisar documentos recibidos'],
    ['buzon:descartar', 'Descartar documentos recibidos'],
    ['buzon:descargar', 'Descargar XML y adjuntos'],
    ['buzon:limpiar', 'Limpiar bandeja y resincronizar'],
  ]),
  ...group('Incentivos', [
    ['incentivos:ver', 'Ver Tablero de Incentivos'],
    ['incentivos:crear', 'Crear Incentivos y Retos'],
    ['incentivos:editar', 'Editar Incentivos Existentes'],
    ['incentivos:eliminar', 'Eliminar Incentivos'],
    ['incentivos:ver_progreso', 'Ver Progreso de Incentivos'],
  ]),
  ...group('Usuarios y Roles', [
    ['usuarios:ver', 'Ver Lista de Usuarios'],
    ['usuarios:crear', 'Crear Usuarios Nuevos'],
    ['usuarios:editar', 'Editar Usuarios Existentes'],
    ['usuarios:eliminar', 'Eliminar Usuarios'],
    ['usuarios:resetear_password', 'Resetear Contraseñas'],
    ['roles:ver', 'Ver Roles y Permisos'],
    ['roles:crear', 'Crear Roles Nuevos'],
    ['roles:editar', 'Editar Roles Existentes'],
    ['roles:eliminar', 'Eliminar Roles'],
  ]),
  ...group('Soporte', [
    ['soporte:ver', 'Ver Mesa de Soporte'],
    ['soporte:gestionar', 'Gestionar Tickets de Soporte'],
    ['soporte:asignar', 'Asignar Tickets de Soporte'],
    ['soporte:resolver', 'Resolver Tickets de Soporte'],
  ]),
  ...group('Ajustes', [
    ['ajustes:ver', 'Acceso al Panel de Ajustes'],
    ['ajustes:editar_empresa', 'Editar Datos de la Empresa'],
    ['ajustes:editar_impresion', 'Configurar Impresión'],
    ['ajustes:editar_empaques', 'Gestionar Empaques'],
    ['ajustes:editar_configuracion', 'Editar Configuración General'],
    ['ajustes:editar_maestros', 'Gestionar Maestros (Rutas, Formas de Pago, etc)'],
    ['ajustes:editar_numeracion', 'Configurar numeración de remisiones'],
    ['ajustes:editar_listas_precios', 'Gestionar Listas de Precios'],
  ]),
  ...group('Bitácora y Seguridad', [
    ['auditoria:ver', 'Ver bitácora de seguridad del sistema'],
    ['auditoria:ver_logs', 'Ver historial de cambios y actividad'],
  ]),
  ...group('Liquidaciones', [
    ['liquidaciones:ver', 'Ver Liquidación de Comisiones'],
    ['liquidaciones:calcular', 'Calcular Liquidaciones'],
    ['liquidaciones:editar', 'Editar Liquidaciones'],
    ['liquidaciones:aprobar', 'Aprobar Liquidaciones'],
  ]),
  ...group('Compras', [
    ['compras:ver', 'Ver Facturas de Compra'],
    ['compras:crear', 'Registrar Compras Nuevas'],
    ['compras:editar', 'Editar Facturas de Compra'],
    ['compras:eliminar', 'Eliminar Facturas de Compra'],
    ['compras:recibir_mercancia', 'Recibir Mercancía'],
    ['compras:pagar', 'Registrar Pagos a Proveedores'],
  ]),
];

/** Every permission key that a role can be given. */
export type CatalogPermissionId = (typeof CATALOG)[number]['id'];

/**
 * One checkbox of the role editor. Two kinds of `PermissionId` can't appear as an entry: legacy
 * keys, which are shown through the key that replaced them, and the 'gastos:cuenta:' keys, which
 * depend on the account and so have no fixed list. Code that goes through the entries to read a
 * stored role therefore has to normalise the role's keys first; otherwise a role holding just
 * 'facturacion_electronica:limpiar' would seem to lack 'buzon:limpiar'.
 */
export interface PermissionCatalogEntry {
  /**
   * The id is what roles store and what checks compare, as whole text and with upper and lower
   * case distinct; label and group can be reworded without touching a role. A renamed id would no
   * longer match the roles that hold the old one, unless the old one gets a row in `CURRENT_IDS`.
   * An id implies no other by its spelling: 'contabilidad:ver' includes the narrower views because
   * `getAccountingCapabilities` says so, not because they begin alike.
   */
  id: CatalogPermissionId;
  /** Text beside the key's checkbox. */
  label: string;
  /** Name of the group under which the key is shown. */
  group: string;
}

/** 170 entries in 24 groups, in display order; the entries of a group stand together. */
export const PERMISSION_CATALOG: readonly PermissionCatalogEntry[] = CATALOG;

/** Keys of older role documents and the keys that took their place. */
const CURRENT_IDS = {
  'facturacion_electronica:sincronizar': 'buzon:sincronizar',
  'facturacion_electronica:revisar': 'buzon:revisar',
  'facturacion_electronica:descartar': 'buzon:descartar',
  'facturacion_electronica:descargar': 'buzon:descargar',
  'facturacion_electronica:limpiar': 'buzon:limpiar',
  'facturas_venta_electronicas:configurar': 'documentos_electronicos:configurar_resoluciones',
} as const satisfies Record<string, CatalogPermissionId>;

/** Keys of older role documents; the policy treats each as equal to its current key. */
export type LegacyPermissionId = keyof typeof CURRENT_IDS;

/** Key of older role documents for one expense account; the code is URI-component-encoded. */
export type ExpenseAccountPermissionId = `gastos:cuenta:${string}`;

/** A permission key: an area and an action joined by ":". */
export type PermissionId = CatalogPermissionId | LegacyPermissionId | ExpenseAccountPermissionId;

/**
 * Looks at the table's own keys alone. With `in` or a plain lookup, inherited names would count
 * too: for a stored key 'constructor', `CURRENT_IDS[id]` would give a function instead of a
 * permission key. The comparison is exact, so a legacy key with a blank or a capital too many is
 * treated as unknown. The type predicate is what allows `currentPermissionId` to index the table
 * and the reverse map to store its keys without a cast.
 */
const isLegacyId = (id: string): id is LegacyPermissionId => Object.hasOwn(CURRENT_IDS, id);

/**
 * The table turned round: the row 'facturacion_electronica:limpiar' to 'buzon:limpiar' is stored
 * under 'buzon:limpiar'. `Object.entries` types the keys as plain strings, so `isLegacyId` is
 * there to narrow them; no row is dropped at run time. A map keeps one value per key, so the six
 * rows need six different current keys. If two legacy keys shared one, the later row would win and
 * a role holding just the earlier would fail the check in `roleHasPermission`. The map is built
 * while the module loads and so must come after `CURRENT_IDS` and `isLegacyId`.
 */
const LEGACY_IDS = new Map<string, LegacyPermissionId>(
  Object.entries(CURRENT_IDS).flatMap(([legacy, current]) =>
    isLegacyId(legacy) ? [[current, legacy]] : [],
  ),
);

/** The current key of a legacy key; any other key unchanged. */
export function currentPermissionId(id: PermissionId): PermissionId {
  // One lookup, not a chain: the result isn't looked up again. That is enough while no current key
  // is itself a legacy key, and it makes a second call harmless:
  // 'facturacion_electronica:descartar' gives 'buzon:descartar', which then gives itself. If a
  // current key is ever replaced, the rows that lead to it have to point straight to the newest
  // key. Unknown keys and account keys such as 'gastos:cuenta:5135%2035' fall through to the
  // second branch.
  return isLegacyId(id) ? CURRENT_IDS[id] : id;
}

/** The legacy key of a current key, when it has one. */
export function legacyPermissionId(currentId: PermissionId): LegacyPermissionId | undefined {
  // Expects a key that is already current; a legacy key gives undefined, since the map isn't keyed
  // by those. `roleHasPermission` therefore calls `currentPermissionId` first: asked for
  // 'facturacion_electronica:revisar', it gets 'buzon:revisar', comes back here for the legacy key
  // and accepts a role that holds either. Undefined is the usual answer, because just six keys
  // have a legacy form, and callers have to rule it out before they use the result.
  return LEGACY_IDS.get(currentId);
}

/** Legacy keys replaced by current ones, duplicates removed, first place kept; unknown keys stay as they are. */
export function normalizePermissionIds(ids: readonly string[]): PermissionId[] {
  // A stored role may hold keys that this release doesn't know. They are kept and match no check.
  return [...new Set((ids as readonly PermissionId[]).map(currentPermissionId))];
}

/** The normalised list followed by the legacy key of each key that has one: the form in which a role is stored. */
export function expandPermissionAliases(ids: readonly string[]): PermissionId[] {
  // Normalising first keeps the result free of duplicates, even when a role holds both forms of a
  // key. For 'pedidos:ver' and 'facturacion_electronica:descargar' the current list is
  // 'pedidos:ver', 'buzon:descargar'; the lookup gives undefined and the legacy key, the filter
  // drops the undefined, and three keys come out. Expanding that result again changes nothing, and
  // an empty list stays empty. To take a key from a role, remove it from the normalised list and
  // expand afterwards: if the legacy key stays behind, the next normalisation brings the current
  // one back.
  const current = normalizePermissionIds(ids);
  const legacy = current.map(legacyPermissionId).filter((id) => id !== undefined);
  return [...current, ...legacy];
}
