import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';

/** What the user does with the staged products. */
export type ReturnKind = 'Cambio' | 'Devolucion';

export const KIND_NAMES: Record<ReturnKind, string> = {
  Cambio: 'Cambio',
  Devolucion: 'Devolución',
};

/** A product that waits to be exchanged or returned. */
export interface StagedLine {
  sku: string;
  nombre: string;
  unidades: number;
  empaque: string;
  presentacion: string;
  /** List price in pesos at the moment of staging. */
  precio_base: number;
  reintegrarInventario: boolean;
}

export interface ReturnLimits {
  /** None of the limits applies. */
  unlimited: boolean;
  units: number;
  /** Percent of the order's value. */
  percent: number;
}

/** Why something isn't done; title and details are a message key with its arguments. */
export interface Refusal {
  kind: 'warning' | 'error';
  title: string;
  details: string[];
}

/** Products that one exchange or return may hold. */
const MAX_PRODUCTS = 2;

const between = (least: number, value: number, most: number) =>
  Math.min(Math.max(value, least), most);

/** A user's limits as set in the profile, within sensible bounds. */
export function readReturnLimits(unlimited: boolean, percent: number, units: number): ReturnLimits {
  return {
    unlimited,
    units: between(1, Math.trunc(toFiniteNumber(units) || 3), 999),
    percent: between(1, toFiniteNumber(percent) || 20, 100),
  };
}

const refuse = (kind: Refusal['kind'], title: string, ...details: string[]): Refusal => ({
  kind,
  title,
  details,
});

/** The staged lines with so many more units of the product, or why they can't be added. */
export function stageProduct(
  staged: StagedLine[],
  added: { product: Producto | undefined; units: number; price: number; kind: ReturnKind },
  limits: ReturnLimits,
): StagedLine[] | Refusal {
  const { product, units, price, kind } = added;
  if (!(units > 0)) return refuse('warning', 'La cantidad debe ser mayor a cero.');
  if (!product) {
    const help = 'Use el buscador para seleccionar un producto.';
    return refuse('error', 'Producto no válido', help);
  }
  const present = staged.find(({ sku }) => sku === product.sku);
  if (!limits.unlimited) {
    if (!present && staged.length >= MAX_PRODUCTS) {
      const most = `Solo se permite un máximo de ${MAX_PRODUCTS} productos distintos para ${kind}.`;
      return refuse('warning', 'Límite de productos', most);
    }
    if ((present?.unidades ?? 0) + units > limits.units) {
      const most = present
        ? `El producto ${product.nombre} ya tiene ${present.unidades} unidades. Máximo ${limits.units}.`
        : `No se pueden añadir más de ${limits.units} unidades de un mismo producto.`;
      return refuse('warning', 'Límite excedido', most);
    }
  }
  if (present) {
    const grown = { ...present, unidades: present.unidades + units };
    return staged.map((line) => (line === present ? grown : line));
  }
  const line: StagedLine = {
    sku: product.sku,
    nombre: product.nombre,
    unidades: units,
    empaque: 'UNIDAD',
    presentacion: product.presentacion ?? '',
    precio_base: price,
    reintegrarInventario: true,
  };
  return [...staged, line];
}

/** What the staged products are worth at list price, pesos. */
export function stagedValue(staged: readonly StagedLine[]): number {
  return Math.abs(staged.reduce((sum, line) => sum + line.precio_base * line.unidades, 0));
}

/** Why the staged lines can't go into an order of this total; null when they can. */
export function checkStagedLines(
  staged: readonly StagedLine[],
  orderTotal: number,
  { unlimited, units, percent }: ReturnLimits,
): Refusal | null {
  if (!staged.length) {
    return refuse('warning', 'Lista vacía', 'Debe agregar al menos un producto.');
  }
  if (unlimited) return null;
  if (staged.reduce((sum, line) => sum + line.unidades, 0) > units) {
    const most = `El pedido de cambio/devolución no puede exceder las ${units} unidades.`;
    return refuse('warning', 'Límite total excedido', most);
  }
  const value = stagedValue(staged);
  const most = (orderTotal * percent) / 100;
  if (orderTotal > 0 && value > most) {
    return refuse(
      'error',
      'Límite de valor excedido',
      `Valor operación: ${formatCOP(value)}`,
      `Límite (${percent}%): ${formatCOP(most)}`,
    );
  }
  return null;
}

/** Order lines of the staged products: exchanges cost nothing, returns take their list value off the order. */
export function toOrderLines(staged: readonly StagedLine[], kind: ReturnKind): ItemPedido[] {
  return staged.map(({ sku, nombre, unidades, empaque, presentacion, ...line }) => {
    const product = { sku, nombre, unidades, empaque, presentacion };
    if (kind === 'Cambio') return { ...product, precio: 0, subtotal: 0, tag: KIND_NAMES.Cambio };
    // 0 minus the price: a product without one has the price 0, not a negative zero.
    const precio = 0 - Math.abs(line.precio_base);
    return {
      ...product,
      precio,
      subtotal: precio * unidades,
      tag: KIND_NAMES.Devolucion,
      reintegrarInventario: line.reintegrarInventario,
    };
  });
}
