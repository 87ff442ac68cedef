/*
 * Gives the client list its current page, after an optional search. What the user asks for is kept
 * in one state, and a deferred copy of it drives the search and the paging, so typing stays quick
 * on long lists. The index of search texts is built apart from the search, which runs without it
 * until it is there.
 */
import { useDeferredValue, useState } from 'react';
import { type ClientIndex, findClients, indexClients } from '@/clients/list/clientSearch';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { type Page, pageOf } from '@/core/lists/pageOf';
import type { Cliente } from '@/core/records/cliente';

export const PAGE_SIZES = [20, 50, 100, 500];

export interface ClientPages extends Page<Cliente> {
  /** As typed; the rows follow when there is time. */
  search: string;
  /** The search that the rows stand for. */
  applied: string;
  /** Clients that the search finds, on all pages. */
  found: Cliente[];

  setSearch(search: string): void;
  setPage(page: number): void;
  setPageSize(pageSize: number): void;
}

const NO_INDEX: ClientIndex = new Map();

export function useClientPages(clientes: Cliente[]): ClientPages {
  const [wanted, setWanted] = useState({ search: '', page: 1, pageSize: 50 });
  const { search, page: wantedPage, pageSize } = useDeferredValue(wanted);
  const index = useSlicedResult((signal) => indexClients(clientes, signal));
  const searched = useSlicedResult(async (signal) => ({
    applied: search,
    found: await findClients(clientes, search, index ?? NO_INDEX, signal),
  }));
  // applied and found come from the same result, so they match even while a newer search runs. A
  // blank search shows the whole list without waiting.
  const { applied, found } =
    searched && search.trim() ? searched : { applied: '', found: clientes };

  return {
    search: wanted.search,
    applied,
    found,
    ...pageOf(found, wantedPage, pageSize),
    // Starts at page 1, because page 7 of the old rows may not exist among the new ones.
    setSearch: (text) => setWanted((current) => ({ ...current, search: text, page: 1 })),
    setPage: (next) => setWanted((current) => ({ ...current, page: next })),
    setPageSize: (size) => setWanted((current) => ({ ...current, pageSize: size, page: 1 })),
  };
}
