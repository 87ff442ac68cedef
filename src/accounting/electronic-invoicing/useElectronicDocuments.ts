/*
 * Holds the state of a section with two tabs, sale invoices and support documents, along with the
 * company's linked resolution. Reads go through the documents cache, so what was read earlier can
 * be shown while a new read runs. Refreshing an invoice syncs it at the provider, then drops the
 * outdated read and the remembered link before both are read again.
 */
import { useState } from 'react';
import type {
  FacturaVentaElectronica,
  IntegracionAlegra,
} from '@/accounting/electronic-invoicing/alegraRecords';
import { syncElectronicSaleInvoice } from '@/accounting/electronic-invoicing/alegraServices';
import {
  cachedDocumentsOf,
  loadInvoices,
  loadLink,
  loadSupportDocuments,
  outdateInvoices,
  rememberLink,
} from '@/accounting/electronic-invoicing/electronicDocumentsCache';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';

export interface ElectronicDocumentsSectionProps {
  /** "" when the company's NIT isn't valid. */
  companyId: string;
  puedeVerFacturas: boolean;
  puedeVerSoportes: boolean;
  puedeSincronizar: boolean;
  puedeConfigurarResoluciones: boolean;
}

export type DocumentsTab = 'FACTURAS' | 'SOPORTES';

export function useElectronicDocuments(props: ElectronicDocumentsSectionProps) {
  const { companyId, puedeVerFacturas, puedeVerSoportes, puedeConfigurarResoluciones } = props;
  // Without either permission the invoices tab is opened, but its read stays off because keyIf
  // gives null.
  const [tab, setTab] = useState<DocumentsTab>(
    puedeVerFacturas || !puedeVerSoportes ? 'FACTURAS' : 'SOPORTES',
  );
  const [message, setMessage] = useState('');
  const [refreshedId, setRefreshedId] = useState('');
  const refresh = useAction();
  // Takes the fallback text first and returns the failure handler the reads and the action expect.
  const tell = (fallback: string) => (error: unknown) => setMessage(failureText(error, fallback));
  // Null stands for nothing to read, either for lack of permission or tab, or because there is no
  // valid company id.
  const keyIf = (isWanted: boolean) => (isWanted && companyId ? companyId : null);

  // Reading at each change of tab is cheap: loadLink answers from the cache once the link is
  // known.
  const link = useRead(
    keyIf(puedeVerFacturas || puedeVerSoportes || puedeConfigurarResoluciones),
    () => loadLink(companyId),
    { refreshOn: [tab], onFailure: tell('No fue posible cargar la resolución vinculada.') },
  );
  const invoices = useRead<FacturaVentaElectronica[]>(
    keyIf(tab === 'FACTURAS' && puedeVerFacturas),
    (_, show) => loadInvoices(companyId, show),
    { onFailure: tell('No fue posible cargar las facturas electrónicas.') },
  );
  const supports = useRead(
    keyIf(tab === 'SOPORTES' && puedeVerSoportes),
    () => loadSupportDocuments(companyId),
    { onFailure: tell('No fue posible cargar los documentos soporte.') },
  );

  const cached = cachedDocumentsOf(companyId);
  // Undefined means not read yet, null means read and not linked. `??` would mistake the null for
  // a missing answer and bring back the cached link.
  const configuracion = link.data === undefined ? cached.configuracion : link.data;
  const list = tab === 'FACTURAS' ? invoices : supports;

  return {
    tab,
    openTab(next: DocumentsTab) {
      if (next === tab) return;
      setTab(next);
      setMessage('');
      // While a refresh runs its id is kept, so its invoice is still marked when the user returns
      // to the tab.
      if (!refresh.isRunning()) setRefreshedId('');
    },
    message,
    configuracion,
    isLinkLoading: link.isLoading && configuracion === undefined,
    keepLink(next: IntegracionAlegra | null) {
      // Remembered before the retry, so that the read finds the new link in the cache.
      rememberLink(companyId, next);
      link.retry();
    },
    /** Undefined until they have been read once. */
    facturas: invoices.data ?? cached.facturas,
    documentosSoporte: supports.data ?? cached.documentosSoporte,
    isListLoading: list.isLoading,
    hasListFailed: list.failure !== '',
    readAgain() {
      setMessage('');
      // Reaches the service only if no link is remembered, for instance after a failed load; the
      // list is fetched again either way.
      link.retry();
      list.retry();
    },
    /** Until the list shows what came of it. */
    refreshingId: refresh.isBusy || invoices.isLoading ? refreshedId : '',
    refreshInvoice: (id: string) =>
      refresh.run(async () => {
        setRefreshedId(id);
        setMessage('');
        await syncElectronicSaleInvoice(id);
        // Has to come before the retry, which would otherwise join a read begun before the sync
        // and show the old state.
        outdateInvoices(companyId);
        invoices.retry();
        // An issued invoice has taken the resolution's next number.
        rememberLink(companyId, undefined);
        // The link was just set to undefined and not null, because loadLink takes null for an
        // answer and wouldn't read again.
        link.retry();
      }, tell('No fue posible actualizar la factura desde Alegra.')),
  };
}
