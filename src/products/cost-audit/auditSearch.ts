/*
 * Applies the audit's search text and date range at two stages: to outflows and adjustments before
 * the costs are calculated, and to the finished rows afterwards. Both stages share one text test,
 * each over its own fields.
 */
import { type AuditRange, isInAuditRange } from '@/products/cost-audit/auditDates';
import {
  type CostAuditInput,
  type CostAuditRow,
  recordTime,
} from '@/products/cost-audit/expectedCosts';

interface AuditFilter {
  search: string;
  range: AuditRange;
}

/**
 * The fields are joined with spaces, so a search can run across neighbours: "a1 leche" finds SKU
 * A1 with the product Leche. A missing field counts as empty text, and an empty search lets
 * everything through.
 */
const contains = (fields: readonly unknown[], search: string) =>
  !search || fields.join(' ').toLowerCase().includes(search.toLowerCase());

/** Records without a readable date are left out. */
export function filterCostRecords<T extends Omit<CostAuditInput, 'catalogo' | 'allFacturasCompra'>>(
  { pendingOutflows, purchaseAdjustments }: T,
  { search, range }: AuditFilter,
) {
  return {
    pendingOutflows: pendingOutflows.filter(
      (record) =>
        contains(
          [
            record.sku,
            record.producto,
            record.facturaNum,
            record.pedidoId,
            record.estado,
            record.origen,
          ],
          search,
        ) && isInAuditRange(recordTime(record), range),
    ),
    purchaseAdjustments: purchaseAdjustments.filter(
      (record) =>
        contains(
          [
            record.sku,
            record.numeroFactura,
            record.facturaCompraId,
            record.pedidoId,
            record.proveedor,
          ],
          search,
        ) && isInAuditRange(recordTime(record), range),
    ),
  };
}

/** With a range only rows that are dated inside it. */
export const filterAuditRows = (rows: CostAuditRow[], { search, range }: AuditFilter) =>
  rows.filter(
    ({ sku, nombre, presentacion, ultimaFactura, ultimaFecha }) =>
      contains([sku, nombre, presentacion, ultimaFactura], search) &&
      (!range.start || isInAuditRange(ultimaFecha, range)),
  );
