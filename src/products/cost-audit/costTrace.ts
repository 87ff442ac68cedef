/*
 * Explains why one audit row strays from its expected cost, in texts and figures ready to be
 * shown. The SKU's outflows, adjustments, latest purchase and negative stock are picked from the
 * input and reduced to a few causes, which together with the row choose the first note. Later
 * notes give the numbers behind it. Row and input must belong together, or the explanation won't
 * fit the figures.
 */
import { formatCOP } from '@/core/formatting/money';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readTimestampMillis } from '@/core/time/timestamps';
import {
  type CostAuditInput,
  type CostAuditRow,
  negativeStockOf,
} from '@/products/cost-audit/expectedCosts';
import { purchaseFactsOf } from '@/products/cost-audit/purchaseFacts';
import type { CambioInventario } from '@/products/costing/cambioInventario';

/** Why a product's cost strays. */
export interface CostTrace {
  title: string;
  summary: string;
  notes: string[];
  latestFactura: string;
  latestCost: number;
  /** Units sold below zero that wait for a real cost. */
  pendingQty: number;
  adjustmentCount: number;
  /** Changes of the cost, newest first. */
  auditLogs: CambioInventario[];
}

/**
 * Percent, compared without its sign: -25 and 25 are both strong, 24.9 is moderate.
 */
const STRONG_DEVIATION = 25;

/** In the device's own number format. */

const sum = <T>(items: readonly T[], amountOf: (item: T) => unknown) =>
  items.reduce((total, item) => total + toFiniteNumber(amountOf(item)), 0);

/**
 * The side already tells the direction, so both numbers lose their sign: -1200 pesos and -8.26
 * percent read as 1200 "por debajo" and 8.3%. The last sentence is left for rows without purchases
 * whose difference isn't negative.
 */
function summarize({ diferencia, diferenciaPct, facturas }: CostAuditRow): string {
  const deviation = (side: string) =>
    `El producto esta ${formatCOP(Math.abs(diferencia))} por ${side} del costo esperado (${Math.abs(diferenciaPct).toFixed(1)}%).`;
  if (diferencia < 0) return deviation('debajo');
  if (facturas) return deviation('encima');
  return 'El SKU tiene costeo pendiente, pero no hay compras visibles suficientes para calcular un costo esperado.';
}

interface Causes {
  hasPending: boolean;
  hasAdjustments: boolean;
  /** Units below zero. */
  negativeStock: number;
}

/** The likeliest cause. */
function explain({ diferencia, facturas }: CostAuditRow, causes: Causes): string {
  // Several causes can hold at once, so the order decides. Missing purchases go before any reading
  // of the difference, and adjustments before pending outflows: a cost that is too high, with
  // adjustments and a single purchase, gets the text about adjustments. One that is too high with
  // five purchases and neither cause falls through to the general text.
  const { hasPending, hasAdjustments, negativeStock } = causes;
  if (!facturas && hasPending) {
    return 'Este SKU tiene salidas negativas pendientes, pero no tiene compras visibles en la auditoria para recomponer el costo esperado.';
  }
  if (!facturas && negativeStock) {
    return `Este SKU está en inventario negativo por ${formatDeviceCount(negativeStock)} unidades y no tiene compras visibles para recomponer el costo esperado.`;
  }
  if (diferencia > 0 && hasAdjustments) {
    return 'El costo actual esta por encima del esperado y este SKU ya tiene ajustes de costeo por ventas en negativo.';
  }
  if (diferencia > 0 && hasPending) {
    return 'Hay salidas negativas pendientes en este SKU; el costo puede estar arrastrando provisionales o una recomposicion incompleta.';
  }
  if (diferencia > 0 && facturas <= 1) {
    return 'La desviacion viene de muy pocas compras; una sola factura alta puede estar dominando el promedio esperado.';
  }
  if (diferencia < 0) {
    return 'El costo actual quedo por debajo del costo de compras; revisa si hubo edicion manual o faltan compras en el historial visible.';
  }
  return 'La desviacion no apunta a una sola causa; conviene revisar el historial del SKU y la ultima compra aplicada.';
}

export function buildCostTrace(
  row: CostAuditRow,
  input: CostAuditInput,
  changeLog: CambioInventario[],
): CostTrace {
  // Just the record's side is normalized, so row.sku must already have that form, here and as the
  // key for the purchase facts.
  const isOfSku = ({ sku }: { sku: string }) => normalizeSkuKey(sku) === row.sku;
  const latest = purchaseFactsOf(input.allFacturasCompra).get(row.sku)?.latest;
  // Stays undefined without a purchase, so that the row's own ultimaFactura can step in below. A
  // purchase without number and id gives a dash.
  const latestNumber = latest && (latest.invoice.numeroFactura || latest.invoice.id || '-');
  const pending = input.pendingOutflows.filter(isOfSku);
  const adjustments = input.purchaseAdjustments.filter(isOfSku);
  const negativeStock = negativeStockOf(row.sku, input.catalogo);
  // Recorded outflows replace the negative stock and aren't added to it: outflows of 3 and 2 give
  // 5, even with the stock at -8. The notes further down keep the same preference.
  const pendingQty = pending.length
    ? sum(pending, ({ cantidadPendiente }) => cantidadPendiente)
    : negativeStock;

  const notes = [
    explain(row, {
      hasPending: pending.length > 0,
      hasAdjustments: adjustments.length > 0,
      negativeStock,
    }),
  ];
  if (latest) {
    notes.push(
      `Ultima compra detectada: ${latestNumber} con costo unitario ${formatCOP(latest.unitCost)} y ${formatDeviceCount(latest.quantity)} uds.`,
    );
  }
  if (adjustments.length) {
    const total = sum(adjustments, ({ ajusteTotal }) => ajusteTotal);
    notes.push(
      `Se encontraron ${adjustments.length} ajustes de costeo por compra para este SKU por ${formatCOP(total)} en total.`,
    );
  }
  if (pending.length) {
    notes.push(
      `Hay ${pending.length} salidas negativas pendientes con ${formatDeviceCount(pendingQty)} unidades por resolver.`,
    );
  } else if (negativeStock) {
    notes.push(
      `El stock actual sigue en ${formatDeviceCount(negativeStock)} unidades negativas desde inventario.`,
    );
  }

  const timeOf = ({ createdAt, fecha }: CambioInventario) =>
    readTimestampMillis(createdAt || fecha);
  // A logged change counts if its type contains COSTO in any case. The filter makes a new array,
  // so sorting in place leaves the caller's changeLog in its order. Without a purchase, latestCost
  // falls back to the expected cost.
  return {
    title:
      Math.abs(row.diferenciaPct) >= STRONG_DEVIATION ? 'Anomalia fuerte' : 'Anomalia moderada',
    summary: summarize(row),
    notes,
    latestFactura: latestNumber || row.ultimaFactura || '-',
    latestCost: latest?.unitCost ?? row.costoEsperado,
    pendingQty,
    adjustmentCount: adjustments.length,
    auditLogs: changeLog
      .filter(
        (change) =>
          isOfSku(change) &&
          String(change.tipoCambio ?? '')
            .toUpperCase()
            .includes('COSTO'),
      )
      .sort((a, b) => timeOf(b) - timeOf(a)),
  };
}
