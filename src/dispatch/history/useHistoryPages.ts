/*
 * Joins the history feed, the filters and the page number of the control tower into what the
 * history list shows. Filters work on the loaded manifests alone, while the unfiltered list can
 * page beyond them and loads more on the way. The ids on the current page are reported back to the
 * tower after rendering.
 */
import { useEffect } from 'react';
import { pageOf } from '@/core/lists/pageOf';
import { useStableList } from '@/core/lists/useStableList';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { selectManifests, summarizeManifests } from '@/dispatch/history/manifestList';

const PAGE_SIZE = 3;

/** The manifests that search and day leave over, three at a time, and the figures above them. */
export function useHistoryPages() {
  const tower = useControlTower();
  const { history, historySearch, dateFilter, pendingHistoryPage, setVisibleManifestIds } = tower;
  const isFiltered = Boolean(historySearch.trim() || dateFilter);
  const listed = selectManifests(history.manifiestos, { search: historySearch, day: dateFilter });

  // Unfiltered, the feed's total counts manifests that aren't loaded yet, so their pages can be
  // reached too.
  const itemCount = isFiltered ? listed.length : Math.max(history.totalExacto, listed.length);
  const pages = Math.max(1, Math.ceil(itemCount / PAGE_SIZE));
  const { page, rows: shown } = pageOf(listed, tower.historyPage, PAGE_SIZE);

  const shownIds = useStableList(shown.map(({ id }) => id));
  useEffect(() => setVisibleManifestIds([...shownIds]), [setVisibleManifestIds, shownIds]);

  const goToPage = async (wanted: number) => {
    const target = Math.min(Math.max(1, wanted), pages);
    // A page change that is still loading blocks further ones.
    if (target === page || pendingHistoryPage !== null) return;
    // Page 3 needs 9 manifests; with 6 loaded, the feed is asked for 9 before the page turns.
    if (!isFiltered && listed.length < target * PAGE_SIZE) {
      tower.setPendingHistoryPage(target);
      // The feed tells of a failure; the page stays.
      const isLoaded = await history.asegurarCantidad(target * PAGE_SIZE).then(
        () => true,
        () => false,
      );
      // Cleared after a failure too, or the paging would stay blocked.
      tower.setPendingHistoryPage(null);
      if (!isLoaded) return;
    }
    tower.setHistoryPage(target);
  };

  return {
    summary: isFiltered ? summarizeManifests(listed) : history.resumen,
    /** The figures above the list aren't worked out yet. */
    isCounting: history.cargando,
    shown,
    page,
    pages,
    isLoading: history.cargando || history.cargandoMas || pendingHistoryPage !== null,
    error: history.error,
    goToPage,
  };
}
