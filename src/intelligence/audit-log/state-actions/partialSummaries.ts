/*
 * Sums up a partial delivery in one line, from either an approval's changes or the deliverer's
 * report. Both are brought to ordered and taken units per line, and `summarize` does the counting.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { requestedUnits } from '@/core/records/orderReadings';
import type { LineaEntregada } from '@/core/records/orderRecord';
import type { CambioItemFactura } from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';

/** Null when no units were ordered. */
function summarize(title: string, lines: { ordered: number; taken: unknown }[]): string | null {
  const counted = lines.filter(({ ordered }) => ordered > 0);
  if (counted.length === 0) return null;
  let total = 0;
  let delivered = 0;
  for (const { ordered, taken } of counted) {
    total += ordered;
    // Held between 0 and the units ordered, so the return is never negative. With 10 and 4 ordered
    // and 6 and 9 taken, it reads "Entregado 10 de 14 | Devolucion 4 | SKUs 2".
    delivered += Math.min(Math.max(toFiniteNumber(taken), 0), ordered);
  }
  return `${title}: Entregado ${delivered} de ${total} | Devolucion ${total - delivered} | SKUs ${counted.length}`;
}

/** An approval lists only the lines that came short. */
export const summarizeApprovedPartial = (changes: readonly CambioItemFactura[] = []) =>
  summarize(
    'Parcial aprobado',
    changes.map((line) => ({ ordered: toFiniteNumber(line.qtyAntes), taken: line.qtyDespues })),
  );

/** From all the lines that the deliverer reported. */
export const summarizeReportedPartial = (items: readonly LineaEntregada[]) =>
  summarize(
    'Parcial reportado',
    items.map((line) => ({ ordered: requestedUnits(line), taken: line.cantidadEntregada })),
  );
