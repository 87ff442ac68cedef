import { createRecordReader } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { CosteoAjusteCompra, CosteoSalidaNegativa } from '@/core/records/purchaseRecords';

export const readNegativeOutflow = createRecordReader<CosteoSalidaNegativa>(
  {
    facturaNum: 'text',
    pedidoId: 'text',
    producto: 'text',
    sku: 'text',
    presentacion: 'text',
    estado: 'text',
    origen: 'text',
    cantidadPendiente: toFiniteNumber,
    cantidadResuelta: toFiniteNumber,
    costoProvisionalUnitario: toFiniteNumber,
  },
  { cantidadPendiente: 0, cantidadResuelta: 0, costoProvisionalUnitario: 0 },
);

export const readPurchaseAdjustment = createRecordReader<CosteoAjusteCompra>(
  {
    numeroFactura: 'text',
    facturaCompraId: 'text',
    proveedor: 'text',
    pedidoId: 'text',
    manifiestoId: 'text',
    sku: 'text',
    cantidad: toFiniteNumber,
    costoProvisionalUnitario: toFiniteNumber,
    costoRealUnitario: toFiniteNumber,
    ajusteTotal: toFiniteNumber,
  },
  { cantidad: 0, costoProvisionalUnitario: 0, costoRealUnitario: 0, ajusteTotal: 0 },
);
