/*
 * Turns a stored purchase invoice into the form the report works with, and holds the two small
 * rules on supplier and state that its screens share.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import {
  type FacturaCompra,
  type PurchaseLine,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';

/** An invoice with the defaults that the report shows; view and edit hand it on. */
export type PurchaseReportInvoice = FacturaCompra & { items: PurchaseLine[] };

/**
 * Spreads into a new object, so the stored record keeps its gaps.
 */
export function toReportInvoice(invoice: FacturaCompra): PurchaseReportInvoice {
  return {
    ...invoice,
    proveedor: invoice.proveedor || 'Sin Proveedor',
    numeroFactura: invoice.numeroFactura || 'S/N',
    fechaCreacion: invoice.fechaCreacion ?? '',
    total: toFiniteNumber(invoice.total),
    items: readPurchaseLines(invoice),
    estado: invoice.estado || 'PENDIENTE',
    creadoPor: invoice.creadoPor || invoice.updatedBy || 'Sistema',
  };
}

/**
 * Trimmed, so "Acme " and "Acme" count as one supplier.
 */
export const supplierKey = (invoice: PurchaseReportInvoice): string => invoice.proveedor.trim();

export const isPayable = ({ estado }: PurchaseReportInvoice): boolean =>
  ['PENDIENTE', 'PARCIAL'].includes(estado.toUpperCase());
