/*
 * Screen for a purchase invoice that is new, being edited or only viewed. `usePurchaseForm` holds
 * the values and does the saving; the header and the table get them from here, and changed lines
 * go back through `form.change`. The amounts are worked out from the lines on each render, so they
 * follow every edit. The save button for a new invoice stands below the totals, while the one for
 * an edit is among the actions in the header.
 */
import { useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import { formatCOP } from '@/core/formatting/money';
import type { Cliente } from '@/core/records/cliente';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import {
  PurchaseFormActions,
  type PurchaseFormMode,
} from '@/purchasing/screens/invoice-form/PurchaseFormActions';
import { PurchaseHeaderFields } from '@/purchasing/screens/invoice-form/PurchaseHeaderFields';
import { PurchaseLinesTable } from '@/purchasing/screens/invoice-form/PurchaseLinesTable';
import {
  computePurchaseFormTotals,
  totalToSave,
} from '@/purchasing/screens/invoice-form/purchaseFormTotals';
import { usePurchaseForm } from '@/purchasing/screens/invoice-form/usePurchaseForm';
import type { SaveFacturaCompra } from '@/purchasing/services/useSavePurchaseInvoice';
import styles from './PurchaseForm.module.css';

export interface MercanciaCargaProps {
  /** Null for a new purchase; another record reloads the form. */
  facturaAEditar: FacturaCompra | null;
  /**
   * Goes before `facturaAEditar`: when set, the screen is a view, whether or not there is an
   * invoice.
   */
  isReadOnly?: boolean;
  catalogo: Producto[];
  facturasCompra: FacturaCompra[];
  contactsSource: Cliente[];
  saveFacturaCompra: SaveFacturaCompra;
  onBack(): void;
  /** Leaves an edit, saved or not; `onBack` when not given. */
  onCancelEdit?(): void;
  /** From the read-only view to the edit of the same invoice. */
  onStartEdit?(): void;
}

const TITLES: Record<PurchaseFormMode, string> = {
  new: 'Factura de compra',
  edit: 'Editar factura de compra',
  view: 'Detalle factura de compra',
};

/**
 * A known invoice shows the number being typed, and its stored number while the field is blank.
 * With neither, the subtitle falls back to a general text.
 */
function subtitleOf(invoice: FacturaCompra | null, typedNumber: string): string {
  if (!invoice) return 'Ingreso de mercancía';
  const number = typedNumber.trim() || invoice.numeroFactura;
  return number ? `Nº ${number}` : 'Compra a proveedor';
}

export function MercanciaCarga(props: MercanciaCargaProps) {
  const { facturaAEditar: invoice, catalogo, saveFacturaCompra, onBack } = props;
  const mode = props.isReadOnly ? 'view' : invoice ? 'edit' : 'new';
  // `onCancelEdit` counts in edit mode alone; a view or a new purchase is left through `onBack`,
  // even when both are given.
  const leave = (mode === 'edit' && props.onCancelEdit) || onBack;
  // Leaving is also what follows a save, so a saved edit and a cancelled one end up in the same
  // place.
  const form = usePurchaseForm({ invoice, catalogo, saveFacturaCompra, onSaved: leave });
  // A count and not a flag: each press gives the header a new value, so a second request is a
  // change as well.
  const [supplierRequests, setSupplierRequests] = useState(0);
  const { lineas, numeroFactura } = form.values;
  // Fields are locked during a save too, so that the screen can't drift away from what is being
  // stored.
  const isLocked = mode === 'view' || form.isSaving;
  // Gives the subtotal, discount and VAT rows. The last row takes its amount from `totalToSave`,
  // which also looks at the invoice, so a change to one calculation doesn't reach the other.
  const totals = computePurchaseFormTotals(lineas);

  return (
    <div className="view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="MERCANCIA_CARGA" />}
        color="#E11D48"
        title={TITLES[mode]}
        subtitle={subtitleOf(invoice, numeroFactura)}
      />
      <PurchaseHeaderFields
        form={form}
        contacts={props.contactsSource}
        disabled={isLocked}
        supplierRequests={supplierRequests}
      >
        <PurchaseFormActions
          mode={mode}
          form={form}
          onCreateSupplier={() => setSupplierRequests(supplierRequests + 1)}
          onLeave={leave}
          onStartEdit={props.onStartEdit ?? onBack}
        />
      </PurchaseHeaderFields>
      <PurchaseLinesTable
        lineas={lineas}
        catalogo={catalogo}
        facturasCompra={props.facturasCompra}
        disabled={isLocked}
        onChange={(changed) => form.change({ lineas: changed })}
      />
      <div className={styles.closing}>
        <dl className={`facts ${styles.panel}`}>
          <div>
            <dt>Subtotal</dt>
            <dd>{formatCOP(totals.subtotal)}</dd>
          </div>
          <div>
            <dt>Descuento</dt>
            <dd>{formatCOP(totals.descuento)}</dd>
          </div>
          <div>
            <dt>IVA</dt>
            <dd>{formatCOP(totals.iva)}</dd>
          </div>
          <div className="sum">
            <dt>Total</dt>
            <dd>{formatCOP(totalToSave(lineas, invoice))}</dd>
          </div>
        </dl>
        {form.error && (
          <p className="notice error" role="alert">
            ERROR: {form.error}
          </p>
        )}
        {mode === 'new' && (
          <button
            className="btn primary whole"
            type="button"
            disabled={form.isSaving || !form.isComplete}
            onClick={form.save}
          >
            {form.receivesGoods ? 'Cargar mercancía' : 'Guardar factura'}
          </button>
        )}
      </div>
    </div>
  );
}
