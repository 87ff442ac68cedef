/*
 * Declares how stored audit documents become typed records: each reader maps field names to the
 * kind of value expected, and nested lists are described the same way. Some readers also give
 * fallback values for fields that may be missing. No rules are applied here; choosing between
 * overlapping fields, such as the several names of an actor, is left to the code that uses the
 * records.
 */
import { createRecordReader, listOf, recordOf } from '@/core/documents/fieldKinds';
import type { LineaEntrega, RegistroEntrega } from '@/core/records/registroEntrega';
import type {
  AuditoriaEdicionFactura,
  CambioItemFactura,
} from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';
import type { ManualChange } from '@/intelligence/audit-log/manual-changes/manualChanges';
import type { StoredMovement } from '@/intelligence/audit-log/movements/movementRecords';

export const AUDIT_TRAIL = 'auditoria_ediciones_factura';

/**
 * The three fallbacks are empty texts, so those fields can be used as text without a check. The
 * other fields have no fallback here.
 */
export const readManualChange = createRecordReader<ManualChange>(
  {
    sku: 'text',
    producto: 'text',
    presentacion: 'text',
    tipoCambio: 'text',
    valorAnterior: 'number',
    valorNuevo: 'number',
    usuario: 'text',
    usuarioId: 'text',
    detalle: 'text',
    fecha: 'moment',
    createdAt: 'moment',
  },
  { sku: '', producto: '', tipoCambio: '' },
);

/**
 * The fields for a person are kept side by side because they don't weigh the same: actorNombre
 * names who acted, while usuario alone does not.
 */
export const readAuditEntry = createRecordReader<AuditoriaEdicionFactura>({
  pedidoId: 'text',
  createdAt: 'moment',
  eventoTipo: 'text',
  tipoEvento: 'text',
  origen: 'text',
  accion: 'text',
  itemChanges: listOf(
    recordOf<CambioItemFactura>({
      sku: 'text',
      nombre: 'text',
      presentacion: 'text',
      pres: 'text',
      accion: 'text',
      qtyAntes: 'number',
      qtyDespues: 'number',
      deltaQty: 'number',
    }),
  ),
  totalAntes: 'number',
  totalDespues: 'number',
  actorNombre: 'text',
  actorId: 'text',
  usuarioEditorNombre: 'text',
  usuarioEditor: 'text',
  usuarioEditorId: 'text',
  updatedByNombre: 'text',
  updatedBy: 'text',
  updatedById: 'text',
  usuario: 'text',
  facturaNum: 'text',
  clienteNombre: 'text',
  estadoAntes: 'text',
  estadoDespues: 'text',
  detalleGestion: 'text',
});

/**
 * The empty list lets a partial delivery be summed up even when its lines were not stored. Three
 * moments are read because the timeline falls back from createdAt to fecha and then to updatedAt.
 */
export const readDelivery = createRecordReader<RegistroEntrega>(
  {
    pedidoId: 'text',
    estadoFinal: 'text',
    entregadorId: 'text',
    entregadorNombre: 'text',
    observaciones: 'text',
    items: listOf(
      recordOf<LineaEntrega>({ cantidadSolicitada: 'number', cantidadEntregada: 'number' }),
    ),
    fecha: 'moment',
    createdAt: 'moment',
    updatedAt: 'moment',
  },
  { items: [] },
);

/**
 * No fallbacks are given, so code that reads a movement must allow for absent fields.
 */
export const readStoredMovement = createRecordReader<StoredMovement>({
  tipo: 'text',
  tipoCambio: 'text',
  origen: 'text',
  sku: 'text',
  producto: 'text',
  presentacion: 'text',
  cantidad: 'number',
  valorAnterior: 'number',
  valorNuevo: 'number',
  facturaNum: 'text',
  pedidoId: 'text',
  referencia: 'text',
  usuario: 'text',
  usuarioId: 'text',
  detalle: 'text',
  movementKey: 'text',
  fecha: 'moment',
  createdAt: 'moment',
});
