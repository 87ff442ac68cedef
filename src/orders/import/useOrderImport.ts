/*
 * Holds the state of the import screen: the parsed lines and the progress of sending them.
 * `readFile` replaces the lines with those of a new file, and `send` passes the valid ones to
 * `onProcessFullBatch`. After a partial failure the orders already sent are taken out, so that
 * sending again continues with the rest.
 */
import { useState } from 'react';
import { useIsOpen } from '@/controls/useIsOpen';
import { useSheetReader } from '@/controls/useSheetReader';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { OrderImportError } from '@/core/services/orderServices';
import type { OrderImportViewProps } from '@/orders/import/OrderImportView';
import type { OrderImportLine } from '@/orders/import/orderImportRecords';
import { parseOrderImportRows } from '@/orders/import/orderImportSheet';

/** Milliseconds for which the finished import stays on screen. */
const CLOSING_PAUSE = 1000;

/** The lines without those of the first orders, in the sequence in which their numbers appear. */
function withoutSentOrders(lines: OrderImportLine[], sentCount: number): OrderImportLine[] {
  // Only valid lines were sent, so only their numbers count. With P-1, P-2, P-1, P-3 and two
  // orders sent, the lines of P-3 remain.
  const numbers = new Set(
    lines.filter((line) => line._isValid).map(({ numero_pedido }) => numero_pedido),
  );
  const sent = new Set([...numbers].slice(0, sentCount));
  // Faulty lines stay even if their order was sent, since they weren't part of it.
  return lines.filter((line) => !line._isValid || !sent.has(line.numero_pedido));
}

/** The sheet that was read and its way to the server. */
export function useOrderImport({
  onBack,
  existingProducts,
  onProcessFullBatch,
}: OrderImportViewProps) {
  const [lines, setLines] = useState<OrderImportLine[]>([]);
  /** Percent; null while nothing is sent. */
  const [progress, setProgress] = useState<number | null>(null);
  const isOpen = useIsOpen();

  const { isReading, readFile } = useSheetReader((rows) => {
    const parsed = parseOrderImportRows(rows, existingProducts);
    // Returns before `setLines`, so lines from an earlier file stay.
    if (parsed.length === 0) {
      showErrorAlert('El archivo parece estar vacío o no tiene columnas válidas.');
      return;
    }
    setLines(parsed);
    // `readOrders` has already warned about the empty catalogue, and no line can be valid without
    // one.
    if (existingProducts.length === 0) return;
    const valid = parsed.filter((line) => line._isValid).length;
    if (valid === 0) showErrorAlert('No se encontraron items válidos.');
    else showSuccessAlert(`Análisis completo: ${valid} items listos.`);
  }, 'Error al leer el archivo.');

  function readOrders(file: File) {
    if (existingProducts.length === 0) {
      showWarningAlert(
        "Advertencia: No hay base de datos de productos cargada. Se procesará el Excel pero todos los productos saldrán como 'NO ENCONTRADO'.",
      );
    }
    void readFile(file);
  }

  async function send() {
    setProgress(0);
    try {
      await onProcessFullBatch(
        lines.filter((line) => line._isValid),
        setProgress,
      );
    } catch (error) {
      // Must happen before another attempt, or the first orders would be sent twice.
      if (error instanceof OrderImportError) setLines(withoutSentOrders(lines, error.sentCount));
      setProgress(null);
      showErrorAlert(
        (error instanceof Error && error.message) || 'Error crítico durante la carga.',
      );
      return;
    }
    showSuccessAlert('Proceso completado al 100%.');
    setTimeout(() => {
      // Read when the timer fires: the user may have left the screen during the pause, and
      // `onBack` would then come too late.
      if (isOpen.current) onBack();
    }, CLOSING_PAUSE);
  }

  return { lines, isReading, progress, readFile: readOrders, send };
}
