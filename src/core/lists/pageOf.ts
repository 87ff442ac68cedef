export interface Page<T> {
  /** From 1. */
  page: number;
  pages: number;
  pageSize: number;
  /** Rows on all pages. */
  total: number;
  rows: T[];
}

/** The wanted page of a list, or its last one when the wanted one has gone with its rows. */
export function pageOf<T>(list: readonly T[], wantedPage: number, pageSize: number): Page<T> {
  const pages = Math.max(1, Math.ceil(list.length / pageSize));
  const page = Math.max(1, Math.min(wantedPage, pages));
  const rows = list.slice((page - 1) * pageSize, page * pageSize);
  return { page, pages, pageSize, total: list.length, rows };
}
