/*
 * Describes the cards of the settings hub as plain data. Ajustes filters them by permission, draws
 * the rest in this order, and uses the label of the opened one as its subtitle. The view id links
 * a card to its editor in AjustesView.
 */
import {
  Bell,
  Box,
  CircleX,
  ClipboardList,
  CreditCard,
  GitBranch,
  Hash,
  Layers,
  type LucideIcon,
  MapPin,
  PackageOpen,
  Printer,
  RectangleHorizontal,
  Share,
  Tag,
  TrendingUp,
  Truck,
  Users,
} from 'lucide-react';
import type { PermissionId } from '@/core/permissions/permissionCatalog';

export interface AjustesCard {
  /**
   * Serves as the React key in the grid, as the value kept in the browser history and as the id
   * that AjustesView looks up. It has to be unique, and renaming it means renaming it there too.
   */
  view: string;
  label: string;
  description: string;
  /**
   * The component itself, not an element; the grid renders it and hides it from screen readers.
   */
  icon: LucideIcon;
  /** One of them opens the card. */
  permissions: readonly PermissionId[];
}

/**
 * The default for cards that name no permissions of their own. Holding either one is enough.
 */
const MASTERS: readonly PermissionId[] = [
  'ajustes:editar_maestros',
  'ajustes:editar_configuracion',
];

/**
 * A list passed here replaces MASTERS and does not add to it. 'CANAL' passes none and opens with
 * either master permission, while for 'EMPAQUE' just 'ajustes:editar_empaques' is checked.
 */
const card = (
  view: string,
  label: string,
  description: string,
  icon: LucideIcon,
  permissions = MASTERS,
): AjustesCard => ({ view, label, description, icon, permissions });

/**
 * The order here is the order on screen, since filtering keeps it. A label may differ from the
 * title inside the editor: the card 'COSTOS ZONAS' opens the list titled 'ZONA / RUTAS'.
 */
export const AJUSTES_CARDS: readonly AjustesCard[] = [
  card('USUARIOS', 'GESTION DE USUARIOS', 'Crear, editar y eliminar usuarios y accesos.', Users, [
    'usuarios:ver',
  ]),
  card(
    'ROLES',
    'ROLES Y PERMISOS',
    'Administra los roles de usuario y sus niveles de acceso.',
    Users,
    ['roles:ver'],
  ),
  card(
    'KPI_CONFIG',
    'CONFIGURACIÓN VISTA KPI',
    'Configura las tarjetas, gráficos y su visibilidad en las vistas KPI.',
    TrendingUp,
    ['kpi:ver_config', 'kpi:editar_config'],
  ),
  card(
    'DATOS',
    'DATOS DE EMPRESA',
    'Información general, logo, y datos de contacto de la compañía.',
    Share,
    ['ajustes:editar_empresa'],
  ),
  card(
    'IMPRESION',
    'CONFIG IMPRESION',
    'Ajustes para facturas, cotizaciones y formatos de impresión.',
    Printer,
    ['ajustes:editar_impresion'],
  ),
  card(
    'LISTAS_PRECIOS',
    'LISTAS DE PRECIOS',
    'Define los nombres y segmentos de las listas de precios.',
    RectangleHorizontal,
    ['ajustes:editar_listas_precios'],
  ),
  card(
    'SEGMENTO',
    'SEGMENTO',
    'Define categorías, familias o grupos de productos para reportes.',
    Layers,
  ),
  card('CANAL', 'CANALES', 'Configura y edita canales de distribución', GitBranch),
  card(
    'NUMERACION',
    'NUMERACIÓN FACTURAS',
    'Establece consecutivos para facturas, recibos y otros documentos.',
    Hash,
    ['ajustes:editar_numeracion'],
  ),
  card(
    'CATEGORIAS',
    'CATEGORIAS',
    'Gestiona las familias o tipos de producto (Shampoo, Tintes...).',
    Tag,
  ),
  card(
    'PRESENTACIONES',
    'PRESENTACIONES',
    'Gestiona las presentaciones (Frasco, Botella, Sachet...).',
    PackageOpen,
  ),
  card('ZONAS', 'COSTOS ZONAS', 'Define cuánto cuesta ir a vender a cada zona.', Truck),
  card('EMPAQUE', 'EMPAQUES', 'Gestiona las unidades de empaque (Bolsa, Caja, Ristra...).', Box, [
    'ajustes:editar_empaques',
  ]),
  card('FORMAS_PAGO', 'FORMAS DE PAGO', 'Añade o edita las formas de pago aceptadas.', CreditCard),
  card(
    'NO_VENTAS',
    'MOTIVOS NO VENTA',
    'Gestiona las razones por las que no se realiza una venta.',
    CircleX,
  ),
  card(
    'MOTIVO_VISITA',
    'MOTIVOS VISITA',
    'Establece las razones de las visitas programadas.',
    MapPin,
  ),
  card(
    'ESTADOS',
    'ESTADOS DE PEDIDO',
    'Define los estados del ciclo de vida de un pedido.',
    ClipboardList,
  ),
  card(
    'SOPORTE_TICKETS',
    'MESA DE SOPORTE',
    'Recibe, asigna, comenta y resuelve tickets creados desde Ayuda y Soporte.',
    Bell,
    ['soporte:ver'],
  ),
];
