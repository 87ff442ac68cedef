import { readShownDate } from '@/core/formatting/dateFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';
import type {
  CosteoAjusteCompra,
  CosteoSalidaNegativa,
  FacturaCompra,
} from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readTimestampMillis, type TimestampLike } from '@/core/time/timestamps';
import { purchaseFactsOf } from '@/products/cost-audit/purchaseFacts';

/** A product whose cost strays from what its purchases say. Costs in pesos. */
export interface CostAuditRow {
  /** SKU key. */
  sku: string;
  nombre: string;
  presentacion: string;
  costoActual: number;
  /** Mean unit cost of the purchases, weighted by quantity; 0 without purchases. */
  costoEsperado: number;
  diferencia: number;
  /** Percent of the expected cost. */
  diferenciaPct: number;
  /** Purchase lines that count. */
  facturas: number;
  unidadesCompradas: number;
  /** Number of the newest invoice, or the reason why the product stands here without one. */
  ultimaFactura: string;
  ultimaFecha: Date | string | null;
}

export interface CostAuditInput {
  catalogo: Producto[];
  allFacturasCompra: FacturaCompra[];
  pendingOutflows: CosteoSalidaNegativa[];
  purchaseAdjustments: CosteoAjusteCompra[];
}

interface DatedRecord {
  sku: string;
  createdAt: TimestampLike;
  fecha: TimestampLike;
}

export const recordTime = ({ createdAt, fecha }: DatedRecord) => createdAt || fecha;

/** The newest record of each SKU key; of two of the same time the later in the list. */
function newestBySku<T extends DatedRecord>(records: readonly T[]): Map<string, T> {
  const newest = new Map<string, T>();
  for (const record of records) {
    const sku = normalizeSkuKey(record.sku);
    const known = newest.get(sku);
    const isOlder =
      known && readTimestampMillis(recordTime(record)) < readTimestampMillis(recordTime(known));
    if (sku && !isOlder) newest.set(sku, record);
  }
  return newest;
}

const productsBySku = rememberForList(
  (products: readonly Producto[]) =>
    new Map(products.map((product) => [normalizeSkuKey(product.sku), product])),
);

/** Units below zero; 0 for a product in stock. */
export function negativeStockOf(sku: string, products: readonly Producto[]): number {
  return Math.max(0, -toFiniteNumber(productsBySku(products).get(sku)?.stock_disponible));
}

/** The largest difference first. */
export function buildCostAuditRows(input: CostAuditInput): CostAuditRow[] {
  const { catalogo } = input;
  const purchases = purchaseFactsOf(input.allFacturasCompra);
  const products = productsBySku(catalogo);
  const pending = newestBySku(input.pendingOutflows);
  const adjustments = newestBySku(input.purchaseAdjustments);
  const belowZero = [...products.keys()].filter((sku) => sku && negativeStockOf(sku, catalogo));

  const readLast = (sku: string): Pick<CostAuditRow, 'ultimaFactura' | 'ultimaFecha'> => {
    const invoice = purchases.get(sku)?.latest.invoice;
    if (invoice) {
      return { ultimaFactura: invoice.numeroFactura, ultimaFecha: invoice.fechaCreacion };
    }
    const outflow = pending.get(sku);
    const record = outflow ?? adjustments.get(sku);
    const withoutOutflow = negativeStockOf(sku, catalogo)
      ? 'Inventario negativo'
      : 'Ajuste de costeo';
    return {
      ultimaFactura: outflow ? 'Negativo pendiente' : withoutOutflow,
      ultimaFecha: record ? readShownDate(recordTime(record)) : null,
    };
  };

  const skus = new Set([
    ...purchases.keys(),
    ...pending.keys(),
    ...adjustments.keys(),
    ...belowZero,
  ]);
  return Array.from(skus, (sku): CostAuditRow => {
    const product = products.get(sku);
    const outflow = pending.get(sku);
    const { lines = 0, units = 0, value = 0 } = purchases.get(sku) ?? {};
    const costoActual = toFiniteNumber(product?.costo);
    const costoEsperado = units ? value / units : 0;
    const diferencia = costoActual - costoEsperado;
    return {
      sku,
      nombre: product?.nombre || outflow?.producto || sku,
      presentacion: product?.presentacion || outflow?.presentacion || '',
      costoActual,
      costoEsperado,
      diferencia,
      diferenciaPct: costoEsperado ? (diferencia / costoEsperado) * 100 : 0,
      facturas: lines,
      unidadesCompradas: units,
      ...readLast(sku),
    };
  }).sort((a, b) => Math.abs(b.diferencia) - Math.abs(a.diferencia));
}
