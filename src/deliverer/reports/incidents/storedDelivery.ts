/*
 * Turns raw delivery documents into typed records by giving a reader to each field, with a nested
 * reader for the lines. Quantities and prices go through toFiniteNumber, so the sums made from
 * them later work on numbers.
 */
import { createRecordReader, listOf, recordOf } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { LineaEntrega } from '@/core/records/registroEntrega';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { StoredDeliveryRecord } from '@/dispatch/delivery-rules/deliveryRecords';

const deliveryLine = recordOf<LineaEntrega>(
  {
    sku: 'text',
    nombre: 'text',
    cantidadSolicitada: toFiniteNumber,
    cantidadEntregada: toFiniteNumber,
    precio: toFiniteNumber,
    // Just a string counts as a cause. A number or null gives undefined instead of being turned
    // into text that would look like a cause code.
    causaNovedad: (cause) => (typeof cause === 'string' ? toTrimmedText(cause) : undefined),
  },
  {
    sku: '',
    nombre: '',
    cantidadSolicitada: 0,
    cantidadEntregada: 0,
    precio: 0,
    causaNovedad: 'OK',
  },
);

/** A document of `registros_entregas`, with its id. */
export const readStoredDelivery = createRecordReader<StoredDeliveryRecord>(
  {
    pedidoId: 'text',
    clienteId: 'text',
    clienteNombre: 'text',
    entregadorId: 'text',
    entregadorNombre: 'text',
    manifiestoId: 'text',
    estadoFinal: 'text',
    observaciones: 'text',
    fecha: 'moment',
    createdAt: 'moment',
    items: listOf(deliveryLine),
  },
  { items: [], observaciones: '' },
);
