import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { PurchaseLine } from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readStoredPurchaseLines } from '@/core/records/storedPurchaseLines';
import { toTrimmedText } from '@/core/text/trimmedText';

/** Percent. */
export const DEFAULT_VAT = 19;

export interface LineFigures {
  cantidad: number;
  /** Pesos before discount and VAT. */
  precioUnitario: number;
  descuentoPorcentaje: number;
  ivaPorcentaje: number;
}

/** A purchase line reduced to what costing needs. */
export interface PurchaseLineCost {
  /** Upper case. */
  sku: string;
  /** Above 0. */
  qty: number;
  /** Pesos per unit after discount and VAT, not rounded. */
  unitCost: number;
  /** Pesos, not rounded. */
  totalValue: number;
  producto: string;
  presentacion: string;
}

/** All lines of one SKU together. */
export interface SkuGroup {
  qty: number;
  /** Pesos, not rounded. */
  value: number;
  producto: string;
  presentacion: string;
}

export const toDiscountPercent = (value: unknown): number =>
  Math.min(100, Math.max(0, toFiniteNumber(value)));

/** The figures of a line of any age, none of them negative. A VAT of 0 is a rate like any other. */
export function readLineFigures(line: PurchaseLine): LineFigures {
  return {
    cantidad: Math.max(0, toFiniteNumber(line.cantidad ?? line.qty ?? line.unidades)),
    precioUnitario: Math.max(0, toFiniteNumber(line.precioUnitario ?? line.precio)),
    descuentoPorcentaje: toDiscountPercent(line.descuentoPorcentaje ?? line.descuento),
    ivaPorcentaje: Math.max(0, toFiniteNumber(line.ivaPorcentaje ?? DEFAULT_VAT, DEFAULT_VAT)),
  };
}

/** Pesos after discount and with VAT, not rounded. */
export const unitCostOf = (line: LineFigures): number =>
  line.precioUnitario * (1 - line.descuentoPorcentaje / 100) * (1 + line.ivaPorcentaje / 100);

/** Takes stored lines of every age; a line without SKU or quantity is left out. */
export function normalizePurchaseLines(
  lines: readonly unknown[] | null | undefined,
): PurchaseLineCost[] {
  return readStoredPurchaseLines(lines).flatMap((line) => {
    const sku = normalizeSkuKey(line.sku);
    const figures = readLineFigures(line);
    if (!sku || !figures.cantidad) return [];
    const unitCost = unitCostOf(figures);
    return {
      sku,
      qty: figures.cantidad,
      unitCost,
      totalValue: unitCost * figures.cantidad,
      producto: toTrimmedText(line.descripcion) || toTrimmedText(line.nombre) || sku,
      presentacion: toTrimmedText(line.presentacion) || toTrimmedText(line.empaque),
    };
  });
}

/** By upper-case SKU. */
export function groupPurchaseLinesBySku(lines: readonly PurchaseLineCost[]): Map<string, SkuGroup> {
  const groups = new Map<string, SkuGroup>();
  for (const { sku, qty, totalValue, producto, presentacion } of lines) {
    const group = groups.get(sku);
    groups.set(sku, {
      qty: (group?.qty ?? 0) + qty,
      value: (group?.value ?? 0) + totalValue,
      producto: group?.producto || producto || sku,
      presentacion: group?.presentacion || presentacion,
    });
  }
  return groups;
}

/** Equal for two lists with the same SKUs, quantities, costs and values, whatever their order and texts. */
export function purchaseLinesFingerprint(lines: readonly unknown[] | null | undefined): string {
  const reduced = normalizePurchaseLines(lines).map(({ sku, qty, unitCost, totalValue }) => ({
    sku,
    qty: roundToCents(qty),
    unitCost: roundToCents(unitCost),
    totalValue: roundToCents(totalValue),
  }));
  reduced.sort(
    (a, b) =>
      a.sku.localeCompare(b.sku, 'en') ||
      a.qty - b.qty ||
      a.unitCost - b.unitCost ||
      a.totalValue - b.totalValue,
  );
  return JSON.stringify(reduced);
}

export const haveSameGoods = (one: readonly unknown[], other: readonly unknown[]): boolean =>
  purchaseLinesFingerprint(one) === purchaseLinesFingerprint(other);

export const skusOfLines = (lines: readonly unknown[]): string[] =>
  normalizePurchaseLines(lines).map(({ sku }) => sku);
