import { utils, write } from '@e965/xlsx';

export interface SheetContent {
  name: string;
  /** The header row first; null leaves a cell empty. */
  cells: (string | number | boolean | Date | null)[][];
  /** Column widths in characters. */
  widths?: number[];
}

/** The bytes of an .xlsx workbook; takes seconds for thousands of rows. */
export function writeWorkbook(sheets: readonly SheetContent[]): ArrayBuffer {
  const workbook = utils.book_new();
  for (const { name, cells, widths } of sheets) {
    const sheet = utils.aoa_to_sheet(cells, { dense: true });
    if (widths) sheet['!cols'] = widths.map((wch) => ({ wch }));
    utils.book_append_sheet(workbook, sheet, name);
  }
  return write(workbook, { type: 'array', bookType: 'xlsx', compression: true });
}
