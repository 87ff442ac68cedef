import { Funnel } from 'lucide-react';
import { startTransition, type UIEvent, useEffect, useRef, useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { useRowsInSteps } from '@/controls/useRowsInSteps';
import type { Cliente } from '@/core/records/cliente';
import { foldText } from '@/core/text/foldText';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { PendingRouteVisit } from '@/seller/route-edits/pendingRouteVisits';
import { BarrioFilterDialog } from './BarrioFilterDialog';
import { PendingVisitsPanel } from './PendingVisitsPanel';
import styles from './RouteClientList.module.css';
import { RouteClientRow, type RouteRowHandlers } from './RouteClientRow';
import { RouteSearchInput } from './RouteSearchInput';
import { keepBarrios, keepSearch, recallBarrios, recallSearch } from './routeListMemory';
import type { RouteListEntry, RouteListRow } from './routeListRows';
import { listRouteBarrios } from './routeListSearch';
import { useOptimisticSelection } from './useOptimisticSelection';
import { useRouteHeaderCollapse } from './useRouteHeaderCollapse';
import { useRouteListRows } from './useRouteListRows';

export interface RouteClientListProps extends RouteRowHandlers {
  /** In route order. */
  routeWithStatus: readonly RouteListEntry[];
  /** For a host that narrows the route: a search among all clients still knows who is on it. */
  wholeRoute?: readonly RouteListEntry[];
  allClientes: readonly Cliente[];
  selectedClientId?: string | null;
  /** Null asks to clear the selection. */
  setSelectedClientId(clientId: string | null): void;
  isLoading?: boolean;
  /** Empty: no filter. */
  channelFilter?: readonly string[];
  /** Lists and searches every active client, not the route's alone. */
  canSearchAllClientes?: boolean;
  hideHistColumn?: boolean;
  hideClientKpiButton?: boolean;
  /** Visits of earlier days that were never made. */
  pendingVisits?: readonly PendingRouteVisit[];
  onMoveToToday?(items: PendingRouteVisit[]): void;
  /** Clients whose adding or removing is under way. */
  routeClientPendingIds?: readonly string[];
  /** The list scrolls inside the height left to it and remembers its place. */
  fillAvailableHeight?: boolean;
  /** Where that place is kept; also names the list's cache of rows. */
  scrollStorageKey?: string;
}

const PAGE = 60;
const CARDS_IN_VIEW = 6;
/** Pixels before the end at which the next page is drawn. */
const LOOK_AHEAD = 320;
const NONE: readonly never[] = [];

/** The clients of the day's route, for sellers and merchandisers. */
export function RouteClientList(props: RouteClientListProps) {
  if (props.isLoading) return <p className={styles.note}>Cargando clientes de la ruta...</p>;
  return <LoadedList {...props} />;
}

function sectionLabel(row: RouteListRow, previous: RouteListRow | undefined): string | undefined {
  if (row.isInTodayRoute === previous?.isInTodayRoute) return undefined;
  return row.isInTodayRoute ? 'Clientes de la ruta de hoy' : 'Otros resultados';
}

function emptyText(isTyping: boolean, isSearching: boolean): string {
  if (isTyping) return 'Buscando clientes...';
  return isSearching
    ? 'No se encontraron clientes con esos datos.'
    : 'No hay visitas para la fecha seleccionada.';
}

function LoadedList(props: RouteClientListProps) {
  const { routeWithStatus, allClientes, hideHistColumn = false } = props;
  const { pendingVisits = NONE, routeClientPendingIds = NONE, fillAvailableHeight = false } = props;
  const { scrollStorageKey = 'vendedor_ruta_scroll_position' } = props;
  const isNarrow = useIsMobile();
  const listRef = useRef<HTMLDivElement>(null);
  const searchRef = useRef<HTMLInputElement>(null);
  const [searchText, setSearchText] = useState(recallSearch);
  const [isTyping, setIsTyping] = useState(false);
  const [limit, setLimit] = useState(PAGE);
  const [barrios, setBarrios] = useState<readonly string[]>(recallBarrios);
  const [isChoosingBarrios, setIsChoosingBarrios] = useState(false);
  const [swipeOffsets, setSwipeOffsets] = useState<ReadonlyMap<string, number>>(new Map());
  const { selectedId, selectRouteClient } = useOptimisticSelection(
    props.selectedClientId || null,
    props.setSelectedClientId,
  );

  const { rows: found, searchText: foundText } = useRouteListRows({
    entries: routeWithStatus,
    wholeRoute: props.wholeRoute ?? routeWithStatus,
    clientes: allClientes,
    canSearchAllClientes: props.canSearchAllClientes ?? false,
    listKey: scrollStorageKey,
    searchText,
    channels: props.channelFilter ?? NONE,
    barrios,
  });
  const isSearching = foundText.trim() !== '';
  const shown = isSearching ? found.slice(0, limit) : found;
  const drawn = useRowsInSteps(shown, isNarrow ? foundText : '', CARDS_IN_VIEW);
  const hasMore = drawn.length === shown.length && shown.length < found.length;

  const { scrollToTop, onSearchSubmit } = useRouteHeaderCollapse({
    listRef,
    searchRef,
    resultCount: found.length,
    scrollStorageKey,
    fillAvailableHeight,
  });

  useEffect(() => {
    const timer = setTimeout(() => keepSearch(searchText), 160);
    return () => clearTimeout(timer);
  }, [searchText]);

  const commitSearch = (text: string) => {
    scrollToTop();
    startTransition(() => {
      setSearchText(text);
      setIsTyping(false);
      setLimit(PAGE);
    });
  };

  const applyBarrios = (names: readonly string[]) => {
    keepBarrios(names);
    setIsChoosingBarrios(false);
    scrollToTop();
    startTransition(() => setBarrios(names));
  };

  const showMoreNearEnd = ({ currentTarget: list }: UIEvent) => {
    const left = list.scrollHeight - list.scrollTop - list.clientHeight;
    if (hasMore && left < LOOK_AHEAD) startTransition(() => setLimit(limit + PAGE));
  };

  const restRow = (key: string, offset: number) =>
    setSwipeOffsets((offsets) => new Map(offsets).set(key, offset));
  const selectedKey = foldText(selectedId);
  const isSelected = (row: RouteListRow) =>
    selectedKey !== '' && [row.codigo, row.cliente_id].some((id) => foldText(id) === selectedKey);
  const busyIds = new Set(routeClientPendingIds.map((id) => id.trim()));

  return (
    <div
      className={styles.panel}
      data-fills={fillAvailableHeight || undefined}
      data-history={!hideHistColumn || undefined}
    >
      <div className={styles.toolbar} data-route-toolbar>
        <div className="search-bar">
          <RouteSearchInput
            ref={searchRef}
            initialText={searchText}
            onPending={() => startTransition(() => setIsTyping(true))}
            onCommit={commitSearch}
            onSubmit={onSearchSubmit}
          />
          <button
            className="btn small"
            type="button"
            title="Filtrar por barrio"
            aria-label="Filtrar por barrio"
            data-applied={barrios.length > 0 || undefined}
            onClick={() => setIsChoosingBarrios(true)}
          >
            {barrios.length > 0 ? <b>{barrios.length}</b> : <Funnel aria-hidden="true" />}
          </button>
        </div>
      </div>
      <div ref={listRef} className={styles.area} onScroll={showMoreNearEnd}>
        {pendingVisits.length > 0 && (
          <PendingVisitsPanel
            visits={pendingVisits}
            clientes={allClientes}
            onMoveToToday={props.onMoveToToday}
          />
        )}
        {!isNarrow && found.length > 0 && (
          <div className={styles.columns}>
            <span />
            <span>CANAL</span>
            <span>SEGMENTO / BARRIO</span>
            {!hideHistColumn && <span>HIST</span>}
          </div>
        )}
        <ol className={styles.rows} aria-label="Clientes de la ruta">
          {drawn.map((row, place) => (
            <RouteClientRow
              key={row.cliente_id}
              row={row}
              sectionLabel={isSearching ? sectionLabel(row, shown[place - 1]) : undefined}
              isNarrow={isNarrow}
              isSelected={isSelected(row)}
              isPending={busyIds.has(row.codigo || row.cliente_id)}
              swipeOffset={swipeOffsets.get(row.cliente_id) ?? 0}
              onSwipeRest={restRow}
              selectRouteClient={selectRouteClient}
              onViewClientKpi={props.hideClientKpiButton ? undefined : props.onViewClientKpi}
              onViewClientHistory={hideHistColumn ? undefined : props.onViewClientHistory}
              onAddClientToRoute={props.onAddClientToRoute}
              onRemoveClientFromRoute={props.onRemoveClientFromRoute}
            />
          ))}
        </ol>
        {hasMore && (
          <p className={styles.note} aria-live="polite">
            Mostrando {shown.length} de {found.length}. Desliza para ver más.
          </p>
        )}
        {found.length === 0 && (
          <EmptyState
            list="clients"
            message={emptyText(isTyping || foundText !== searchText, isSearching)}
          />
        )}
      </div>
      {isChoosingBarrios && (
        <BarrioFilterDialog
          options={listRouteBarrios(routeWithStatus, allClientes)}
          applied={barrios}
          onApply={applyBarrios}
          onClose={() => setIsChoosingBarrios(false)}
        />
      )}
    </div>
  );
}
