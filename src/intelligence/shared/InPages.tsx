import type { ReactNode } from 'react';
import { Pager } from '@/controls/Pager';
import { usePages } from '@/controls/usePages';

export interface InPagesProps<T> {
  list: readonly T[];
  /** `first` is the place of the page's first row in the list. */
  children(rows: readonly T[], first: number): ReactNode;
}

const PAGE_SIZE = 100;

/** A list of a section that may run to thousands of rows; a short one has no pager. */
export function InPages<T>({ list, children }: InPagesProps<T>) {
  const pages = usePages(list, PAGE_SIZE);
  return (
    <>
      {children(pages.rows, (pages.page - 1) * PAGE_SIZE)}
      {list.length > PAGE_SIZE ? (
        <Pager
          {...pages}
          onPage={(page, button) => {
            pages.onPage(page);
            button.closest('section')?.scrollIntoView();
          }}
        />
      ) : null}
    </>
  );
}
