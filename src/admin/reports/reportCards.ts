import {
  ArrowLeftRight,
  ClipboardCheck,
  Gauge,
  History,
  NotebookPen,
  PackageX,
  Percent,
  RefreshCw,
  Scale,
  ShoppingCart,
  TrendingUp,
  Truck,
  UserSearch,
  Warehouse,
} from 'lucide-react';
import type { ComponentType } from 'react';
import { AuditLogIcon, NoSaleCardIcon, type ReportIconProps } from '@/admin/reports/reportIcons';
import type { PermissionId } from '@/core/permissions/permissionCatalog';

/** A report inside the hub; "DASHBOARD" is the grid of cards. */
export type ReportViewId =
  | 'RENTABILIDAD_GLOBAL'
  | 'FLUJO_DE_CAJA'
  | 'SALUD_INVENTARIO'
  | 'AUDITORIA'
  | 'AUDITORIA_COSTOS'
  | 'COMPRAS'
  | 'HISTORIAL_PRODUCTOS'
  | 'INTELIGENCIA_CLIENTES'
  | 'ROTACION_RAPIDA'
  | 'REPORTES_DIARIOS'
  | 'ANALISIS_DEVOLUCIONES'
  | 'REPORTE_DESEMPENO'
  | 'LOGISTICA_SATISFACCION'
  | 'DESARROLLO_GESTION'
  | 'NO_VENTA_REGISTROS'
  | 'GESTION_COSTOS';

export interface ReportCard {
  view: ReportViewId;
  label: string;
  icon: ComponentType<ReportIconProps>;
  desc: string;
  color: string;
  bgColor: string;
}

const card = (
  view: ReportViewId,
  label: string,
  icon: ComponentType<ReportIconProps>,
  [color, bgColor]: [string, string],
  desc: string,
): ReportCard => ({ view, label, icon, desc, color, bgColor });

/** In grid order. */
export const REPORT_CARDS: readonly ReportCard[] = [
  card(
    'RENTABILIDAD_GLOBAL',
    'FINANCIERO',
    TrendingUp,
    ['#7c3aed', '#faf5ff'],
    'Visualización de márgenes y utilidad a nivel global.',
  ),
  card(
    'FLUJO_DE_CAJA',
    'FLUJO DE CAJA OPERATIVO',
    ArrowLeftRight,
    ['#3b82f6', '#dbeafe'],
    'Balance neto de Entradas y Salidas reales.',
  ),
  card(
    'SALUD_INVENTARIO',
    'REPORTE INVENTARIO',
    Warehouse,
    ['#8b5cf6', '#ede9fe'],
    'Inventario Dormido y Alertas de Reabastecimiento Crítico.',
  ),
  card(
    'AUDITORIA',
    'BITÁCORA DE AUDITORÍA',
    AuditLogIcon,
    ['#6366f1', '#e0e7ff'],
    'Historial de cambios manuales en inventario y costos.',
  ),
  card(
    'AUDITORIA_COSTOS',
    'AUDITORÍA DE COSTOS',
    Scale,
    ['#0f766e', '#ccfbf1'],
    'Auditoría de costos y costeo de negativos con sus ajustes por compra.',
  ),
  card(
    'COMPRAS',
    'REPORTE DE COMPRAS',
    ShoppingCart,
    ['#f97316', '#ffedd5'],
    'Análisis detallado de compras, costos y margen bruto.',
  ),
  card(
    'HISTORIAL_PRODUCTOS',
    'KARDEX PRODUCTO',
    History,
    ['#06b6d4', '#cffafe'],
    'Línea de tiempo de movimientos, ventas y cliente fan.',
  ),
  card(
    'INTELIGENCIA_CLIENTES',
    'KARDEX CLIENTE',
    UserSearch,
    ['#a855f7', '#f3e8ff'],
    'Ranking Pareto (80/20), Recencia y Ticket Promedio.',
  ),
  card(
    'ROTACION_RAPIDA',
    'ASISTENTE DE ROTACIÓN',
    RefreshCw,
    ['#65a30d', '#ecfccb'],
    'Te dice qué comprar, a qué clientes moverlo, qué oferta usar y en cuánto recuperas.',
  ),
  card(
    'REPORTES_DIARIOS',
    'RESÚMENES DE VENTA DIARIOS',
    NotebookPen,
    ['#2563eb', '#eff6ff'],
    'Retroalimentación y estado de ánimo diario de los vendedores.',
  ),
  card(
    'ANALISIS_DEVOLUCIONES',
    'ANÁLISIS ENTREGAS',
    PackageX,
    ['#ea580c', '#fff7ed'],
    'Tasa de devolución, impacto económico y causa raíz.',
  ),
  card(
    'REPORTE_DESEMPENO',
    'REPORTE DE DESEMPEÑO',
    Gauge,
    ['#15803d', '#dcfce7'],
    'Análisis de sesiones, tareas y actividad de colaboradores.',
  ),
  card(
    'LOGISTICA_SATISFACCION',
    'LOGÍSTICA Y SATISFACCIÓN',
    Truck,
    ['#1e40af', '#e0f2fe'],
    'Información compilada del módulo del Entregador (Tiempos, entregas, incidencias).',
  ),
  card(
    'DESARROLLO_GESTION',
    'DESARROLLO Y GESTIÓN',
    ClipboardCheck,
    ['#4338ca', '#eef2ff'],
    'Información registrada por el módulo del Supervisor.',
  ),
  card(
    'NO_VENTA_REGISTROS',
    'NO VENTA REGISTROS',
    NoSaleCardIcon,
    ['#475569', '#f1f5f9'],
    'Análisis de visitas sin venta y motivos de no compra.',
  ),
  card(
    'GESTION_COSTOS',
    'GESTIÓN FINANCIERA',
    Percent,
    ['#059669', '#ecfdf5'],
    'Configuración de costos, márgenes y listas de precios.',
  ),
];

