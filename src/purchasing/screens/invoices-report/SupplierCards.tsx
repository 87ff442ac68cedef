/*
 * Shows one toggle button per supplier with the number of invoices and the total bought, and
 * renders nothing when there are no invoices. The sums are worked out anew from the invoices
 * passed in, and the parent owns the selection.
 */
import { ThumbsUp, TrendingUp, Trophy } from 'lucide-react';
import { formatCOP } from '@/core/formatting/money';
import type { PurchaseReportInvoice } from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import {
  summarizeSuppliers,
  supplierColorOf,
  volumeClassOf,
} from '@/purchasing/screens/invoices-report/supplierSummaries';
import styles from './SupplierCards.module.css';

export interface SupplierCardsProps {
  /** After the text and date filters, before the supplier filter. */
  invoices: PurchaseReportInvoice[];
  /** Supplier key, "" for all. */
  selectedProvider: string;
  /**
   * Gets the supplier's key on selecting and on deselecting alike; the parent compares it with the
   * current choice.
   */
  onToggle(provider: string): void;
}

const ICONS = { 'Alto volumen': Trophy, 'Buen volumen': ThumbsUp, 'En crecimiento': TrendingUp };

export function SupplierCards({ invoices, selectedProvider, onToggle }: SupplierCardsProps) {
  const summaries = summarizeSuppliers(invoices);
  if (!summaries.length) return null;
  // The column count is half the cards, rounded up: 5 suppliers give 3 columns.
  return (
    <div
      className={`fades-sideways ${styles.cards}`}
      style={{ '--columns': Math.ceil(summaries.length / 2) }}
    >
      {summaries.map((summary, place) => {
        // The summaries come largest first, so the place is a rank. A supplier coloured by place
        // can change colour when the filters reorder the cards.
        const { proveedor } = summary;
        const isSelected = proveedor === selectedProvider;
        const volume = volumeClassOf(summary);
        const Icon = ICONS[volume];
        return (
          <button
            key={proveedor}
            className={styles.card}
            type="button"
            aria-pressed={isSelected}
            title={`${isSelected ? 'Quitar filtro de' : 'Filtrar por'} ${proveedor}`}
            onClick={() => onToggle(proveedor)}
          >
            <span
              className={styles.tile}
              title={volume}
              style={{ background: supplierColorOf(proveedor, place) }}
            >
              <Icon aria-hidden="true" />
            </span>
            <span className={styles.name}>{proveedor}</span>
            <small className="muted">{summary.facturas} facturas</small>
            <b>{formatCOP(summary.totalComprado)}</b>
          </button>
        );
      })}
    </div>
  );
}
