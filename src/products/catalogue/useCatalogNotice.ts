import { useEffect, useState } from 'react';

export interface CatalogNotice {
  message: string;
  kind: 'success' | 'error';
}

/** Milliseconds. */
const SHOWN_FOR = 4000;

/** The message at the top of the screen; a new one replaces it. */
export function useCatalogNotice() {
  const [notice, setNotice] = useState<CatalogNotice | null>(null);
  useEffect(() => {
    if (!notice) return;
    const timer = setTimeout(() => setNotice(null), SHOWN_FOR);
    return () => clearTimeout(timer);
  }, [notice]);
  const notify = (message: string, kind: CatalogNotice['kind'] = 'success') =>
    setNotice({ message, kind });
  return { notice, notify, dismiss: () => setNotice(null) };
}
