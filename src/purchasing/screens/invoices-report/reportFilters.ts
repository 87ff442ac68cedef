/*
 * Keeps the report's filters in session storage and applies the text and date filters to the
 * invoices. The sorted, searchable form of the list is prepared apart from the filtering, so a new
 * search term needs only the cheap last step.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import { rememberForList } from '@/core/lists/rememberForList';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import {
  type PurchaseReportInvoice,
  toReportInvoice,
} from '@/purchasing/screens/invoices-report/purchaseReportInvoice';

/** "" is no filter. */
export interface ReportFilters {
  searchTerm: string;
  /** YYYY-MM-DD, both included. */
  startDate: string;
  endDate: string;
  selectedProvider: string;
}

/** Of the browser's tab, whoever is signed in. */
const STORAGE_KEY = 'compras_report_filters_v1';

/**
 * Nothing stored reads as an empty object. Broken JSON or blocked storage gives null, which the
 * caller turns into empty filters.
 */
function readStoredFilters(): unknown {
  try {
    return JSON.parse(sessionStorage.getItem(STORAGE_KEY) ?? '{}');
  } catch {
    return null;
  }
}

export function restoreReportFilters(): ReportFilters {
  const stored = readStoredFilters();
  // Stored data may have any shape, so a missing or falsy field becomes "" and anything else
  // becomes text.
  const text = (field: keyof ReportFilters) =>
    isRecord(stored) ? String(stored[field] || '') : '';
  return {
    searchTerm: text('searchTerm'),
    startDate: text('startDate'),
    endDate: text('endDate'),
    selectedProvider: text('selectedProvider'),
  };
}

export function storeReportFilters(filters: ReportFilters): void {
  try {
    sessionStorage.setItem(STORAGE_KEY, JSON.stringify(filters));
  } catch {
    // Without storage the filters last as long as the screen.
  }
}

const byText = new Intl.Collator().compare;

/**
 * Arguments are swapped in the comparison to put later dates first. The texts are joined by line
 * breaks, so a term cannot match across the end of one field and the start of the next.
 */
const newestFirst = rememberForList((invoices: readonly FacturaCompra[]) =>
  invoices
    .map(toReportInvoice)
    .sort((a, b) => byText(b.fechaCreacion, a.fechaCreacion))
    .map((invoice) => {
      const { proveedor, numeroFactura, numeroRemision, identificacionProveedor, id } = invoice;
      const texts = [proveedor, numeroFactura, numeroRemision, identificacionProveedor, id];
      return {
        invoice,
        text: texts.join('\n').toLowerCase(),
        day: invoice.fechaCreacion.slice(0, 10),
      };
    }),
);

/** After the text and date filters, the newest first. */
export function findInvoices(
  invoices: readonly FacturaCompra[],
  searchTerm: string,
  startDate: string,
  endDate: string,
): PurchaseReportInvoice[] {
  const wanted = searchTerm.trim().toLowerCase();
  // Days compare as text, which works for YYYY-MM-DD. With a start of 2026-05-02 and no end,
  // 2026-05-03 passes and 2026-05-01 does not. An invoice without a date passes only while no
  // range is set.
  const isInRange = (day: string) =>
    day ? day >= startDate && (!endDate || day <= endDate) : !startDate && !endDate;
  return newestFirst(invoices)
    .filter(({ text, day }) => text.includes(wanted) && isInRange(day))
    .map(({ invoice }) => invoice);
}
