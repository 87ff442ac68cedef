import { listOf, recordOf } from '@/core/documents/fieldKinds';
import type { PurchaseLine } from '@/core/records/purchaseRecords';

/** The lines of a document of `facturas_compra`; `normalizePurchaseInvoice` reads the whole of it. */
export const readStoredPurchaseLines = listOf(
  recordOf<PurchaseLine>({
    id: 'text',
    sku: 'text',
    descripcion: 'text',
    precioUnitario: 'number',
    ivaPorcentaje: 'number',
    descuentoPorcentaje: 'number',
    cantidad: 'number',
    observaciones: 'text',
    encontrado: 'flag',
    qty: 'number',
    unidades: 'number',
    cantidadRecibida: 'number',
    precio: 'number',
    descuento: 'number',
    nombre: 'text',
    producto: 'text',
    presentacion: 'text',
    empaque: 'text',
    costoUnitario: 'number',
    costo: 'number',
    precioConIva: 'number',
    precioUnitarioConIva: 'number',
    costoConIva: 'number',
    unitCostWithTax: 'number',
    discountPct: 'number',
    discount: 'number',
    iva: 'number',
    porcentajeIva: 'number',
    ivaPct: 'number',
    taxRate: 'number',
  }),
);
