import { collection, doc, getDoc, getDocs, orderBy, query, where } from 'firebase/firestore';
import type {
  AlegraMasters,
  DocumentoSoporteAlegra,
  FacturaVentaElectronica,
  IntegracionAlegra,
} from '@/accounting/electronic-invoicing/alegraRecords';
import {
  readStoredInvoice,
  readStoredLink,
} from '@/accounting/electronic-invoicing/storedInvoicing';
import { db } from '@/core/cloud/cloudClient';
import { callFunction } from '@/core/documents/callables';

/** Null when the company isn't linked to the provider. */
export async function getAlegraIntegration(companyId: string): Promise<IntegracionAlegra | null> {
  const link = await getDoc(doc(db, 'integraciones_alegra', companyId));
  return link.exists() ? readStoredLink(link.data()) : null;
}

/** Newest first. */
export async function listElectronicSaleInvoices(
  companyId: string,
): Promise<FacturaVentaElectronica[]> {
  const { docs } = await getDocs(
    query(
      collection(db, 'facturas_venta_electronicas'),
      where('companyId', '==', companyId),
      orderBy('createdAt', 'desc'),
    ),
  );
  return docs.map((invoice) => readStoredInvoice({ id: invoice.id, ...invoice.data() }));
}

export function getAlegraMasters(companyId: string): Promise<AlegraMasters> {
  return callFunction('obtenerMaestrosAlegra', { companyId });
}

export async function listAlegraSupportDocuments(
  companyId: string,
): Promise<DocumentoSoporteAlegra[]> {
  const { documentos } = await callFunction<{ documentos: DocumentoSoporteAlegra[] }>(
    'listarDocumentosSoporteAlegra',
    { companyId },
  );
  return documentos;
}

/** An id of "" leaves that link alone; read the link again afterwards. */
export function saveAlegraConfiguration(
  companyId: string,
  numberTemplateId: string,
  supportDocumentNumberTemplateId: string,
  taxId: string,
): Promise<unknown> {
  return callFunction('guardarConfiguracionAlegra', {
    companyId,
    numberTemplateId,
    supportDocumentNumberTemplateId,
    taxId,
  });
}

export interface SaleInvoiceDraftLine {
  /** Trimmed, upper case; one entry per SKU. */
  sku: string;
  /** Above 0. */
  cantidad: number;
}

/** Prepares an order's invoice at the provider. An answer without `alegraId` is a failure. */
export function createAlegraSaleInvoiceDraft(
  companyId: string,
  pedidoId: string,
  lineas: SaleInvoiceDraftLine[],
  requestId: string,
): Promise<{ alegraId?: string }> {
  return callFunction('crearBorradorFacturaVentaAlegra', {
    companyId,
    pedidoId,
    lineas,
    requestId,
  });
}

/** Read the list again afterwards. */
export function syncElectronicSaleInvoice(facturaId: string): Promise<unknown> {
  return callFunction('sincronizarFacturaVentaAlegra', { facturaId });
}
