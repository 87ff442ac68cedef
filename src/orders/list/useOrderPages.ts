import { useState } from 'react';
import type { Cliente } from '@/clients/record/cliente';
import type { OrderFilters } from '@/orders/list/orderSearch';
import type { Pedido } from '@/orders/record/orderRecord';

export const PAGE_SIZES = [50, 100, 200, 500, 1000];
const PHONE_PAGE_SIZE = 20;
const DESK_PAGE_SIZE = 50;

/** What the reader was looking at when the page was turned; anything else begins on page 1 again. */
export interface PagedView {
  pedidos: Pedido[];
  clientes: Cliente[];
  applied: OrderFilters;
}

export interface OrderPages {
  /** From 1. */
  page: number;
  pages: number;
  pageSize: number;
  rows: Pedido[];
  setPage(page: number): void;
  setPageSize(pageSize: number): void;
}

export function useOrderPages(
  filtered: Pedido[],
  { pedidos, clientes, applied }: PagedView,
  isPhone: boolean,
): OrderPages {
  const [pageSize, setPageSize] = useState(isPhone ? PHONE_PAGE_SIZE : DESK_PAGE_SIZE);
  const [turned, setTurned] = useState({ page: 1, pedidos, clientes, applied });
  const isSameView =
    turned.pedidos === pedidos && turned.clientes === clientes && turned.applied === applied;

  const pages = Math.max(1, Math.ceil(filtered.length / pageSize));
  const page = isSameView ? Math.min(turned.page, pages) : 1;
  const setPage = (next: number) => setTurned({ page: next, pedidos, clientes, applied });
  return {
    page,
    pages,
    pageSize,
    rows: filtered.slice((page - 1) * pageSize, page * pageSize),
    setPage,
    setPageSize(size) {
      setPageSize(size);
      setPage(1);
    },
  };
}
