import {
  Banknote,
  ClipboardList,
  Coins,
  Forklift,
  LayoutGrid,
  type LucideIcon,
  Rocket,
  TrendingUp,
  Zap,
} from 'lucide-react';

/** Matrix, goal strategy, alerts, cost deviations, costing queues, draft order, kardex, CRM, offer strategies. */
export type InventoryHealthTabId =
  | 'MATRIX'
  | 'GOAL'
  | 'ACTION_PLAN'
  | 'COST_AUDIT'
  | 'COSTEO'
  | 'PEDIDO'
  | 'KARDEX'
  | 'CRM'
  | 'OFERTAS';

export interface InventoryHealthTab {
  title: string;
  subtitle: string;
  icon: LucideIcon;
  accent: string;
  /** Only the five tabs of the tab bar have one. */
  barLabel?: string;
  /** Its figures would be wrong with a part of the orders or purchases. */
  needsHistory?: boolean;
}

export const inventoryHealthTabs: Readonly<Record<InventoryHealthTabId, InventoryHealthTab>> = {
  MATRIX: {
    title: 'Matriz',
    subtitle: 'Clasificación por volumen y rentabilidad',
    icon: LayoutGrid,
    accent: '#2563eb',
    barLabel: 'MATRIZ',
    needsHistory: true,
  },
  GOAL: {
    title: 'Estrategia',
    subtitle: 'Metas y plan de ventas',
    icon: Banknote,
    accent: '#059669',
    barLabel: 'ESTRATEGIA',
    needsHistory: true,
  },
  ACTION_PLAN: {
    title: 'Alertas',
    subtitle: 'Acciones e inventario crítico',
    icon: Zap,
    accent: '#dc2626',
    barLabel: 'ALERTA',
    needsHistory: true,
  },
  COST_AUDIT: {
    title: 'Costos',
    subtitle: 'Auditoría de desvíos contra compras',
    icon: Banknote,
    accent: '#0f766e',
    needsHistory: true,
  },
  COSTEO: {
    title: 'Costeo',
    subtitle: 'Rastreo de negativos y ajustes por compra',
    icon: Coins,
    accent: '#b45309',
  },
  PEDIDO: {
    title: 'Pedidos',
    subtitle: 'Generación rápida de pedidos',
    icon: ClipboardList,
    accent: '#7c3aed',
    barLabel: 'PEDIDO',
  },
  KARDEX: {
    title: 'Kardex',
    subtitle: 'Historial de movimientos de inventario',
    icon: Forklift,
    accent: '#0891b2',
    barLabel: 'KARDEX',
  },
  CRM: { title: 'CRM', subtitle: 'Gestión inteligente', icon: TrendingUp, accent: '#4f46e5' },
  OFERTAS: {
    title: 'Ofertas',
    subtitle: 'Catálogo de ofertas activas',
    icon: Rocket,
    accent: '#db2777',
  },
};

export const TAB_BAR: readonly InventoryHealthTabId[] = [
  'MATRIX',
  'GOAL',
  'ACTION_PLAN',
  'PEDIDO',
  'KARDEX',
];
