/*
 * Holds the fixed texts, icons and colours that present the four product classes, and the order in
 * which to list them. The classes cross two measures, sales and margin: ESTRELLA is high in both,
 * GANCHO only in sales, JOYA only in margin and HUESO in neither. It is plain data, keyed by the
 * same ProductClass that the inventory rows use, and does not decide which class a product belongs
 * to.
 */
import { Anchor, Bone, Gem, type LucideIcon, Star } from 'lucide-react';
import type { ProductClass } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';

export interface ClassDescription {
  title: string;
  subtitle: string;
  /**
   * The component itself, not an element, so whoever draws it sets its size and colour.
   */
  icon: LucideIcon;
  /**
   * Set apart from classColor in inventoryFormats.ts, which has its own shades, so a change here
   * doesn't reach what is coloured there.
   */
  color: string;
  /** Of the icon on a tile of `color`. */
  lightColor: string;
  headline: string;
  description: string;
  strategy: string;
}

/**
 * The compiler accepts this list even when a class is absent, so a new class has to be added here
 * by hand.
 */
export const CLASS_ORDER: readonly ProductClass[] = ['ESTRELLA', 'GANCHO', 'JOYA', 'HUESO'];

/**
 * The Record type asks for an entry per class, so a new ProductClass without a description fails
 * to compile.
 */
export const PRODUCT_CLASSES: Readonly<Record<ProductClass, ClassDescription>> = {
  ESTRELLA: {
    title: 'ESTRELLAS',
    subtitle: 'Alta Venta / Alta Rentabilidad',
    icon: Star,
    color: '#d97706',
    lightColor: '#fde68a',
    headline: 'Alta Rotación + Alto Margen',
    description: 'Son tus mejores productos. Se venden rápido y dejan buena ganancia.',
    strategy: '¡Nunca te quedes sin stock! Prioridad máxima de reposición.',
  },
  GANCHO: {
    title: 'GANCHOS',
    subtitle: 'Alta Venta / Baja Rentabilidad',
    icon: Anchor,
    color: '#7c3aed',
    lightColor: '#ddd6fe',
    headline: 'Alta Rotación + Bajo Margen',
    description: 'Atraen clientes por su volumen, aunque la ganancia unitaria sea baja.',
    strategy: 'Vitales para flujo de caja. Negociar mejor costo con proveedor.',
  },
  JOYA: {
    title: 'JOYAS',
    subtitle: 'Baja Venta / Alta Rentabilidad',
    icon: Gem,
    color: '#0891b2',
    lightColor: '#bae6fd',
    headline: 'Baja Rotación + Alto Margen',
    description: 'Productos exclusivos o de nicho. Se venden poco pero cada venta cuenta.',
    strategy: 'Venta consultiva y exhibición destacada para impulsarlos.',
  },
  HUESO: {
    title: 'HUESOS',
    subtitle: 'Baja Venta / Baja Rentabilidad',
    icon: Bone,
    color: '#dc2626',
    lightColor: '#fecaca',
    headline: 'Baja Rotación + Bajo Margen',
    description: 'Estancan capital y espacio. No aportan volumen ni ganancia significativa.',
    strategy: 'Liquidar, armar combos o dejar de reponer.',
  },
};
