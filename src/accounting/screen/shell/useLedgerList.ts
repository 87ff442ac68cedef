import { failureText } from '@/accounting/screen/shell/accountingTexts';
import { useRead } from '@/controls/useRead';

export interface LedgerList<T> {
  list: T[];
  /** It has arrived, or isn't wanted. */
  isReady: boolean;
  /** "" unless the last read failed. */
  failure: string;
  retry(): void;
  /** Reads again and replaces the list; a failure also goes to the caller. */
  reload(): Promise<void>;
}

type ListReader<T> = (companyId: string) => Promise<T[]>;

const NONE: never[] = [];

async function readAfterCache<T>(
  companyId: string,
  readCached: ListReader<T>,
  read: ListReader<T>,
  showMeanwhile: (list: T[]) => void,
) {
  const cached = await readCached(companyId);
  // An empty cache must not hide what the server is about to send.
  if (cached.length > 0) showMeanwhile(cached);
  return read(companyId).catch((error) => {
    throw new Error(failureText(error, 'No fue posible actualizar la información contable.'));
  });
}

/** The periods or the accounts of a company, first as the device holds them; none for the id "". */
export function useLedgerList<T>(
  companyId: string,
  readCached: ListReader<T>,
  read: ListReader<T>,
): LedgerList<T> {
  const { data, failure, retry, change } = useRead<T[]>(companyId || null, (_, showMeanwhile) =>
    readAfterCache(companyId, readCached, read, showMeanwhile),
  );
  const reload = async () => {
    if (!companyId) return;
    const list = await read(companyId).catch((error) => {
      // The list on show is out of date: a second try mends it or says so.
      retry();
      throw error;
    });
    change(() => list);
  };
  return { list: data ?? NONE, isReady: !companyId || data !== undefined, failure, retry, reload };
}
