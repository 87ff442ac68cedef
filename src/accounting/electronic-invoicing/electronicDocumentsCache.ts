import type {
  DocumentoSoporteAlegra,
  FacturaVentaElectronica,
  IntegracionAlegra,
} from '@/accounting/electronic-invoicing/alegraRecords';
import {
  getAlegraIntegration,
  listAlegraSupportDocuments,
  listElectronicSaleInvoices,
} from '@/accounting/electronic-invoicing/alegraServices';
import { enrichOrdersWithClientNames } from '@/accounting/electronic-invoicing/clientNames';
import { tenantSourceKey } from '@/core/live/sharedSources';

/** What was last read of a company; a part is absent until then. */
interface CachedDocuments {
  configuracion?: IntegracionAlegra | null;
  facturas?: FacturaVentaElectronica[];
  documentosSoporte?: DocumentoSoporteAlegra[];
  /** Loads that overlap share it. */
  pendingInvoices?: Promise<FacturaVentaElectronica[]>;
}

const electronicDocumentsCache = new Map<string, CachedDocuments>();

/** Kept for the life of the page, apart for each user. */
export function cachedDocumentsOf(companyId: string): CachedDocuments {
  const key = tenantSourceKey(`:${companyId}`);
  const cached = electronicDocumentsCache.get(key) ?? {};
  electronicDocumentsCache.set(key, cached);
  return cached;
}

export function rememberLink(companyId: string, link: IntegracionAlegra | null | undefined): void {
  cachedDocumentsOf(companyId).configuracion = link;
}

/** Read once; afterwards only the company's own changes replace it. */
export async function loadLink(companyId: string): Promise<IntegracionAlegra | null> {
  const cached = cachedDocumentsOf(companyId);
  if (cached.configuracion === undefined) {
    cached.configuracion = await getAlegraIntegration(companyId);
  }
  return cached.configuracion;
}

/** After a change: a read that began before it is no longer shared. */
export function outdateInvoices(companyId: string): void {
  cachedDocumentsOf(companyId).pendingInvoices = undefined;
}

/** At the first read `onRows` gets the invoices before their clients' names are complete; later that would flicker. */
export async function loadInvoices(
  companyId: string,
  onRows: (rows: FacturaVentaElectronica[]) => void,
): Promise<FacturaVentaElectronica[]> {
  const cached = cachedDocumentsOf(companyId);
  const read = cached.pendingInvoices ?? listElectronicSaleInvoices(companyId);
  cached.pendingInvoices = read;
  const rows = await read.finally(() => {
    if (cached.pendingInvoices === read) cached.pendingInvoices = undefined;
  });
  if (!cached.facturas) onRows(rows);
  cached.facturas = await enrichOrdersWithClientNames(rows);
  return cached.facturas;
}

export async function loadSupportDocuments(companyId: string): Promise<DocumentoSoporteAlegra[]> {
  const cached = cachedDocumentsOf(companyId);
  cached.documentosSoporte = await listAlegraSupportDocuments(companyId);
  return cached.documentosSoporte;
}
