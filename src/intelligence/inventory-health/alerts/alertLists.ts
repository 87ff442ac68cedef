import {
  Boxes,
  CirclePause,
  type LucideIcon,
  PackageX,
  TrendingDown,
  TrendingUp,
  TriangleAlert,
} from 'lucide-react';
import type { ComponentType } from 'react';
import type { AlertListKey } from '@/intelligence/inventory-health/alerts/alertBuckets';
import { LaggingRow } from '@/intelligence/inventory-health/alerts/LaggingRow';
import { OverstockRow } from '@/intelligence/inventory-health/alerts/OverstockRow';
import { RiskRow } from '@/intelligence/inventory-health/alerts/RiskRow';
import { StagnantRow } from '@/intelligence/inventory-health/alerts/StagnantRow';
import { StockoutRow } from '@/intelligence/inventory-health/alerts/StockoutRow';
import { TrendingRow } from '@/intelligence/inventory-health/alerts/TrendingRow';
import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';

export interface AlertCard {
  title: string;
  subtitle: string;
  icon: LucideIcon;
  /** Of the words. */
  color: string;
  bgColor: string;
}

interface AlertList {
  card: AlertCard;
  title: string;
  accent: string;
  columns: readonly string[];
  emptyText: string;
  Row: ComponentType<{ row: InventoryMatrixRow }>;
}

export const ALERT_ORDER: readonly AlertListKey[] = [
  'LAGGING',
  'FAST',
  'RISK',
  'OUT',
  'EXCESS',
  'STAGNANT',
];

export const ALERT_LISTS: Readonly<Record<AlertListKey, AlertList>> = {
  LAGGING: {
    card: {
      title: 'Colgados',
      subtitle: 'Lentos',
      icon: TrendingDown,
      color: 'var(--segmento-deep)',
      bgColor: 'var(--segmento-bg)',
    },
    title: 'Productos Colgados',
    accent: 'Acción Requerida',
    columns: ['Producto', 'Meta Mes', 'Faltante ($)', 'Avance', 'Acción'],
    emptyText: 'No hay productos colgados.',
    Row: LaggingRow,
  },
  FAST: {
    card: {
      title: 'Rápidos',
      subtitle: 'Tendencia',
      icon: TrendingUp,
      color: 'var(--success-deep)',
      bgColor: 'var(--success-tint)',
    },
    title: 'Productos en Tendencia',
    accent: 'Cuidar Stock',
    columns: ['Producto', 'Meta Diaria', 'Real Diaria', 'Crecimiento', 'Cobertura'],
    emptyText: 'No hay productos con tendencia acelerada.',
    Row: TrendingRow,
  },
  RISK: {
    card: {
      title: 'Riesgo',
      subtitle: '< 15 días',
      icon: TriangleAlert,
      color: 'var(--warning-deep)',
      bgColor: 'var(--warning-tint)',
    },
    title: 'Riesgo de Quiebre',
    accent: 'Stock Bajo',
    columns: ['Producto', 'Stock', 'Venta Diaria', 'Cobertura', 'Acción'],
    emptyText: 'No hay productos en riesgo de quiebre.',
    Row: RiskRow,
  },
  OUT: {
    card: {
      title: 'Agotados',
      subtitle: 'Stock 0',
      icon: PackageX,
      color: 'var(--danger-deep)',
      bgColor: 'var(--danger-tint)',
    },
    title: 'Agotados',
    accent: 'Impacto en Ciclo Actual',
    columns: ['Producto', 'Venta Real', 'Días Perdidos', 'Cant. Perdida', 'Dinero Perdido'],
    emptyText: 'No hay productos agotados.',
    Row: StockoutRow,
  },
  EXCESS: {
    card: {
      title: 'Exceso',
      subtitle: '> 90 días',
      icon: Boxes,
      color: 'var(--primary-deep)',
      bgColor: 'var(--selected)',
    },
    title: 'Exceso de Inventario',
    accent: 'Capital Estancado',
    columns: ['Producto', 'Stock Actual', 'Cobertura', 'Valor Inventario', 'Acción'],
    emptyText: 'No hay productos con exceso de inventario.',
    Row: OverstockRow,
  },
  STAGNANT: {
    card: {
      title: 'Quietos',
      subtitle: 'Sin venta',
      icon: CirclePause,
      color: 'var(--moving-deep)',
      bgColor: 'var(--moving-tint)',
    },
    title: 'Sin Movimiento',
    accent: 'Días sin Venta',
    columns: ['Producto', 'Stock', 'Días sin Venta', 'Valor Stock', 'Acción'],
    emptyText: 'No hay productos sin movimiento.',
    Row: StagnantRow,
  },
};
