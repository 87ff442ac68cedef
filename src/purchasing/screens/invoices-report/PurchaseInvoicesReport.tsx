/*
 * Shows the purchase invoices with supplier cards, a search box, a date range, the table and the
 * payment dialog. The filters are one state object, restored from the tab's storage and written
 * back after a change. The list first passes the text and date filters, which feeds the cards, and
 * then the supplier filter, which feeds the table. View, edit and delete go out through the props,
 * while payment is handled here by keeping the chosen invoice in state until the dialog closes.
 */
import { CalendarDays, FileText } from 'lucide-react';
import { useDeferredValue, useEffect, useState } from 'react';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { EmptyState } from '@/controls/EmptyState';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { openSupplierPayment } from '@/purchasing/screens/invoices-report/openSupplierPayment';
import type { InvoiceActions } from '@/purchasing/screens/invoices-report/PurchaseInvoiceCells';
import { PurchaseInvoicesTable } from '@/purchasing/screens/invoices-report/PurchaseInvoicesTable';
import {
  type PurchaseReportInvoice,
  supplierKey,
} from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import {
  findInvoices,
  type ReportFilters,
  restoreReportFilters,
  storeReportFilters,
} from '@/purchasing/screens/invoices-report/reportFilters';
import { SupplierCards } from '@/purchasing/screens/invoices-report/SupplierCards';
import { SupplierPaymentDialog } from '@/purchasing/screens/invoices-report/SupplierPaymentDialog';
import { finishAbandonedCosting } from '@/purchasing/services/savePurchaseInvoice';
import styles from './PurchaseReport.module.css';

export interface PurchaseInvoicesReportProps {
  allFacturasCompra: FacturaCompra[];
  onViewFactura(invoice: FacturaCompra): void;
  onEditFactura(invoice: FacturaCompra): void;
  /** Asks, deletes and reports. */
  onDeleteFactura(id: string): void;
  /** For naming who paid and edited; without them the stored names are shown. */
  adminUsers?: AdminUser[];
}

/**
 * One shared array, so that a missing list of users keeps the same identity from render to render.
 */
const NO_USERS: AdminUser[] = [];

export function PurchaseInvoicesReport(props: PurchaseInvoicesReportProps) {
  const { allFacturasCompra, onViewFactura, onEditFactura, onDeleteFactura } = props;
  const { has, hasAny } = usePermissions();
  const mayCost = hasAny(['compras:editar', 'compras:recibir_mercancia']);
  // Picks up costing that was left unfinished, for users who may edit or receive. It runs on
  // mounting and again if the permission changes. A failure is only logged, so the list stays
  // usable.
  useEffect(() => {
    if (!mayCost) return;
    finishAbandonedCosting().catch((error) =>
      console.warn('[compras] Hay facturas con costos sin actualizar.', error),
    );
  }, [mayCost]);
  const isNarrow = useIsMobile(769);
  const [paying, setPaying] = useState<PurchaseReportInvoice | null>(null);
  // The function itself is passed, not its result, so storage is read for the initial state and
  // not again on later renders.
  const [filters, setFilters] = useState(restoreReportFilters);
  useEffect(() => storeReportFilters(filters), [filters]);
  // Merges into the current state, so two changes in one event, such as a start and an end day,
  // both survive. A search term that is not blank also clears the supplier, while typing just
  // spaces leaves it chosen.
  const change = (changed: Partial<ReportFilters>) =>
    setFilters((current) => ({ ...current, ...changed }));

  const { searchTerm, startDate, endDate, selectedProvider } = filters;
  // The input shows the typed text at once, while the filtering may lag behind it, which keeps
  // typing fluent on a long list.
  const searched = useDeferredValue(searchTerm);
  // The cards take this list, before the supplier filter. Given the narrower one, they would
  // shrink to the chosen supplier and leave no other to switch to.
  const found = findInvoices(allFacturasCompra, searched, startDate, endDate);
  const shown = selectedProvider
    ? found.filter((invoice) => supplierKey(invoice) === selectedProvider)
    : found;
  // Counts the unfiltered list. The table, with the date control in its heading, therefore stays
  // on screen when the filters match nothing, and the range can still be changed there.
  const hasInvoices = allFacturasCompra.length > 0;

  const actions: InvoiceActions = {
    view: onViewFactura,
    edit: onEditFactura,
    remove: ({ id }) => onDeleteFactura(id),
    // The dialog opens only if the check returns true; otherwise the && stops before the state is
    // set.
    pay: (invoice) => openSupplierPayment(invoice, has('compras:pagar')) && setPaying(invoice),
  };

  return (
    <div className="view-container layout-page">
      <ScreenHeader
        icon={<FileText aria-hidden="true" />}
        color="#10b981"
        title={isNarrow ? 'Listas de FC' : 'Lista Facturas de Compra'}
        subtitle="Gestiona compras registradas"
      />
      <SupplierCards
        invoices={found}
        selectedProvider={selectedProvider}
        onToggle={(key) => change({ selectedProvider: key === selectedProvider ? '' : key })}
      />
      <div className="search-bar">
        {selectedProvider && (
          <>
            <span className={`cut ${styles.filtered}`}>Filtrado por {selectedProvider}</span>
            <button
              className="btn small"
              type="button"
              onClick={() => change({ selectedProvider: '' })}
            >
              Ver todas
            </button>
          </>
        )}
        <input
          type="search"
          placeholder="Buscar"
          aria-label="Buscar proveedor o factura"
          value={searchTerm}
          onChange={({ target: { value } }) =>
            change({ searchTerm: value, ...(value.trim() !== '' && { selectedProvider: '' }) })
          }
        />
      </div>
      {hasInvoices && (
        <PurchaseInvoicesTable
          invoices={shown}
          actions={actions}
          adminUsers={props.adminUsers ?? NO_USERS}
          dateControl={
            <DateRangePickerButton
              ariaLabel="Filtrar por fecha de creación"
              buttonClassName="btn small reach"
              buttonContent={<CalendarDays aria-hidden="true" />}
              minWidth={32}
              active={Boolean(startDate || endDate)}
              start={startDate}
              end={endDate}
              onChangeStart={(day) => change({ startDate: day })}
              onChangeEnd={(day) => change({ endDate: day })}
            />
          }
        />
      )}
      {!shown.length && (
        <EmptyState
          list="purchases"
          icon={<span aria-hidden="true">🧾</span>}
          message="No hay facturas"
          hint={
            hasInvoices
              ? 'No se encontraron facturas con ese criterio.'
              : "Aún no hay facturas registradas. Cárgalas desde 'Mercancía'."
          }
        />
      )}
      {paying && <SupplierPaymentDialog invoice={paying} onClose={() => setPaying(null)} />}
    </div>
  );
}
