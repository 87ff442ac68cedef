import { type RefObject, useLayoutEffect, useRef } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readTabItem, writeTabItem } from '@/core/storage/tabStorage';
import { createFoldingHeader, listenForPulls, ROUTE_CONTAINER_CLASS } from './foldingHeader';

export interface RouteHeaderCollapseInput {
  listRef: RefObject<HTMLElement | null>;
  searchRef: RefObject<HTMLElement | null>;
  /** Rows that the search and the filters leave. */
  resultCount: number;
  scrollStorageKey: string;
  fillAvailableHeight: boolean;
}

function followList(list: HTMLElement, search: HTMLElement | null, storageKey: string) {
  const container = list.closest<HTMLElement>(`.${ROUTE_CONTAINER_CLASS}`);
  const header = createFoldingHeader(container);
  const listening = new AbortController();
  let lastOffset = 0;
  let saveFrame = 0;
  let restoreFrame = 0;
  let finish: ReturnType<typeof setTimeout> | undefined;
  const isSearching = () => document.activeElement === search;

  function save() {
    saveFrame = 0;
    writeTabItem(storageKey, String(list.scrollTop));
  }

  function moveTo(offset: number) {
    list.scrollTop = offset;
    lastOffset = list.scrollTop;
  }

  function onScroll() {
    const way = list.scrollTop - lastOffset;
    lastOffset = list.scrollTop;
    if (isSearching()) return;
    saveFrame ||= requestAnimationFrame(save);
    if (lastOffset <= 1 || way <= 0 || header.visibility() <= 0.02) return;
    clearTimeout(finish);
    if (header.pushAway(header.visibility(), way / 140)) {
      finish = setTimeout(() => header.show(0, true), 120);
    }
  }

  list.addEventListener('scroll', onScroll, { signal: listening.signal, passive: true });
  if (container) listenForPulls(container, list, header, listening.signal);

  return {
    header,
    scrollToTop() {
      cancelAnimationFrame(restoreFrame);
      moveTo(0);
      save();
    },
    restore() {
      cancelAnimationFrame(restoreFrame);
      const offset = isSearching() ? 0 : toFiniteNumber(readTabItem(storageKey));
      header.show(offset > 0 ? 0 : 1, false);
      if (offset <= 0) return;
      moveTo(offset);
      // Once more when the rows have their heights.
      restoreFrame = requestAnimationFrame(() => moveTo(offset));
    },
    stop() {
      listening.abort();
      cancelAnimationFrame(saveFrame);
      cancelAnimationFrame(restoreFrame);
      clearTimeout(finish);
      header.dispose();
      save();
    },
  };
}

/** Folds the headers above the list away while it scrolls, and keeps the list's place. */
export function useRouteHeaderCollapse(input: RouteHeaderCollapseInput) {
  const { listRef, searchRef, resultCount, scrollStorageKey, fillAvailableHeight } = input;
  const follower = useRef<ReturnType<typeof followList>>(null);

  // Before the list leaves the page: afterwards its offset reads 0.
  useLayoutEffect(() => {
    if (!listRef.current) return;
    follower.current = followList(listRef.current, searchRef.current, scrollStorageKey);
    return follower.current.stop;
  }, [listRef, searchRef, scrollStorageKey]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows change how far the list can scroll
  useLayoutEffect(() => {
    if (fillAvailableHeight) follower.current?.restore();
  }, [fillAvailableHeight, resultCount]);

  return {
    scrollToTop: () => follower.current?.scrollToTop(),
    onSearchSubmit() {
      follower.current?.scrollToTop();
      follower.current?.header.show(0, true);
    },
  };
}
