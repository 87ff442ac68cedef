/*
 * Builds the view of an order's electronic invoice from the fields on the order, and turns that
 * view into the steps shown for its progress. Amounts become finite numbers on the way, and the
 * authority's status is normalised only when the steps are made.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/core/records/orderRecord';
import type { DocumentoElectronico } from '@/orders/card/electronicInvoice';

/** The electronic invoice of an order; undefined while it has none. */
export function readElectronicDocument(
  order: Pedido | undefined,
): DocumentoElectronico | undefined {
  // The invoice number alone decides whether there is an invoice; other electronic fields without
  // it are ignored.
  if (!order?.facturaElectronicaNumeroPrincipal) return undefined;
  return {
    numero: order.facturaElectronicaNumeroPrincipal,
    remision: order.facturaNum || order.id,
    baseTotal: toFiniteNumber(order.facturaElectronicaBaseTotal),
    ivaTotal: toFiniteNumber(order.facturaElectronicaIvaTotal),
    total: toFiniteNumber(order.facturaElectronicaTotal || order.total),
    cufe: order.facturaElectronicaCufe,
    estadoDian: order.facturaElectronicaEstadoDian,
    proveedorTecnologico: order.facturaElectronicaProveedorTecnologico || 'Alegra',
    pdfUrl: order.facturaElectronicaPdf,
    moneda: 'COP',
    tipoOperacion: 'Estándar',
    formaPago: 'Contado',
    medioPago: 'Efectivo',
  };
}

export interface TrackingStep {
  name: string;
  detail: string;
  state: 'pending' | 'complete' | 'observed' | 'rejected';
}

/**
 * Expects a status already trimmed and in capitals, as trackInvoice passes it; a missing or blank
 * one arrives as '' and is pending. Rejection is tested first, so it wins over observations.
 */
function authorityStep(status: string): TrackingStep {
  const name = 'Estado DIAN';
  if (!status) return { name, detail: 'PENDIENTE', state: 'pending' };
  if (status.includes('REJECTED')) return { name, detail: 'RECHAZADA', state: 'rejected' };
  return status.includes('WITH_OBSERVATIONS')
    ? { name, detail: 'APROBADO CON OBSERVACIONES', state: 'observed' }
    : { name, detail: 'APROBADA', state: 'complete' };
}

/** How far the invoice has come: with the tax authority, with the client, and on the whole. */
export function trackInvoice({ estadoDian, formaPago }: DocumentoElectronico): TrackingStep[] {
  // readElectronicDocument sets 'Contado' on its documents, so for those the last step is complete
  // whatever the authority's status.
  const isPaid = formaPago === 'Contado';
  return [
    authorityStep(estadoDian?.trim().toUpperCase() ?? ''),
    { name: 'Envío de factura al cliente', detail: 'PENDIENTE', state: 'pending' },
    {
      name: 'Estado de factura',
      detail: isPaid ? 'FINALIZADA' : 'PENDIENTE',
      state: isPaid ? 'complete' : 'pending',
    },
  ];
}
