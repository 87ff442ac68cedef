import { addDays } from '@/core/calendar/calendarDates';
import { callPhotoReader } from '@/core/files/photoReader';
import type { PurchaseFormState } from '@/purchasing/screens/invoice-form/purchaseFormState';

export interface InvoicePhotoReading {
  proveedor?: string;
  nit?: string;
  numeroFactura?: string;
  /** YYYY-MM-DD. */
  fecha?: string;
  /** Answered from an earlier reading. */
  cached?: boolean;
}

export const readInvoicePhoto = (file: File): Promise<InvoicePhotoReading> =>
  callPhotoReader('extractPurchaseInvoice', file);

/** A chosen contact keeps its name and NIT, and a date that no calendar has is passed over. */
export function withPhotoReading(
  form: PurchaseFormState,
  { proveedor, nit, numeroFactura, fecha }: InvoicePhotoReading,
): PurchaseFormState {
  const supplier = !form.proveedorContactoId && {
    proveedor: proveedor || form.proveedor,
    identificacionProveedor: nit || form.identificacionProveedor,
  };
  return {
    ...form,
    ...supplier,
    numeroFactura: numeroFactura || form.numeroFactura,
    fechaCreacion: fecha && addDays(fecha, 0) === fecha ? fecha : form.fechaCreacion,
  };
}
