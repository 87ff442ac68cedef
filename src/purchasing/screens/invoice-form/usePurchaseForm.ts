import { useEffect, useRef, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useTurnOfDay } from '@/controls/useWorkingDate';
import { newRequestId } from '@/core/documents/requestIds';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import {
  blankPurchaseForm,
  isLineComplete,
  loadPurchaseForm,
  type PurchaseFormState,
  purchaseFormSnapshot,
} from '@/purchasing/screens/invoice-form/purchaseFormState';
import {
  readInvoicePhoto,
  withPhotoReading,
} from '@/purchasing/screens/invoice-form/readInvoicePhoto';
import {
  mayEditInvoice,
  receivesGoods,
  submitPurchaseInvoice,
} from '@/purchasing/screens/invoice-form/submitPurchaseInvoice';
import type { SaveFacturaCompra } from '@/purchasing/services/useSavePurchaseInvoice';

interface PurchaseFormInput {
  invoice: FacturaCompra | null;
  catalogo: Producto[];
  saveFacturaCompra: SaveFacturaCompra;
  onSaved(): void;
}

export type PurchaseForm = ReturnType<typeof usePurchaseForm>;

/** The ids go with every press, so that a second try stores no second invoice. */
const openForm = (invoice: FacturaCompra | null, catalogo: Producto[]) => ({
  invoice,
  form: invoice ? loadPurchaseForm(invoice, catalogo) : blankPurchaseForm(new Date()),
  draftId: `FC-${Date.now()}`,
  saveId: newRequestId(),
});

function tellReadingFailure(error: unknown): void {
  showErrorAlert(
    error instanceof Error
      ? getErrorText(error).replace(/^firebase:\s*/i, '')
      : 'No fue posible analizar la factura.',
  );
}

export function usePurchaseForm(input: PurchaseFormInput) {
  const { invoice, catalogo, saveFacturaCompra, onSaved } = input;
  const { has } = usePermissions();
  const saving = useAction();
  const reading = useAction();
  const [opened, setOpened] = useState(() => openForm(invoice, catalogo));
  const [form, setForm] = useState(opened.form);
  const [error, setError] = useState('');
  const reopen = () => {
    const fresh = openForm(invoice, catalogo);
    setOpened(fresh);
    setForm(fresh.form);
    setError('');
  };
  if (opened.invoice !== invoice) reopen();
  const isChanged = purchaseFormSnapshot(form) !== purchaseFormSnapshot(opened.form);
  useTurnOfDay(() => {
    if (!invoice && !isChanged) reopen();
  });

  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const save = () =>
    saving.run(
      async () => {
        setError('');
        const { draftId, saveId } = opened;
        const submission = { form, facturaAEditar: invoice, draftId, saveId, has };
        const outcome = await submitPurchaseInvoice({ ...submission, saveFacturaCompra });
        // Who has gone to another screen meanwhile stays there.
        if (outcome !== 'saved' || !isShown.current) return;
        reopen();
        onSaved();
      },
      (failure) => setError(`Error crítico: ${getErrorText(failure)}`),
    );

  const scan = (file: File) =>
    reading.run(async () => {
      const found = await readInvoicePhoto(file);
      setForm((current) => withPhotoReading(current, found));
      showSuccessAlert(
        found.cached
          ? 'Factura recuperada del caché. Revisa los datos.'
          : 'Factura analizada. Revisa los datos antes de guardar.',
      );
    }, tellReadingFailure);

  return {
    values: form,
    change: (fields: Partial<PurchaseFormState>) =>
      setForm((current) => ({ ...current, ...fields })),
    isChanged,
    isComplete: form.lineas.every(isLineComplete),
    receivesGoods: receivesGoods(invoice, has),
    mayEdit: invoice !== null && mayEditInvoice(invoice, has),
    isSaving: saving.isBusy,
    isReading: reading.isBusy,
    error,
    save,
    scan,
  };
}
