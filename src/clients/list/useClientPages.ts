import { useDeferredValue, useEffect, useState } from 'react';
import { type ClientIndex, findClients, indexClients } from '@/clients/list/clientSearch';
import type { Cliente } from '@/clients/record/cliente';

export const PAGE_SIZES = [20, 50, 100, 500];

export interface ClientPages {
  /** As typed; the rows follow when there is time. */
  search: string;
  /** Clients that the search finds, on all pages. */
  found: Cliente[];
  /** Those of the page. */
  rows: Cliente[];
  page: number;
  pages: number;
  pageSize: number;
  setSearch(search: string): void;
  setPage(page: number): void;
  setPageSize(pageSize: number): void;
}

const NO_INDEX: ClientIndex = new Map();

export function useClientPages(clientes: Cliente[]): ClientPages {
  const [wanted, setWanted] = useState({ search: '', page: 1, pageSize: 50 });
  const { search, page: wantedPage, pageSize } = useDeferredValue(wanted);
  const [index, setIndex] = useState(NO_INDEX);
  useEffect(() => {
    const gone = new AbortController();
    void indexClients(clientes, gone.signal).then((ready) => ready && setIndex(ready));
    return () => gone.abort();
  }, [clientes]);

  const found = findClients(clientes, search, index);
  const pages = Math.max(1, Math.ceil(found.length / pageSize));
  // The last page may have gone with its clients.
  const page = Math.min(wantedPage, pages);
  return {
    search: wanted.search,
    found,
    rows: found.slice((page - 1) * pageSize, page * pageSize),
    page,
    pages,
    pageSize,
    setSearch: (text) => setWanted((current) => ({ ...current, search: text, page: 1 })),
    setPage: (next) => setWanted((current) => ({ ...current, page: next })),
    setPageSize: (size) => setWanted((current) => ({ ...current, pageSize: size, page: 1 })),
  };
}
