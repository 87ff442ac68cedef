import { useRef, useState } from 'react';
import { readSheet, type SheetRow } from '@/core/files/spreadsheet';
import { showErrorAlert } from '@/core/messages/alertService';

/**
 * Reads a chosen spreadsheet and hands over its rows; of two files chosen one after the other only the second counts.
 * `failure` is told when the file can't be read, or when `take` throws.
 */
export function useSheetReader(
  take: (rows: SheetRow[], headers: string[]) => void,
  failure: string,
) {
  const [isReading, setIsReading] = useState(false);
  const lastFile = useRef<File | null>(null);

  async function readFile(file: File) {
    lastFile.current = file;
    setIsReading(true);
    try {
      const { rows, headers } = await readSheet(file);
      if (lastFile.current === file) take(rows, headers);
    } catch (error) {
      console.error('[archivo]', error);
      if (lastFile.current === file) showErrorAlert(failure);
    }
    if (lastFile.current === file) setIsReading(false);
  }

  return { isReading, readFile };
}
