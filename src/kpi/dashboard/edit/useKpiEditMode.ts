/*
 * Keeps the state of editing a dashboard: whether it is on, for which order, and which builder is
 * open. The list stays with the caller; one DefinitionEditor receives it with its setter, changes
 * it and queues the writes. Opening a builder takes a snapshot of the definition, and saving
 * returns the record with that snapshot, so that only the differences reach the present list.
 */
import { useEffect, useRef, useState } from 'react';
import { useRead } from '@/controls/useRead';
import { confirmAction, showErrorAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { DefinitionEditor } from '@/kpi/dashboard/edit/DefinitionEditor';
import {
  builderKindOf,
  fetchBuilders,
  type KpiBuilders,
  type KpiCreationKind,
} from '@/kpi/dashboard/edit/kpiBuilders';
import type { VisibilitySwitch } from '@/kpi/dashboard/edit/visibilitySwitches';
import { applyMobileConfig } from '@/kpi/dashboard/grid/applyMobileConfig';
import { chartCategoryOf } from '@/kpi/dashboard/grid/chartCategoryOf';
import type {
  KpiDashboardView,
  KpiEditOrder,
  KpiFilterMode,
} from '@/kpi/dashboard/grid/dashboardViews';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';

export interface KpiEditModeInputs {
  kpis: readonly SysKpiDefinition[];
  /** Absent on a dashboard that can't be arranged. */
  setKpis?: (kpis: SysKpiDefinition[]) => void;
  filterMode?: KpiFilterMode;
  view: KpiDashboardView;
  isPhone: boolean;
  onChartCategoryChange(category: ChartDomain): void;
}

export interface OpenBuilder {
  kind: KpiCreationKind;
  /** Taken once, when the builder opens, so that no live change wipes the form. Null for a new one. */
  definition: SysKpiDefinition | null;
}

export interface KpiEditMode {
  mayEdit: boolean;
  /** Edit tiles stand in place of the cards. */
  editing: boolean;
  editOrder: KpiEditOrder;
  builder: OpenBuilder | null;
  /** Fetched when editing begins. */
  builders: KpiBuilders | undefined;
  toggleEditing(): void;
  setEditOrder(order: KpiEditOrder): void;
  create(kind: KpiCreationKind): void;
  edit(definition: SysKpiDefinition): void;
  closeBuilder(): void;
  /** Moves a tile of the shown list to the place of another; the new order is written a moment later. */
  drop(shown: readonly SysKpiDefinition[], draggedId: string, targetId: string): void;
  duplicate(id: string): Promise<void>;
  /** Asks first. */
  remove(id: string): void;
  toggle(id: string, visibility: VisibilitySwitch): Promise<void>;
  saveFromBuilder(record: SysKpiDefinition): Promise<void>;
}

export function useKpiEditMode(input: KpiEditModeInputs): KpiEditMode {
  const { kpis, setKpis, view } = input;
  const hasRight = usePermissions().has('kpi:editar_config');
  // Without a setter a change could not be shown, so the right alone isn't enough.
  const mayEdit = hasRight && setKpis !== undefined && input.filterMode !== 'CHARTS';
  const [isSwitchedOn, setSwitchedOn] = useState(false);
  // Derived rather than stored: editing ends at once when the right or the setter goes, with no
  // switch to reset.
  const editing = mayEdit && isSwitchedOn;
  // The device gives only the starting value; a later change of isPhone leaves the chosen order
  // alone.
  const [editOrder, setEditOrder] = useState<KpiEditOrder>(input.isPhone ? 'mobile' : 'desktop');
  const [builder, setBuilder] = useState<OpenBuilder | null>(null);
  const lastSaved = useRef<OpenBuilder | null>(null);

  // One editor for the component's whole life. A new one per render would lose pending drops,
  // unsaved changes and the order of writes.
  const [editor] = useState(() => new DefinitionEditor());
  useEffect(() => editor.follow(kpis, setKpis), [editor, kpis, setKpis]);
  // On leaving, drops still waiting for the pause are written at once.
  useEffect(() => () => void editor.writeDrops(), [editor]);

  // When the builders can't be fetched, the waiting one is closed; otherwise it would stay open
  // unseen.
  const code = useRead(editing ? 'builders' : null, fetchBuilders, {
    onFailure() {
      setBuilder(null);
      showErrorAlert('No se pudo cargar el constructor. Revisa tu conexión.');
    },
  });
  const open = (opened: OpenBuilder) => {
    // After a failed fetch, opening a builder is also the request to try again.
    if (code.failure) code.retry();
    setBuilder(opened);
  };

  return {
    mayEdit,
    editing,
    editOrder,
    builder: editing ? builder : null,
    builders: code.data,
    // The builder is cleared both ways, so an abandoned form doesn't return when editing is
    // switched on again.
    toggleEditing() {
      setSwitchedOn(!editing);
      setBuilder(null);
    },
    setEditOrder,
    create: (kind) => open({ kind, definition: null }),
    // The phone's fields are applied by the same test as in mergeBuilderRecord. With another base
    // there, the record's differences would be laid over values the user never saw.
    edit(stored) {
      const definition = applyMobileConfig(stored, editOrder === 'mobile');
      open({ kind: builderKindOf(definition), definition });
    },
    closeBuilder: () => setBuilder(null),
    drop: (shown, draggedId, targetId) => editor.drop({ shown, draggedId, targetId, editOrder }),
    duplicate: (id) => editor.duplicate(id),
    remove: (id) => confirmAction('¿Borrar Indicador?', () => editor.remove(id)),
    toggle: (id, visibility) => editor.toggle(id, visibility),
    async saveFromBuilder(record) {
      // A second Enter can come before the builder has gone.
      if (lastSaved.current === builder) return;
      // Compared by identity: open() makes a new object each time, so the same card can be saved
      // again after reopening. A ref is seen at once, whereas the cleared state needs a render.
      lastSaved.current = builder;
      setBuilder(null);
      // The charts view moves to the saved chart's category without waiting for the write.
      if (view === 'CHARTS') input.onChartCategoryChange(chartCategoryOf(record));
      await editor.save({ record, opened: builder?.definition, view, editOrder });
    },
  };
}
