/*
 * Shows the incidents that pass the filters as summary figures and as a table, with a detail view
 * for one of them. The parent owns the filters: each control sends just the fields it changes
 * through `onFilter`, and the new values come back as props. The only state here is the key of the
 * open row. Editing from the detail view hands the stored return to the parent through `onEdit`.
 */
import { useState } from 'react';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { EmptyState } from '@/controls/EmptyState';
import { TabMenu } from '@/controls/TabMenu';
import { isSameValue } from '@/core/documents/isSameValue';
import { formatCOP } from '@/core/formatting/money';
import { IncidentDetail } from '@/deliverer/reports/incidents/IncidentDetail';
import { IncidentFigures } from '@/deliverer/reports/incidents/IncidentFigures';
import { INCIDENT_TYPES } from '@/deliverer/reports/incidents/incidentCauses';
import {
  filterIncidents,
  INCIDENT_TABS,
  type IncidentFilters,
  type IncidentRow,
  NO_FILTERS,
} from '@/deliverer/reports/incidents/incidentRows';
import type { Devolucion } from '@/deliverer/reports/incidents/manualReturn';
import styles from '@/deliverer/reports/Reports.module.css';
import { type ReportColumn, ReportTable } from '@/deliverer/reports/ReportTable';

/**
 * The columns shown on every tab. They are built once outside the component because they need
 * nothing from its state.
 */
const COLUMNS: readonly ReportColumn<IncidentRow>[] = [
  { title: 'Fecha', cell: (row) => row.dayText },
  { title: 'Hora', cell: (row) => row.timeText },
  { title: 'Entregador', cell: (row) => row.deliverer },
  { title: 'Factura', cell: (row) => row.facturaNum },
  { title: 'Manifiesto', cell: (row) => row.numeroManifiesto || '-' },
  {
    title: 'Entrega',
    // Each `tipoNovedad` needs an entry in `INCIDENT_TYPES`, since destructuring a missing one
    // would throw and break the whole table.
    cell({ tipoNovedad }) {
      const { label, tone, shape } = INCIDENT_TYPES[tipoNovedad];
      return (
        <span className={`pill ${tone}`} style={{ '--pill-shape': shape }}>
          {label}
        </span>
      );
    },
  },
  { title: 'Cliente', kind: 'text', cell: (row) => <b>{row.clienteNombre || '-'}</b> },
  { title: 'Barrio', cell: (row) => row.barrio },
];

/**
 * Added only on the tab 'PARCIALES', to compare the invoice before and after the delivery.
 */
const AMOUNT_COLUMNS: readonly ReportColumn<IncidentRow>[] = [
  { title: 'Factura Antes', kind: 'amount', cell: (row) => formatCOP(row.montoOriginal) },
  { title: 'Factura Después', kind: 'amount', cell: (row) => formatCOP(row.montoFinal) },
];

/**
 * The source stands in front so that equal ids from two sources stay apart, both as React keys and
 * as `openKey`.
 */
const keyOf = ({ fuenteOrigen, id }: IncidentRow) => `${fuenteOrigen}/${id}`;

export interface IncidentAnalysisProps {
  rows: readonly IncidentRow[];
  filters: IncidentFilters;
  /**
   * Takes the changed fields only; the parent must merge them into the filters it holds.
   */
  onFilter(filters: Partial<IncidentFilters>): void;
  onEdit(stored: Devolucion): void;
}

export function IncidentAnalysis({ rows, filters, onFilter, onEdit }: IncidentAnalysisProps) {
  // A key instead of the row itself, so the detail view shows the current data after the rows are
  // replaced.
  const [openKey, setOpenKey] = useState<string | null>(null);
  const shown = filterIncidents(rows, filters);
  // Searched in all rows, not in `shown`, so an open detail view survives a change of filters. If
  // the row is gone, nothing is found and the view disappears.
  const open = openKey ? rows.find((row) => keyOf(row) === openKey) : undefined;
  // Defined inside the component because its button sets `openKey`. It goes last, behind the
  // amount columns when those are shown.
  const detail: ReportColumn<IncidentRow> = {
    title: 'Detalle',
    cell: (row) => (
      <button type="button" className="btn small" onClick={() => setOpenKey(keyOf(row))}>
        Detalle
      </button>
    ),
  };

  // The figures get the filtered rows, so they agree with the table. The clear button sends all of
  // `NO_FILTERS`, which resets the tab as well, and it looks secondary while some filter differs
  // from that. The empty message also appears when there are rows but none pass the filters.
  return (
    <>
      <IncidentFigures incidents={shown} />
      <div className={`layout-toolbar ${styles.filters}`}>
        <TabMenu
          label="Novedades"
          tabs={INCIDENT_TABS}
          active={filters.tab}
          onSelect={(tab) => onFilter({ tab })}
        />
        <DateRangePickerButton
          buttonLabel="Fecha"
          start={filters.start}
          end={filters.end}
          active={Boolean(filters.start || filters.end)}
          onChangeStart={(start) => onFilter({ start })}
          onChangeEnd={(end) => onFilter({ end })}
        />
        <input
          placeholder="Buscar"
          aria-label="Buscar"
          value={filters.search}
          onChange={({ target }) => onFilter({ search: target.value })}
        />
        <select
          aria-label="Origen"
          value={filters.origin}
          onChange={({ target }) => onFilter({ origin: target.value })}
        >
          <option value="">Origen</option>
          <option value="ENTREGA">Entregas</option>
          <option value="MANUAL">Manuales</option>
        </select>
        <button
          type="button"
          className={isSameValue(filters, NO_FILTERS) ? 'btn small' : 'btn small secondary'}
          onClick={() => onFilter(NO_FILTERS)}
        >
          Limpiar
        </button>
      </div>
      <div className="card">
        {shown.length === 0 ? (
          <EmptyState
            list="orders"
            message="No hay novedades registradas"
            hint="Las novedades aparecerán aquí cuando el entregador registre entregas parciales o rechazos."
          />
        ) : (
          <ReportTable
            columns={[...COLUMNS, ...(filters.tab === 'PARCIALES' ? AMOUNT_COLUMNS : []), detail]}
            rows={shown}
            keyOf={keyOf}
          />
        )}
      </div>
      {open && <IncidentDetail incident={open} onEdit={onEdit} onClose={() => setOpenKey(null)} />}
    </>
  );
}
