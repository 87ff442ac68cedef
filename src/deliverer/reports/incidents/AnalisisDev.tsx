/*
 * Switches between the analysis of delivery incidents and the form for a manual return. Whether
 * `form` is set decides the title, the active tab and the content, so there is no separate state
 * for the mode. Editing an incident opens the form with its stored return, while the tab opens an
 * empty one. The analysis appears only once its rows have loaded without failure; the form doesn't
 * wait for them.
 */
import { useState } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { TabMenu } from '@/controls/TabMenu';
import { ViewIcon } from '@/controls/ViewIcon';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { AdminUser } from '@/core/users/adminUsers';
import { IncidentAnalysis } from '@/deliverer/reports/incidents/IncidentAnalysis';
import { NO_FILTERS } from '@/deliverer/reports/incidents/incidentRows';
import { ManualReturnForm } from '@/deliverer/reports/incidents/ManualReturnForm';
import type { Devolucion } from '@/deliverer/reports/incidents/manualReturn';
import { useIncidentRows } from '@/deliverer/reports/incidents/useIncidentRows';

export interface AnalisisDevProps {
  clientes: readonly Cliente[];
  catalogo: readonly Producto[];
  allPedidos: readonly Pedido[];
  /** Named as the responsible person of the returns registered here. */
  currentUser: Pick<AdminUser, 'username'>;
  /** Give the deliverers their names. */
  users: readonly AdminUser[];
}

/**
 * The ids are compared in `onSelect` below: 'FORM' opens an empty form, the other closes the open
 * one.
 */
const MODES = [
  { id: 'ANALYSIS', label: 'Análisis' },
  { id: 'FORM', label: 'Devolución' },
] as const;

/** Screen ANALISIS_DEVOLUCIONES of the reports hub. */
export function AnalisisDev(props: AnalisisDevProps) {
  const { rows, isLoading, hasFailed, retry } = useIncidentRows(props);
  // Kept here because the analysis is unmounted while the form is open; its filters are still set
  // when the deliverer's return is done.
  const [filters, setFilters] = useState(NO_FILTERS);
  /** The open form; each `opening` starts anew. */
  const [form, setForm] = useState<{ stored: Devolucion | null; opening: number } | null>(null);
  // The time serves as the form's React key, so a new opening mounts a fresh form and drops what
  // was typed in the one before, even when both start empty.
  const openForm = (stored: Devolucion | null) => setForm({ stored, opening: Date.now() });

  // `onDone` closes the form only if it is still the same opening. A form that finishes late
  // therefore can't close one that was opened after it.
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        hasTabs
        icon={<ViewIcon name="ENTREGAS" size={20} />}
        color="#ea580c"
        title={form ? 'Devolución Manual' : 'Análisis Entregas'}
        subtitle={
          form
            ? 'Registro y control de devoluciones manuales'
            : 'Seguimiento de anulación, reenvíos y parciales'
        }
      >
        <TabMenu
          tabs={MODES}
          active={form ? 'FORM' : 'ANALYSIS'}
          onSelect={(mode) => (mode === 'FORM' ? openForm(null) : setForm(null))}
        />
      </ScreenHeader>
      {form && (
        <ManualReturnForm
          key={form.opening}
          stored={form.stored}
          clientes={props.clientes}
          catalogo={props.catalogo}
          allPedidos={props.allPedidos}
          responsable={props.currentUser.username ?? ''}
          onDone={() => setForm((open) => (open === form ? null : open))}
        />
      )}
      {!form && isLoading && <LoadingRows />}
      {!form && hasFailed && (
        <LoadFailure message="No fue posible cargar las entregas." onRetry={retry} />
      )}
      {!form && !isLoading && !hasFailed && (
        <IncidentAnalysis
          rows={rows}
          filters={filters}
          onFilter={(changed) => setFilters((before) => ({ ...before, ...changed }))}
          onEdit={openForm}
        />
      )}
    </div>
  );
}
