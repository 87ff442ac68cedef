import { useEffect, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import {
  type ExpenseReceiptExtraction,
  readReceipt,
} from '@/finance/expenses/terminal/expenseReceipt';
import { prepareReceiptPhoto } from '@/finance/expenses/terminal/receiptPhoto';

export interface Receipt {
  photo: File;
  previewUrl: string;
  reading?: ExpenseReceiptExtraction;
}

const tellOr = (fallback: string) => (error: unknown) =>
  showErrorAlert(error instanceof Error && error.message ? getErrorText(error) : fallback);

/** The photo that goes with the next expense, and what was read from it. */
export function useReceipt(onRead: (reading: ExpenseReceiptExtraction) => void) {
  const [receipt, setReceipt] = useState<Receipt | null>(null);
  const preparing = useAction();
  const analysing = useAction();

  const previewUrl = receipt?.previewUrl;
  useEffect(() => {
    if (previewUrl) return () => URL.revokeObjectURL(previewUrl);
  }, [previewUrl]);

  const attach = (file: File) =>
    preparing.run(async () => {
      const photo = await prepareReceiptPhoto(file);
      if (typeof photo === 'string') showWarningAlert(photo);
      else setReceipt({ photo, previewUrl: URL.createObjectURL(photo) });
    }, tellOr('No fue posible preparar la imagen.'));

  const analyse = () =>
    analysing.run(async () => {
      if (!receipt) return;
      const reading = await readReceipt(receipt.photo);
      setReceipt({ ...receipt, reading });
      onRead(reading);
      showSuccessAlert(
        reading.cached
          ? 'Comprobante recuperado del caché. Revisa los datos.'
          : 'Comprobante analizado. Revisa los datos antes de guardar.',
      );
    }, tellOr('No fue posible analizar el comprobante.'));

  return {
    receipt,
    isAnalysing: analysing.isBusy,
    isBusy: preparing.isBusy || analysing.isBusy,
    attach,
    analyse,
    remove: () => setReceipt(null),
  };
}
