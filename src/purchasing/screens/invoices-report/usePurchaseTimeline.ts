/*
 * Holds which invoice has its timeline open, reads the payments linked to it from Firestore and
 * builds the steps from both. Until the payments arrive, an empty list stands in for them.
 */
import { collection, getDocs, query, where } from 'firebase/firestore';
import { useState } from 'react';
import { useRead } from '@/controls/useRead';
import { db } from '@/core/cloud/cloudClient';
import type { AdminUser } from '@/core/users/adminUsers';
import type { PurchaseReportInvoice } from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import {
  buildPurchaseTimeline,
  type LinkedPayment,
  type PurchaseTimelineStep,
} from '@/purchasing/screens/invoices-report/purchaseTimeline';

export interface PurchaseTimeline {
  /** "" while no timeline is open. */
  openInvoiceId: string;
  /** Oldest first. */
  steps: PurchaseTimelineStep[];
  loading: boolean;
  toggle(invoice: PurchaseReportInvoice): void;
}

/** Of an id in both collections the supplier payment counts. */
async function readLinkedPayments(invoiceId: string): Promise<LinkedPayment[]> {
  // The answers keep the order of the names, whichever arrives first. The Map lets a later entry
  // replace an earlier one, so this order is what makes the supplier payment win.
  const answers = await Promise.all(
    ['gastos_generales', 'pagos_proveedores'].map((name) =>
      getDocs(query(collection(db, name), where('facturaCompraId', '==', invoiceId))),
    ),
  );
  const byId = new Map(
    answers.flatMap(({ docs }) => docs).map((found) => [found.id, found.data()]),
  );
  // The id comes last so that the document's own id beats a stored field of that name.
  return [...byId].map(([id, fields]) => ({ ...fields, id }));
}

/** Reads once for each opening, and keeps the invoice as it was then. */
export function usePurchaseTimeline(adminUsers: AdminUser[]): PurchaseTimeline {
  const [{ invoice, turn }, setOpen] = useState<{
    invoice: PurchaseReportInvoice | null;
    turn: number;
  }>({ invoice: null, turn: 0 });
  const openInvoiceId = invoice?.id ?? '';
  // The turn is the key of the read, and null means no read. Opening, closing and reopening one
  // invoice gives turns 1, 2 and 3, so the reopening reads afresh.
  const payments = useRead(openInvoiceId ? String(turn) : null, () =>
    readLinkedPayments(openInvoiceId),
  );
  return {
    openInvoiceId,
    steps: invoice ? buildPurchaseTimeline(invoice, payments.data ?? [], adminUsers) : [],
    loading: payments.isLoading,
    toggle: (chosen) =>
      setOpen({ invoice: chosen.id === openInvoiceId ? null : chosen, turn: turn + 1 }),
  };
}
