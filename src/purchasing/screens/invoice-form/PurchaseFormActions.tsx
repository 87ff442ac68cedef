/*
 * Buttons in the header of the purchase form, chosen by mode. A view offers closing and, with the
 * right to edit, the step to the edit; the other modes offer scanning a photo of the invoice, and
 * an edit also saving and cancelling. Nothing is stored here: the state of the form decides what
 * is enabled, and the clicks go to the form or to the parent.
 */
import { Pencil, Plus, ScanLine, X } from 'lucide-react';
import { useRef } from 'react';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { PurchaseForm } from '@/purchasing/screens/invoice-form/usePurchaseForm';

export type PurchaseFormMode = 'new' | 'edit' | 'view';

interface PurchaseFormActionsProps {
  mode: PurchaseFormMode;
  form: PurchaseForm;
  onCreateSupplier(): void;
  onLeave(): void;
  onStartEdit(): void;
}

/**
 * Receiving goods is asked first because it allows a save even when no field was changed, just as
 * the save button's `disabled` does.
 */
function saveTitle({ receivesGoods, isChanged }: PurchaseForm): string {
  if (receivesGoods) return 'Recibir mercancía';
  return isChanged ? 'Guardar cambios de la factura' : 'No hay cambios para guardar';
}

export function PurchaseFormActions(props: PurchaseFormActionsProps) {
  const { mode, form, onLeave } = props;
  const isPhone = useIsMobile();
  const picker = useRef<HTMLInputElement>(null);

  // Stands after the hooks, since React needs the same hooks on each render, also when the mode
  // changes from view to edit.
  if (mode === 'view') {
    return (
      <>
        <button
          className="btn small"
          type="button"
          title="Cerrar y volver a la lista"
          onClick={onLeave}
        >
          <X aria-hidden="true" />
        </button>
        {form.mayEdit && (
          <button
            className="btn small primary"
            type="button"
            title="Editar factura de compra"
            onClick={props.onStartEdit}
          >
            <Pencil aria-hidden="true" />
            Editar factura
          </button>
        )}
      </>
    );
  }

  // A new invoice gets no save button here, as the screen shows its own below the totals.
  return (
    <>
      {isPhone && (
        <button
          className="btn small"
          type="button"
          title="Crear proveedor"
          disabled={form.isSaving}
          onClick={props.onCreateSupplier}
        >
          <Plus aria-hidden="true" />
        </button>
      )}
      <button
        className="btn small"
        type="button"
        aria-label="Escanear factura"
        title={form.isReading ? 'Analizando factura...' : 'Escanear factura (OCR)'}
        disabled={form.isSaving || form.isReading}
        onClick={() => picker.current?.click()}
      >
        <ScanLine aria-hidden="true" />
        {mode === 'new' && (form.isReading ? 'Analizando factura...' : 'Escanear factura')}
      </button>
      <input
        ref={picker}
        hidden
        type="file"
        accept="image/jpeg,image/png,image/webp"
        onChange={({ target }) => {
          // Has to be read before the value is cleared, which also empties the input's file list.
          const file = target.files?.[0];
          // The same photo can be chosen again.
          target.value = '';
          // No file means that nothing was chosen. The scan isn't awaited; its progress shows
          // through `form.isReading`.
          if (file) void form.scan(file);
        }}
      />
      {mode === 'edit' && (
        <>
          <button
            className="btn small primary"
            type="button"
            title={saveTitle(form)}
            disabled={form.isSaving || !form.isComplete || !(form.isChanged || form.receivesGoods)}
            onClick={form.save}
          >
            Guardar
          </button>
          <button
            className="btn small"
            type="button"
            title="Cancelar edición sin guardar cambios"
            disabled={form.isSaving}
            onClick={onLeave}
          >
            Cancelar
          </button>
        </>
      )}
    </>
  );
}
