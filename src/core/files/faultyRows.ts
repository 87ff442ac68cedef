import type { SheetRow } from '@/core/files/spreadsheet';

/** A row that an import leaves out. */
export interface FaultyRow {
  /** As `sheetRowNumber` gives it. */
  row: number;
  fault: string;
}

const MOST_NAMED = 10;

/** The row's number in the spreadsheet program, where empty rows count; `place` is its place among those that were read. */
export const sheetRowNumber = (row: SheetRow, place: number): number =>
  // The library leaves the row's index on the record.
  Number(Reflect.get(row, '__rowNum__') ?? place + 1) + 1;

/** One sentence that names the first rows; "" without any. */
export function describeFaultyRows(faults: readonly FaultyRow[]): string {
  if (!faults.length) return '';
  const named = faults.slice(0, MOST_NAMED).map(({ row, fault }) => `fila ${row} (${fault})`);
  const others = faults.length - named.length;
  const start =
    faults.length === 1 ? '1 fila no se cargará' : `${faults.length} filas no se cargarán`;
  return `${start}: ${named.join(', ')}${others ? ` y ${others} más` : ''}.`;
}
