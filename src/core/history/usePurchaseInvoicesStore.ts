import { type RefObject, useState } from 'react';
import {
  createHistoricalList,
  mergeChangedFirst,
  restoreTimestamps,
} from '@/core/history/historicalList';
import {
  getPurchaseInvoiceSortMillis,
  type HistoricalChange,
  type HistoricalDocument,
  type HistoricalDocuments,
  normalizePurchaseInvoice,
} from '@/core/history/historicalRecords';
import type { KeyedChange } from '@/core/lists/reconcileSortedList';
import { mapWithYields, sortByTimeDescChunked } from '@/core/lists/slicedWork';
import type { FacturaCompra } from '@/core/records/purchaseRecords';

/** Every operation that changes the list returns the list it published. */
export interface PurchaseInvoicesStore {
  facturasCompra: FacturaCompra[];
  /** Always the newest list, also while the screens still show the one before. */
  referenciaFacturasCompra: RefObject<FacturaCompra[]>;
  reemplazarFacturasCompra(list: FacturaCompra[]): void;
  restaurarFacturasCompraDesdeCache(list: FacturaCompra[]): FacturaCompra[];
  aplicarDocumentosFacturasCompra(documents: HistoricalDocuments): Promise<FacturaCompra[]>;
  aplicarCambiosFacturasCompra(changes: HistoricalChange[]): FacturaCompra[];
  eliminarFacturaCompraLocal(id: string): FacturaCompra[];
}

const toInvoice = ({ id, data }: HistoricalDocument) => normalizePurchaseInvoice({ ...data, id });

async function loadInvoices(documents: HistoricalDocuments): Promise<FacturaCompra[]> {
  const invoices = await mapWithYields(await documents, toInvoice);
  return sortByTimeDescChunked(invoices, getPurchaseInvoiceSortMillis);
}

function createInvoicesStore(
  show: (invoices: FacturaCompra[]) => void,
): Omit<PurchaseInvoicesStore, 'facturasCompra'> {
  const list = createHistoricalList<FacturaCompra>(show, mergeChangedFirst);
  return {
    referenciaFacturasCompra: list.reference,
    reemplazarFacturasCompra(invoices) {
      list.publish(invoices, 'soon');
    },
    restaurarFacturasCompraDesdeCache: (invoices) =>
      list.publish(restoreTimestamps(invoices), 'soon'),
    aplicarDocumentosFacturasCompra: (documents) => list.replaceWith(loadInvoices(documents)),
    aplicarCambiosFacturasCompra: (changes) =>
      list.apply(
        changes.map((change): KeyedChange<FacturaCompra> => {
          const { id, type } = change;
          return type === 'removed' ? { id, type } : { id, type, value: toInvoice(change) };
        }),
        'soon',
      ),
    eliminarFacturaCompraLocal: (id) => list.apply([{ id, type: 'removed' }], 'soon'),
  };
}

export function usePurchaseInvoicesStore(): PurchaseInvoicesStore {
  const [facturasCompra, showInvoices] = useState<FacturaCompra[]>([]);
  const [store] = useState(() => createInvoicesStore(showInvoices));
  return { ...store, facturasCompra };
}
