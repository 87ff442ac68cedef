/*
 * Puts the cost audit together from the typed search and the chosen range, which form one filter
 * that is used twice. It first narrows the outflows and adjustments that enter the calculation,
 * then the rows that come out of it; catalogue and purchases enter whole. The table gets the rows
 * along with their input, because a trace is worked out from both. Rows aren't kept in state but
 * derived from the current props, records and filter.
 */
import { CalendarDays, CircleDollarSign, Pencil } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useSettledText } from '@/controls/useSettledText';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { Usuario } from '@/core/users/userRecords';
import { AuditDateButton } from '@/products/cost-audit/AuditDateButton';
import type { AuditRange } from '@/products/cost-audit/auditDates';
import { filterAuditRows, filterCostRecords } from '@/products/cost-audit/auditSearch';
import { CostAuditTable } from '@/products/cost-audit/CostAuditTable';
import { buildCostAuditRows } from '@/products/cost-audit/expectedCosts';
import { useCostEqualizer } from '@/products/cost-audit/useCostEqualizer';
import { useCostRecords } from '@/products/cost-audit/useCostRecords';
import type { SetCatalogo } from '@/products/persistence/catalogPersistence';
import styles from './CostAuditView.module.css';

export interface CostAuditViewProps {
  catalogo: Producto[];
  /** Newest first. */
  allFacturasCompra: FacturaCompra[];
  setCatalogo: SetCatalogo;
  currentUser?: Usuario | null;
}

/**
 * An empty start lifts the date limits, though filterCostRecords still drops records without a
 * readable date.
 */
const ALL_DAYS: AuditRange = { start: '', end: '' };

/** Milliseconds after the last letter. */
const SEARCH_PAUSE = 90;

/** Products whose cost strays from their purchases, explained and corrected. */
export function CostAuditView(props: CostAuditViewProps): ReactNode {
  const { catalogo, allFacturasCompra } = props;
  const [typed, setTyped] = useState('');
  const [range, setRange] = useState(ALL_DAYS);
  const [isEditing, setIsEditing] = useState(false);
  // Asked again where the equalizer is handed on, so editing ends if the permission goes while
  // isEditing is still true.
  const canEdit = usePermissions().has('productos:editar_costos');
  // Called in either mode, as a hook must be; passing it to the table is what allows editing.
  const equalizer = useCostEqualizer(props);
  // The change log in these records reaches the table without the text filter, so a trace can list
  // changes that don't contain the search.
  const records = useCostRecords(range);
  // Half-loaded lists would pass for products without purchases or for an audit without
  // deviations, so the table waits for both.
  const isAwaited = useIsAwaited('products', 'purchases');

  // The field follows each letter, the filter just the settled text.
  const filter = { search: useSettledText(typed, SEARCH_PAUSE), range };
  // Rows and traces share this one input, so a trace explains a row from the records that produced
  // it.
  const input = { catalogo, allFacturasCompra, ...filterCostRecords(records, filter) };
  const rows = filterAuditRows(buildCostAuditRows(input), filter);

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<CircleDollarSign aria-hidden="true" />}
        color="#059669"
        title="Auditoría de costos"
        subtitle="Costo actual contra costo esperado."
      />

      <div className={styles.toolbar}>
        <div className="seg-nav">
          <span className="seg-nav-btn active">
            <CircleDollarSign aria-hidden="true" />
            Costos
          </span>
          {canEdit && (
            <button
              className={`seg-nav-btn ${isEditing ? 'active' : ''}`}
              type="button"
              aria-pressed={isEditing}
              onClick={() => setIsEditing(!isEditing)}
            >
              <Pencil aria-hidden="true" />
              Editar
            </button>
          )}
          <AuditDateButton range={range} onChange={setRange}>
            <CalendarDays aria-hidden="true" />
            Fecha
          </AuditDateButton>
        </div>
        <input
          placeholder="Buscar"
          aria-label="Buscar"
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
        />
      </div>

      {isAwaited ? (
        <LoadingRows />
      ) : (
        <CostAuditTable
          rows={rows}
          input={input}
          changeLog={records.changeLog}
          equalizer={isEditing && canEdit ? equalizer : null}
        />
      )}
    </div>
  );
}
