import { useState } from 'react';
import { type Page, pageOf } from '@/core/lists/pageOf';
import { useStableList } from '@/core/lists/useStableList';

/** Fits the props of `Pager`. */
export interface Pages<T> extends Page<T> {
  onPage(page: number): void;
  /** Begins on page 1 again. */
  onPageSize(pageSize: number): void;
}

/** A list in pages. It begins on page 1 again when one of `view` changes: the search text, a filter. */
export function usePages<T>(
  list: readonly T[],
  firstPageSize: number,
  view: readonly unknown[] = [],
): Pages<T> {
  const [pageSize, setPageSize] = useState(firstPageSize);
  const shown = useStableList([pageSize, ...view]);
  const [turned, setTurned] = useState({ page: 1, shown });
  return {
    ...pageOf(list, turned.shown === shown ? turned.page : 1, pageSize),
    onPage: (page) => setTurned({ page, shown }),
    onPageSize: setPageSize,
  };
}
