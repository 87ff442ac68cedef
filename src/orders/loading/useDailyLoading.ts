import { useDeferredValue, useState } from 'react';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { indexProductsBySku } from '@/orders/card/productSearch';
import type { CargueDiarioProps } from '@/orders/loading/CargueDiario';
import {
  ALL_SELLERS,
  groupByCategory,
  type LoadingOrder,
  listLoadingRows,
  listMunicipalities,
  listSellers,
  ordersOfMunicipalities,
  ordersOfRange,
  ordersOfSeller,
  searchRows,
  sortRows,
  summarizeLoading,
} from '@/orders/loading/loadingList';
import { downloadDetail, downloadTotals } from '@/orders/loading/loadingWorkbooks';

const NO_MARKS: ReadonlySet<string> = new Set();

interface Filters {
  start: string;
  end: string;
  seller: string;
  /** None means all. */
  municipalities: readonly string[];
  /** What is typed to find a seller or a municipality in their lists. */
  sellerSearch: string;
  municipalitySearch: string;
  search: string;
  order: LoadingOrder;
}

const NO_CHOICE = {
  seller: ALL_SELLERS,
  municipalities: [],
  sellerSearch: '',
  municipalitySearch: '',
};

function startFilters(): Filters {
  const today = todayLocalISODate();
  return {
    start: today,
    end: today,
    ...NO_CHOICE,
    search: '',
    order: 'categoria',
  };
}

/** Adds to the set, or takes out what is in it already. */
function toggled(set: ReadonlySet<string>, value: string): Set<string> {
  const changed = new Set(set);
  if (!changed.delete(value)) changed.add(value);
  return changed;
}

/** The loading list of the chosen days, and what has been ticked off. */
export function useDailyLoading({ allPedidos, catalogo }: CargueDiarioProps) {
  const [filters, setFilters] = useState(startFilters);
  /** They outlive every filter but the range. */
  const [marks, setMarks] = useState(NO_MARKS);
  const { start, end, seller, municipalities, order } = filters;
  const search = useDeferredValue(filters.search);
  /** Blocks close whenever the rows may have changed. */
  const rowsComeFrom = [allPedidos, catalogo, start, end, seller, municipalities, search, order];
  const [opened, setOpened] = useState({ categories: NO_MARKS, rowsComeFrom });

  // Each step on its own, and behind the last hook, so that it is only repeated when something of it has changed.
  const products = indexProductsBySku(catalogo);
  const ofRange = ordersOfRange(allPedidos, { start, end });
  const sellers = listSellers(ofRange);
  const municipalityOptions = listMunicipalities(ofRange);
  const ofSeller = ordersOfSeller(ofRange, seller);
  const orders = ordersOfMunicipalities(ofSeller, municipalities);
  const consolidated = listLoadingRows(orders, products);
  const rows = sortRows(searchRows(consolidated, search), order);
  const blocks = groupByCategory(order === 'categoria' ? rows : []);
  const summary = summarizeLoading(ofSeller.length, rows, marks);

  const isStillSo = rowsComeFrom.every((source, place) => source === opened.rowsComeFrom[place]);
  const openCategories = isStillSo ? opened.categories : NO_MARKS;
  const openBlocks = (categories: ReadonlySet<string>) => setOpened({ categories, rowsComeFrom });

  const change = (changed: Partial<Filters>) => setFilters((held) => ({ ...held, ...changed }));
  const content = { orders, products, range: { start, end } };

  return {
    filters,
    marks,
    sellers,
    municipalityOptions,
    rows,
    blocks,
    summary,
    openCategories,
    change,
    clearChoice: () => change(NO_CHOICE),
    changeStart(day: string) {
      change({ start: day, seller: ALL_SELLERS });
      setMarks(NO_MARKS);
    },
    changeEnd(day: string) {
      change({ end: day });
      setMarks(NO_MARKS);
    },

    toggleMark: (mark: string) => setMarks((held) => toggled(held, mark)),
    areAllMarked: rows.length > 0 && rows.every(({ mark }) => marks.has(mark)),
    /** Marks or unmarks the rows of the list, those of closed blocks too. */
    markAll(isMarked: boolean) {
      const listed = new Set(rows.map(({ mark }) => mark));
      setMarks((held) => {
        const others = [...held].filter((mark) => !listed.has(mark));
        return new Set(isMarked ? [...others, ...listed] : others);
      });
    },

    toggleBlock: (category: string) => openBlocks(toggled(openCategories, category)),
    toggleAllBlocks: () =>
      openBlocks(
        openCategories.size ? NO_MARKS : new Set(blocks.map(({ categoria }) => categoria)),
      ),

    exportDetail: () => downloadDetail(content),
    exportTotals: () => downloadTotals(content),
  };
}

export type DailyLoading = ReturnType<typeof useDailyLoading>;
