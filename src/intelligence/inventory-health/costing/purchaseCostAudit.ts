import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import { type FacturaCompra, readPurchaseLines } from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readLineFigures, unitCostOf } from '@/core/rules/purchaseLines';

/** A product whose cost differs from what its purchases cost; pesos. */
export interface CostAuditRow {
  /** Upper case. */
  sku: string;
  nombre: string;
  presentacion: string;
  costoActual: number;
  /** Weighted by the units bought. */
  costoEsperado: number;
  /** Above 0 when the catalogue is dearer. */
  diferencia: number;
  diferenciaPct: number;
  /** Invoice lines that count. */
  facturas: number;
  unidadesCompradas: number;
  /** The last in the list that has a number. */
  ultimaFactura: string;
  ultimaFecha: string;
}

/** A difference is listed from both of these on. */
const LEAST_PESOS = 50;
const LEAST_PERCENT = 5;

const NOT_BOUGHT = { units: 0, value: 0, lines: 0, lastInvoice: '', lastDay: '' };

function sumPurchases(invoices: readonly FacturaCompra[]) {
  const bySku = new Map<string, typeof NOT_BOUGHT>();
  for (const invoice of invoices) {
    for (const line of readPurchaseLines(invoice)) {
      if (!isRecord(line)) continue;
      const sku = normalizeSkuKey(line.sku);
      const figures = readLineFigures(line);
      if (!sku || !figures.cantidad || !figures.precioUnitario) continue;
      const bought = bySku.get(sku) ?? { ...NOT_BOUGHT };
      bought.units += figures.cantidad;
      bought.value += unitCostOf(figures) * figures.cantidad;
      bought.lines += 1;
      bought.lastInvoice = invoice.numeroFactura || bought.lastInvoice;
      bought.lastDay = invoice.fechaCreacion || bought.lastDay;
      bySku.set(sku, bought);
    }
  }
  return bySku;
}

/** Largest difference first. */
export function computeCostAudit(
  facturas: readonly FacturaCompra[],
  catalogo: readonly Producto[],
): CostAuditRow[] {
  const purchases = sumPurchases(facturas);
  const rows: CostAuditRow[] = [];
  for (const product of catalogo) {
    const sku = normalizeSkuKey(product.sku);
    const bought = purchases.get(sku);
    if (!bought) continue;
    const costoActual = toFiniteNumber(product.costo);
    const costoEsperado = bought.value / bought.units;
    const diferencia = costoActual - costoEsperado;
    const diferenciaPct = costoEsperado ? (diferencia / costoEsperado) * 100 : 0;
    if (Math.abs(diferencia) < LEAST_PESOS || Math.abs(diferenciaPct) < LEAST_PERCENT) continue;
    rows.push({
      sku,
      nombre: product.nombre || sku,
      presentacion: product.presentacion ?? '',
      costoActual,
      costoEsperado,
      diferencia,
      diferenciaPct,
      facturas: bought.lines,
      unidadesCompradas: bought.units,
      ultimaFactura: bought.lastInvoice,
      ultimaFecha: bought.lastDay,
    });
  }
  return rows.sort((a, b) => Math.abs(b.diferencia) - Math.abs(a.diferencia));
}
