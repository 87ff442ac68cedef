/*
 * Holds the fixed title, subtitle, colour, icon and tab for each view of the control tower. The
 * table is a full Record over ControlTowerView, so a view added to that type doesn't compile until
 * it has an entry here. Several views share a tab: each settings view points at the dispatch view
 * of its kind, and the movement view points at the history.
 */
import type { ControlTowerView } from '@/dispatch/control-tower/controlTowerContext';
import type { DispatchIconName } from '@/dispatch/control-tower/DispatchIcon';

export interface TowerViewLook {
  title: string;
  subtitle: string;
  /** "#RRGGBB". */
  color: string;
  icon: DispatchIconName;
  /** The tab that shows as open. */
  tab?: ControlTowerView;
}

/**
 * EDITAR_MANIFIESTO is the one entry without a tab, so whoever reads `tab` must cope with
 * undefined.
 */
export const TOWER_VIEWS: Readonly<Record<ControlTowerView, TowerViewLook>> = {
  NUEVO_DESPACHO: {
    title: 'Entrega Urbana',
    subtitle: 'Creación de manifiesto urbano',
    color: '#9333EA',
    icon: 'truck',
    tab: 'NUEVO_DESPACHO',
  },
  DESPACHO_VIAJERO: {
    title: 'Entrega Viajero',
    subtitle: 'Creación de manifiesto viajero',
    color: '#1e40af',
    icon: 'truck',
    tab: 'DESPACHO_VIAJERO',
  },
  NOVEDADES: {
    title: 'Novedades',
    subtitle: 'Gestion de parciales, reenvio y anulados',
    color: '#dc2626',
    icon: 'alert',
    tab: 'NOVEDADES',
  },
  CONFIG_URBANO: {
    title: 'Configurar Urbano',
    subtitle: 'Define % por recaudo, valor por km y punto de partida',
    color: '#f59e0b',
    icon: 'gear',
    tab: 'NUEVO_DESPACHO',
  },
  CONFIG_VIAJERO: {
    title: 'Configurar Viajero',
    subtitle: 'Define % por recaudo, valor por km y vehículo base',
    color: '#1e40af',
    icon: 'gear',
    tab: 'DESPACHO_VIAJERO',
  },
  EDITAR_MANIFIESTO: {
    title: 'Editar Manifiesto',
    subtitle: 'Ajuste de pedidos asociados y control del despacho',
    color: '#f59e0b',
    icon: 'pencil',
  },
  MOVIMIENTO_MANIFIESTO: {
    title: 'Movimiento de Manifiesto',
    subtitle: 'Trazabilidad y cierre del manifiesto',
    color: '#0f766e',
    icon: 'route',
    tab: 'HISTORIAL',
  },
  HISTORIAL: {
    title: 'Historial de Manifiestos',
    subtitle: 'Control de cierres y trazabilidad de despachos',
    color: '#475569',
    icon: 'history',
    tab: 'HISTORIAL',
  },
};
