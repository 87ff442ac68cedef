/*
 * Draws the audit screen: header with the period, filter bar and the one tab that is chosen.
 * useAuditLog holds the state for the whole screen, and every tab receives that same `log` and
 * picks its rows and loads from it. TABS maps the chosen id to its component. Each tab hands
 * TabBody the loads it depends on, whether it has rows and the text for an empty result, and puts
 * its table inside. Until the sales history is ready, only the manual changes can be shown.
 */
import { ScrollText, Trash2 } from 'lucide-react';
import type { ReactNode } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import { formatAuditPeriodLabel } from '@/intelligence/audit-log/auditPeriod';
import type { AuditTabId } from '@/intelligence/audit-log/auditTabs';
import { AuditBar } from '@/intelligence/audit-log/frame/AuditBar';
import { TabBody } from '@/intelligence/audit-log/frame/TabBody';
import { EditedInvoicesTable } from '@/intelligence/audit-log/invoice-edits/EditedInvoicesTable';
import { deleteSelectedManualLogs } from '@/intelligence/audit-log/manual-changes/deleteManualChanges';
import { ManualChangesTable } from '@/intelligence/audit-log/manual-changes/ManualChangesTable';
import { InventoryMovementsTable } from '@/intelligence/audit-log/movements/InventoryMovementsTable';
import { OriginTabs } from '@/intelligence/audit-log/movements/OriginTabs';
import { StateActionsTable } from '@/intelligence/audit-log/state-actions/StateActionsTable';
import { type AuditLog, useAuditLog } from '@/intelligence/audit-log/useAuditLog';
import styles from './AuditLogView.module.css';

/**
 * Records that the caller has already loaded; they go to useAuditLog as they are.
 */
export interface AuditLogViewProps {
  allPedidos: Pedido[];
  allFacturasCompra: FacturaCompra[];
  catalogo: Producto[];
  adminUsers: AdminUser[];
}

/**
 * One shape for all tabs, so that AuditLogView can render whichever is chosen without knowing it.
 */
type TabProps = { log: AuditLog };

/**
 * The delete button hangs on the selection alone and stands outside TabBody, so it stays in reach
 * while rows load or a filter leaves none. Its count is that of the selected ids, which may differ
 * from the rows in view.
 */
function ManualChangesTab({ log }: TabProps) {
  // The selection lives in the log and not in this component, so it is not lost merely because the
  // tab is taken off the screen.
  const { loads, manualRows, selection } = log;
  return (
    <>
      {selection.size > 0 && (
        <button
          className={`btn small btn-danger ${styles.deleteAll}`}
          type="button"
          onClick={() => deleteSelectedManualLogs(selection)}
        >
          <Trash2 aria-hidden="true" />
          Eliminar ({selection.size})
        </button>
      )}
      <TabBody
        loads={[loads.manualChanges]}
        hasRows={manualRows.length > 0}
        whenEmpty="No se han encontrado registros de cambios manuales."
      >
        <ManualChangesTable rows={manualRows} selection={selection} onSelect={log.setSelection} />
      </TabBody>
    </>
  );
}

/**
 * Needs the audit entries only; the maps go along for the table to look things up in.
 */
function InvoiceEditsTab({ log: { loads, editRows, maps } }: TabProps) {
  return (
    <TabBody
      loads={[loads.entries]}
      hasRows={editRows.length > 0}
      whenEmpty="No se encontraron facturas editadas en este filtro."
    >
      <EditedInvoicesTable rows={editRows} maps={maps} />
    </TabBody>
  );
}

/**
 * Actions are put together from several sources, so all four loads are named: a list built from
 * some of them could lack rows or show them wrongly. `isFindingActions` covers the work that
 * follows the loading.
 */
function StateActionsTab({ log }: TabProps) {
  // The sources go to the table beside the rows. When the table reports them outdated, only the
  // entries are loaded again.
  const { loads, actionRows, stateSources } = log;
  return (
    <TabBody
      loads={[loads.entries, loads.tracking, loads.manifests, loads.deliveries]}
      hasRows={actionRows.length > 0}
      isWorking={log.isFindingActions}
      whenEmpty="No se encontraron gestiones de estado en este filtro."
    >
      <StateActionsTable
        rows={actionRows}
        sources={stateSources}
        onOutdated={loads.entries.retry}
      />
    </TabBody>
  );
}

/**
 * The origin tabs stand outside TabBody, so a user who picks an origin without movements can still
 * choose another.
 */
function MovementsTab({ log }: TabProps) {
  // Manual changes are awaited here too, as the movements shown are merged with them; `isMerging`
  // tells that this is still going on.
  const { loads, movements } = log;
  return (
    <>
      <OriginTabs
        options={movements.originOptions}
        chosen={log.movementOrigin}
        onChoose={log.setMovementOrigin}
      />
      <TabBody
        loads={[loads.movements, loads.manualChanges]}
        hasRows={movements.rows.length > 0}
        isWorking={log.isMerging}
        whenEmpty="No se encontraron movimientos de inventario en este filtro."
      >
        <InventoryMovementsTable
          rows={movements.rows}
          view={log.movementView}
          maps={log.maps}
          unfoldedDays={log.unfoldedDays}
          onUnfold={log.setUnfoldedDays}
        />
      </TabBody>
    </>
  );
}

/**
 * The Record type makes the compiler ask for a component when a tab id is added. The values are
 * components, not elements, so a tab is rendered only when chosen.
 */
const TABS: Record<AuditTabId, (props: TabProps) => ReactNode> = {
  CAMBIOS_MANUALES: ManualChangesTab,
  EDICIONES_FACTURAS: InvoiceEditsTab,
  GESTIONES_ESTADOS: StateActionsTab,
  MOVIMIENTOS_INVENTARIO: MovementsTab,
};

/** Who changed the catalogue, edited an invoice or settled an incident, and every unit in and out of stock. */
export function AuditLogView(props: AuditLogViewProps): ReactNode {
  // Called once, above the tabs: calling it inside each would give them separate filters and
  // selections. The history check further down lets 'CAMBIOS_MANUALES' through early, while the
  // other tabs wait for it.
  const log = useAuditLog(props);
  // The capital letter is needed: JSX would take a lower-case name for an HTML tag. Another tab is
  // another component, so React discards what the former one kept in its own state.
  const Tab = TABS[log.tab];
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ScrollText aria-hidden="true" />}
        color="#6366f1"
        title="Bitácora de Auditoría"
        subtitle="Trazabilidad de inventario y costeo."
      >
        <p className={styles.period}>
          Periodo: <b>{formatAuditPeriodLabel(log.period)}</b>
        </p>
      </ScreenHeader>
      <div className="layout-stack-md">
        <AuditBar log={log} />
        {log.isHistoryReady || log.tab === 'CAMBIOS_MANUALES' ? (
          <Tab log={log} />
        ) : (
          <LoadingRows label="Cargando el historial de ventas..." />
        )}
      </div>
    </div>
  );
}
