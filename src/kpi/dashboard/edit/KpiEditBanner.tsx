/*
 * Names the order being edited and offers a button to leave the mode, with a hint about dragging
 * where the screen isn't a phone's.
 */
import type { KpiEditMode } from '@/kpi/dashboard/edit/useKpiEditMode';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

export function KpiEditBanner({ edit, isPhone }: { edit: KpiEditMode; isPhone: boolean }) {
  // Follows the chosen order, not the device: "Orden Mobile" can appear on a desktop.
  const state = `Modo edición activo • Orden ${edit.editOrder === 'mobile' ? 'Mobile' : 'Escritorio'}`;
  return (
    <div className="notice info">
      {isPhone || kpiUiIcons.DragHandle}
      <span role="status">
        {isPhone ? state : `${state} • Arrastra las tarjetas para reorganizar`}
      </span>
      <button
        type="button"
        className="btn small"
        aria-label="Cerrar edición"
        title="Cerrar edición"
        onClick={edit.toggleEditing}
      >
        {isPhone ? '✕' : 'Cerrar edición'}
      </button>
    </div>
  );
}
