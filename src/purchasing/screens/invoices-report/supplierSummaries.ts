/*
 * Groups the invoices by supplier key and rates and colours the resulting summaries for the cards.
 * The summaries come first; the class depends on their numbers, the colour on name and rank.
 */
import { toComparisonKey } from '@/purchasing/screens/invoice-form/purchaseLineLabel';
import {
  type PurchaseReportInvoice,
  supplierKey,
} from '@/purchasing/screens/invoices-report/purchaseReportInvoice';

export interface SupplierSummary {
  /** Supplier key. */
  proveedor: string;
  facturas: number;
  /** Pesos. */
  totalComprado: number;
}

export type VolumeClass = 'Alto volumen' | 'Buen volumen' | 'En crecimiento';

/** The main suppliers keep their colour, known by a fragment of their name. */
const supplierCardColors = [
  { fragment: 'altavega', color: '#e11d48' },
  { fragment: 'doravela', color: '#7e22ce' },
  { fragment: 'brumazul', color: '#ea580c' },
];
const COLORS_BY_PLACE = ['#2563eb', '#059669', '#7e22ce', '#0f766e'];

/** The largest first. */
export function summarizeSuppliers(invoices: readonly PurchaseReportInvoice[]): SupplierSummary[] {
  // An invoice adds 1 to the count and its total to the sum, whatever its state.
  const summaries = new Map<string, SupplierSummary>();
  for (const invoice of invoices) {
    const proveedor = supplierKey(invoice);
    const summary = summaries.get(proveedor) ?? { proveedor, facturas: 0, totalComprado: 0 };
    summary.facturas++;
    summary.totalComprado += invoice.total;
    summaries.set(proveedor, summary);
  }
  return [...summaries.values()].sort((a, b) => b.totalComprado - a.totalComprado);
}

export function volumeClassOf({ facturas, totalComprado }: SupplierSummary): VolumeClass {
  // Either limit is enough, and both include their own value. Three invoices worth 1,500,000
  // together miss this line but reach "Buen volumen" by amount.
  if (facturas >= 8 || totalComprado >= 3_000_000) return 'Alto volumen';
  return facturas >= 4 || totalComprado >= 1_200_000 ? 'Buen volumen' : 'En crecimiento';
}

export function supplierColorOf(supplier: string, place: number): string | undefined {
  const name = toComparisonKey(supplier);
  const known = supplierCardColors.find(({ fragment }) => name.includes(fragment));
  // Without a known fragment the palette repeats: place 5 gives 5 % 4 = 1, the second colour.
  return known?.color ?? COLORS_BY_PLACE[place % COLORS_BY_PLACE.length];
}
