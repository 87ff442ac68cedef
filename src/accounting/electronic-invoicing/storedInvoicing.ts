/*
 * Describes field by field how the stored link and invoice documents are read into typed records.
 * The services pass the raw data of a document through these readers, an invoice together with its
 * document's id.
 */
import type {
  AlegraNumberTemplate,
  AlegraTax,
  FacturaVentaElectronica,
  IntegracionAlegra,
} from '@/accounting/electronic-invoicing/alegraRecords';
import { createRecordReader, recordOf } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';

/**
 * Hands on the stored value alone, whatever further arguments a caller may give.
 */
const amount = (stored: unknown) => toFiniteNumber(stored);

/**
 * The flags isUsableNumbering tests aren't listed: choices are made among the provider's
 * numberings, and a linked one takes part by its id.
 */
const readNumbering = recordOf<AlegraNumberTemplate>({
  id: 'text',
  name: 'text',
  prefix: 'text',
  resolutionNumber: 'text',
  minInvoiceNumber: 'number',
  maxInvoiceNumber: 'number',
  nextInvoiceNumber: 'number',
  startDate: 'day',
  endDate: 'day',
});

export const readStoredLink = createRecordReader<IntegracionAlegra>({
  numberTemplate: readNumbering,
  supportDocumentNumberTemplate: readNumbering,
  tax: recordOf<AlegraTax>({ id: 'text' }),
});

export const readStoredInvoice = createRecordReader<FacturaVentaElectronica>(
  {
    id: 'text',
    createdAt: 'moment',
    estadoIntegracion: 'text',
    alegraId: 'text',
    numeroElectronico: 'text',
    remisionNumero: 'text',
    clienteId: 'text',
    clienteNombre: 'text',
    clienteNit: 'text',
    clienteContactoNombre: 'text',
    clienteNegocioNombre: 'text',
    total: amount,
    ivaTotal: amount,
  },
  { estadoIntegracion: '' },
);