/** The user needs one key of the list. */
export const REPORT_VIEW_PERMISSIONS: Readonly<
  Record<string, readonly PermissionId[] | undefined>
> = {
  RENTABILIDAD_GLOBAL: ['costos:ver', 'utilidad:ver', 'rentabilidad:ver'],
  FLUJO_DE_CAJA: ['gastos:ver', 'costos:ver', 'utilidad:ver', 'rentabilidad:ver'],
  SALUD_INVENTARIO: ['inventario:ver', 'productos:ver', 'reportes:inventario'],
  AUDITORIA: ['auditoria:ver', 'auditoria:ver_logs'],
  AUDITORIA_COSTOS: ['auditoria:ver', 'auditoria:ver_logs'],
  COMPRAS: ['compras:ver', 'reportes:compras'],
  HISTORIAL_PRODUCTOS: ['inventario:ver', 'productos:ver', 'reportes:inventario'],
  INTELIGENCIA_CLIENTES: ['rentabilidad:ver_cliente', 'clientes:ver', 'reportes:clientes'],
  ROTACION_RAPIDA: [
    'inventario:ver',
    'clientes:ver',
    'reportes:inventario',
    'reportes:clientes',
    'utilidad:ver',
  ],
  REPORTES_DIARIOS: ['reportes:ventas', 'kpi:ver_global', 'ventas:ver', 'liquidaciones:ver'],
  ANALISIS_DEVOLUCIONES: ['pedidos:ver', 'auditoria:ver', 'auditoria:ver_logs'],
  REPORTE_DESEMPENO: ['auditoria:ver', 'auditoria:ver_logs', 'kpi:ver_global'],
  LOGISTICA_SATISFACCION: ['entregas:ver', 'clientes:ver'],
  DESARROLLO_GESTION: ['clientes:ver', 'visitas:ver'],
  NO_VENTA_REGISTROS: ['clientes:ver', 'visitas:ver'],
  GESTION_COSTOS: [
    'costos:ver',
    'utilidad:ver',
    'utilidad:ver_detalle',
    'rentabilidad:ver',
    'rentabilidad:ver_producto',
  ],
  INTELIGENCIA_PRODUCTOS: [
    'rentabilidad:ver_producto',
    'utilidad:ver_detalle',
    'inventario:ver',
    'productos:ver',
    'reportes:inventario',
  ],
} satisfies Record<ReportViewId | 'INTELIGENCIA_PRODUCTOS', readonly PermissionId[]>;
