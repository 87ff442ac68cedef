/*
 * Edits the board's filters in a modal. It keeps no copy: each field sends a whole new filter
 * object to the parent, which passes it back as the shown values.
 */
import { Modal } from '@/controls/Modal';
import { SelectField } from '@/supervision/crm/controls/SelectField';
import { TextField } from '@/supervision/crm/controls/TextField';
import { NO_TASK_FILTERS, type TaskFilters } from '@/supervision/tasks/taskFilters';
import { TASK_AREAS, TASK_STATES } from '@/supervision/tasks/taskVocabulary';

export interface TaskFilterDialogProps {
  filters: TaskFilters;
  onChange(filters: TaskFilters): void;
  onClose(): void;
}

/**
 * Puts two choices that are not task states before the real ones. The const assertion keeps the
 * ids as literal types, so a chosen id fits the type of the filter.
 */
const STATE_OPTIONS = [
  { id: 'TODAS', label: 'Todos los estados' },
  { id: 'VENCIDAS', label: 'Solo vencidas' },
  ...TASK_STATES,
] as const;
const AREA_OPTIONS = [{ id: 'TODAS', label: 'Todas las áreas' }, ...TASK_AREAS] as const;

/** The filters apply while they are changed. */
export function TaskFilterDialog({ filters, onChange, onClose }: TaskFilterDialogProps) {
  // Because changes are already in effect, the primary button merely closes. Limpiar puts the
  // blank filters back and leaves the dialog open.
  return (
    <Modal
      open
      title="Filtrar tareas"
      subtitle="Encuentra tareas por texto, estado o área"
      maxWidth="480px"
      useSheetMobile
      onClose={onClose}
      footer={
        <>
          <button className="btn" type="button" onClick={() => onChange(NO_TASK_FILTERS)}>
            Limpiar
          </button>
          <button className="btn primary" type="button" onClick={() => onClose()}>
            Aplicar filtros
          </button>
        </>
      }
    >
      <form
        className="form-grid"
        onSubmit={(event) => {
          // Stops the browser from sending the form and loading the page anew; submitting then
          // closes the dialog like the primary button.
          event.preventDefault();
          onClose();
        }}
      >
        <TextField
          label="Buscar"
          placeholder="Tarea, responsable o relación"
          value={filters.search}
          onChange={(search) => onChange({ ...filters, search })}
        />
        <SelectField
          label="Estado"
          options={STATE_OPTIONS}
          value={filters.estado}
          onChange={(estado) => onChange({ ...filters, estado })}
        />
        <SelectField
          label="Área"
          options={AREA_OPTIONS}
          value={filters.area}
          onChange={(area) => onChange({ ...filters, area })}
        />
      </form>
    </Modal>
  );
}
