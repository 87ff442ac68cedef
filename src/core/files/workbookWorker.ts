// Writes a workbook beside the page, which stays free meanwhile.
import { type SheetContent, writeWorkbook } from '@/core/files/workbookContent';

addEventListener('message', ({ data }: MessageEvent<SheetContent[]>) => {
  const content = writeWorkbook(data);
  postMessage(content, { transfer: [content] });
});
