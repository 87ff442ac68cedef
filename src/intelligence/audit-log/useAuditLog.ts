import { useDeferredValue, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { monthAround } from '@/core/calendar/periods';
import type { AuditLogViewProps } from '@/intelligence/audit-log/AuditLogView';
import { buildAuditCatalogMaps } from '@/intelligence/audit-log/auditCatalog';
import type { AuditPeriod } from '@/intelligence/audit-log/auditPeriod';
import type { AuditTabId } from '@/intelligence/audit-log/auditTabs';
import { useDeletedAuditRecords } from '@/intelligence/audit-log/deletedAuditRecords';
import {
  type AuditSheet,
  editedInvoicesSheet,
  manualChangesSheet,
  movementsSheet,
  stateActionsSheet,
} from '@/intelligence/audit-log/export/auditSheets';
import { exportAuditExcel } from '@/intelligence/audit-log/export/exportAuditExcel';
import { searchEditedInvoices } from '@/intelligence/audit-log/invoice-edits/editedInvoices';
import { searchManualChanges } from '@/intelligence/audit-log/manual-changes/manualChanges';
import { ALL_ORIGINS, filterMovements } from '@/intelligence/audit-log/movements/movementFilters';
import type { MovementView } from '@/intelligence/audit-log/movements/movementRecords';
import { searchStateActions } from '@/intelligence/audit-log/state-actions/stateActionRows';
import {
  useEditedInvoices,
  useManualChanges,
  useMovementTrail,
  useNewestSettlement,
  useStateActions,
  useUndeleted,
} from '@/intelligence/audit-log/useAuditLists';
import { useAuditQueries } from '@/intelligence/audit-log/useAuditQueries';

const NO_IDS: ReadonlySet<string> = new Set();
const NO_ROWS: never[] = [];
const FIRST_TAB: AuditTabId = 'CAMBIOS_MANUALES';

/** What the auditor has chosen, and the rows that follow from it. */
export function useAuditLog(props: AuditLogViewProps) {
  const { allFacturasCompra: invoices, adminUsers: users } = props;
  const [tab, setTab] = useState<AuditTabId>(FIRST_TAB);
  const [opened, setOpened] = useState<ReadonlySet<AuditTabId>>(new Set([FIRST_TAB]));
  const [period, setPeriod] = useState<AuditPeriod>(() => monthAround(todayLocalISODate()));
  const [searchTerm, setSearchTerm] = useState('');
  const [ticked, setSelection] = useState(NO_IDS);
  const [movementView, setMovementView] = useState<MovementView>('INGRESOS');
  const [movementOrigin, setMovementOrigin] = useState(ALL_ORIGINS);
  const [unfoldedDays, setUnfoldedDays] = useState(NO_IDS);

  // Somebody else's sale brings new lists, and must hold up no key.
  const orders = useDeferredValue(props.allPedidos);
  const maps = buildAuditCatalogMaps(useDeferredValue(props.catalogo));
  const isHistoryReady = useDeferredValue(!useIsAwaited('orders', 'purchases', 'products'));

  const newestSettlement = useNewestSettlement(
    isHistoryReady && opened.has('GESTIONES_ESTADOS'),
    orders,
  );
  const loads = useAuditQueries(opened, period, newestSettlement);
  const deleted = useDeletedAuditRecords();
  const selection = new Set([...ticked].filter((id) => !deleted.has(id)));
  const manualChanges = useUndeleted(loads.manualChanges.rows);
  const entries = useUndeleted(loads.entries.rows);
  const stateSources = {
    orders,
    entries,
    tracking: loads.tracking.rows,
    manifests: loads.manifests.rows,
    deliveries: loads.deliveries.rows,
    users,
  };

  // Until the records are there, orders and invoices would give stand-ins for what was recorded.
  const isWayKnown = [loads.tracking, loads.manifests, loads.deliveries].every(
    ({ isKnown, hasFailed }) => isKnown || hasFailed,
  );
  const shown = isHistoryReady ? tab : null;
  const changes = useManualChanges(tab === 'CAMBIOS_MANUALES', manualChanges, period, users);
  const edits = useEditedInvoices(shown === 'EDICIONES_FACTURAS', {
    orders,
    entries,
    period,
    users,
  });
  const actions = useStateActions(
    shown === 'GESTIONES_ESTADOS' && loads.entries.isKnown && isWayKnown,
    stateSources,
    period,
  );
  const trail = useMovementTrail(
    shown === 'MOVIMIENTOS_INVENTARIO' && loads.movements.isKnown,
    { manualChanges, storedMovements: loads.movements.rows, invoices, maps, period },
    users,
  );

  const manualRows = searchManualChanges(changes, searchTerm);
  const editRows = searchEditedInvoices(edits, searchTerm);
  const actionRows = searchStateActions(actions ?? NO_ROWS, searchTerm);
  const movements = filterMovements(trail ?? NO_ROWS, {
    searchTerm,
    view: movementView,
    origin: movementOrigin,
  });

  const sheets: Record<AuditTabId, () => AuditSheet> = {
    CAMBIOS_MANUALES: () => manualChangesSheet(manualRows, selection),
    EDICIONES_FACTURAS: () => editedInvoicesSheet(editRows),
    GESTIONES_ESTADOS: () => stateActionsSheet(actionRows),
    MOVIMIENTOS_INVENTARIO: () => movementsSheet(movements.rows),
  };

  return {
    tab,
    openTab(id: AuditTabId) {
      setTab(id);
      setOpened(new Set(opened).add(id));
      setSelection(NO_IDS);
    },
    period,
    setPeriod,
    setSearchTerm,
    exportTab: () => exportAuditExcel(sheets[tab]()),
    loads,
    isHistoryReady,
    maps,
    manualRows,
    selection,
    setSelection,
    editRows,
    actionRows,
    isFindingActions: newestSettlement === null || actions === null,
    stateSources,
    movements,
    isMerging: trail === null,
    movementView,
    setMovementView,
    movementOrigin,
    setMovementOrigin,
    unfoldedDays,
    setUnfoldedDays,
  };
}

export type AuditLog = ReturnType<typeof useAuditLog>;
