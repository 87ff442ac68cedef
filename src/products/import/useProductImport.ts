import { use, useState } from 'react';
import { AwaitedListsContext, awaitedText } from '@/controls/app/awaitedLists';
import { useIsOpen } from '@/controls/useIsOpen';
import { useSheetReader } from '@/controls/useSheetReader';
import { describeFaultyRows } from '@/core/files/faultyRows';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { NAMELESS, type ProductImport, readProductRows } from '@/products/import/productImportRows';
import { type ImportTarget, uploadProducts } from '@/products/import/uploadProducts';

/** Milliseconds for which the finished import stays on screen. */
const CLOSING_PAUSE = 1000;

/** The sheet that was read and its way into the catalogue. */
export function useProductImport(target: ImportTarget, onBack: () => void) {
  const [sheet, setSheet] = useState<ProductImport | null>(null);
  /** Rows stored so far; null while nothing is sent. */
  const [progress, setProgress] = useState<number | null>(null);
  const isOpen = useIsOpen();
  const awaited = use(AwaitedListsContext);

  const { readFile } = useSheetReader((records) => {
    if (!records.length) {
      showErrorAlert('El archivo está vacío.');
      return;
    }
    const read = readProductRows(records);
    if (!read.rows.length) {
      showErrorAlert(
        read.faults.every(({ fault }) => fault === NAMELESS)
          ? 'No se encontraron columnas de SKU o Nombre válidas.'
          : describeFaultyRows(read.faults),
      );
      return;
    }
    setSheet(read);
    showSuccessAlert(`Archivo leído: ${records.length} filas detectadas.`);
  }, 'Error al leer el archivo. Verifique el formato.');

  async function upload() {
    if (!sheet || progress !== null) return;
    // Without the lists a price would stand under the name in the sheet alone, and the old one would go on selling.
    const missing = awaitedText(awaited, 'priceLists');
    if (missing) {
      showErrorAlert(missing);
      return;
    }
    setProgress(0);
    try {
      await uploadProducts(sheet.rows, target, setProgress);
    } catch (error) {
      console.error('[productos]', error);
      setProgress(null);
      showErrorAlert(`Error en Firestore batch. ${getErrorText(error)}`);
      return;
    }
    showSuccessAlert(`¡${sheet.rows.length} productos subidos en segundos!`);
    setTimeout(() => {
      if (isOpen.current) onBack();
    }, CLOSING_PAUSE);
  }

  return { sheet, progress, readFile, upload };
}
