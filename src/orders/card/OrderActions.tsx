/*
 * Draws the row of buttons that closes an order, in one form for the field and one for an
 * administrative host. `FieldActions` hands its props whole to `chooseButtons`, which picks one of
 * three sets, and the chosen set calls back to the parent. No state is kept here: what is locked,
 * busy or worth saving is worked out by the parent and arrives as flags.
 */
import { FileText, Printer } from 'lucide-react';
import type { ReactNode } from 'react';
import styles from '@/orders/card/OrderInvoiceCard.module.css';
import { TapButton } from '@/orders/card/TapButton';

export interface FieldActionsProps {
  isEditingFactura: boolean;
  isOrdenLocked: boolean;
  /**
   * Disables the save button and takes its icon away, so that `saveLabel` stands alone while the
   * work runs.
   */
  isBusy: boolean;
  saveLabel: string;
  /** False: the order is worth nothing. */
  canSave: boolean;
  /** A no-sale is recorded for the client, and yet there are lines. */
  hasRefusedToday: boolean;
  /**
   * Not enough by itself: the print button also needs `onPrint`.
   */
  canPrint: boolean;
  onSave(): void;
  onUpdate(): Promise<void> | void;
  onEdit?(): void;
  onCancel?(): void;
  onPrint?(): void;
  /** Absent once the day's visit is done. */
  onNoSale?(): void;
}

/** What the people in the field do with the order. */
export function FieldActions(props: FieldActionsProps) {
  return (
    <>
      {props.hasRefusedToday && (
        <p className={`notice ${styles.warning}`} role="alert">
          Este cliente tiene una 'No Venta' registrada hoy. No le puedes facturar. Contacta al
          administrador si necesitas crear un pedido.
        </p>
      )}
      <ActionRow>{chooseButtons(props)}</ActionRow>
    </>
  );
}

/**
 * The lock counts only for an order being edited. Without `isEditingFactura` the sale buttons come
 * up even if `isOrdenLocked` is true; with it, a locked order gets edit and print, an unlocked one
 * cancel and update.
 */
function chooseButtons(props: FieldActionsProps): ReactNode {
  if (!props.isEditingFactura) return <SaleButtons {...props} />;
  return props.isOrdenLocked ? <SavedOrderButtons {...props} /> : <EditButtons {...props} />;
}

function SaleButtons({ onNoSale, onSave, isBusy, canSave, saveLabel }: FieldActionsProps) {
  return (
    <>
      {onNoSale && (
        <TapButton className="btn" onTap={onNoSale}>
          No Venta
        </TapButton>
      )}
      <TapButton className="btn success-alt" disabled={!canSave || isBusy} onTap={onSave}>
        {!isBusy && <FileText aria-hidden="true" />}
        {saveLabel}
      </TapButton>
    </>
  );
}

function EditButtons({ onCancel, onUpdate }: FieldActionsProps) {
  return (
    <>
      <button className="btn" type="button" onClick={() => onCancel?.()}>
        CANCELAR
      </button>
      <button className="btn success-alt" type="button" onClick={() => void onUpdate()}>
        ACTUALIZAR FACTURA
      </button>
    </>
  );
}

/**
 * Printing is left out unless it can be done, while the edit button is drawn even without
 * `onEdit`, and its click then does nothing.
 */
function SavedOrderButtons({ onEdit, onPrint, canPrint }: FieldActionsProps) {
  return (
    <>
      <button className="btn primary" type="button" onClick={() => onEdit?.()}>
        EDITAR
      </button>
      {onPrint && canPrint && (
        <button
          className={`btn ${styles.print}`}
          type="button"
          aria-label="Imprimir factura"
          title="Imprimir factura"
          onClick={() => onPrint()}
        >
          <Printer aria-hidden="true" />
        </button>
      )}
    </>
  );
}

export interface AdminActionsProps {
  saveLabel: string;
  /**
   * There is no `isBusy` among these props, so the parent must count a running save in here.
   */
  canSave: boolean;
  onSave(): void;
  onCancel?(): void;
}

/** For an administrative host without buttons of its own. */
export function AdminActions({ saveLabel, canSave, onSave, onCancel }: AdminActionsProps) {
  // Cancel is drawn only when there is a handler for it, unlike in `EditButtons`.
  return (
    <ActionRow>
      {onCancel && (
        <button className="btn" type="button" onClick={() => onCancel()}>
          CANCELAR
        </button>
      )}
      <TapButton className="btn success-alt" disabled={!canSave} onTap={onSave}>
        {saveLabel}
      </TapButton>
    </ActionRow>
  );
}

/**
 * A `const` may stand below the components that use it, because they read it when they are drawn,
 * after the whole module has run.
 */
const ActionRow = ({ children }: { children: ReactNode }) => (
  <div className={styles.actions}>{children}</div>
);
