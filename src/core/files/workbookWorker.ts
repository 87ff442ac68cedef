// Writes a workbook beside the page, which stays free meanwhile.
import { type SheetContent, writeWorkbook } from '@/core/files/workbookContent';

const sheets = new Map<string, SheetContent>();

/** Gets the sheets in portions of their rows, and null behind the last. */
addEventListener('message', ({ data }: MessageEvent<SheetContent | null>) => {
  if (data) {
    const begun = sheets.get(data.name);
    if (begun) begun.cells.push(...data.cells);
    else sheets.set(data.name, data);
    return;
  }
  const content = writeWorkbook([...sheets.values()]);
  postMessage(content, { transfer: [content] });
});
