import { CalendarDays, Save, SlidersHorizontal } from 'lucide-react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import type { AdminUser } from '@/core/users/adminUsers';
import type { RouteForm } from '@/routes/manager/routeManagerRecords';
import { namesSeller, UNASSIGNED_ROUTE } from '@/routes/services/routeRecords';
import styles from './routeDetail.module.css';

export interface RouteEditorProps {
  form: RouteForm;
  sellers: readonly AdminUser[];
  isBusy: boolean;
  onChange(fields: Partial<RouteForm>): void;
  onCancel(): void;
  onSave(): void;
}

const STATES = new Map([
  ['asignada', 'Asignada'],
  ['en_progreso', 'En Progreso'],
  ['completada', 'Completada'],
]);

/** Stands for a seller who is no user any more, so that "Sin asignar" can be chosen in that one's place. */
const FORMER_SELLER = 'former';

export function RouteEditor({
  form,
  sellers,
  isBusy,
  onChange,
  onCancel,
  onSave,
}: RouteEditorProps) {
  const seller = sellers.find(({ id }) => id === form.vendedor_id);
  const isFormer = !seller && namesSeller(form.vendedor_asignado);
  const chooseSeller = (id: string) => {
    const name = sellers.find((user) => user.id === id)?.username;
    onChange({ vendedor_id: id, vendedor_asignado: name ?? UNASSIGNED_ROUTE.vendedor_asignado });
  };

  return (
    <section className={`card ${styles.editor}`}>
      <aside>
        <SlidersHorizontal aria-hidden="true" />
        <h2>Editor de Ruta</h2>
        <p>Ajusta datos operativos y guarda los cambios.</p>
        <span>
          <CalendarDays size={14} aria-hidden="true" /> {form.fecha_vigencia || 'Sin fecha'}
        </span>
        <span>Estado: {form.estado}</span>
      </aside>
      <div className="form-grid">
        <label className="field">
          <span>Nombre de la Ruta</span>
          <input
            className="input"
            placeholder="Ej: RUTA MARTES CENTRO"
            value={form.nombre_ruta}
            onChange={({ target }) => onChange({ nombre_ruta: target.value })}
          />
        </label>
        <label className="field">
          <span>Vendedor Asignado</span>
          <select
            value={isFormer ? FORMER_SELLER : (seller?.id ?? '')}
            onChange={({ target }) => chooseSeller(target.value)}
          >
            <option value="">Sin asignar</option>
            {isFormer && <option value={FORMER_SELLER}>{form.vendedor_asignado}</option>}
            {sellers.map(({ id, username }) => (
              <option key={id} value={id}>
                {username}
              </option>
            ))}
          </select>
        </label>
        <label className="field">
          <span>Zona/Barrio</span>
          <input
            className="input"
            placeholder="Ej: Centro, Norte, Sur..."
            value={form.zona_barrio}
            onChange={({ target }) => onChange({ zona_barrio: target.value })}
          />
        </label>
        <label className="field">
          <span>Estado</span>
          <select value={form.estado} onChange={({ target }) => onChange({ estado: target.value })}>
            {!STATES.has(form.estado) && <option>{form.estado}</option>}
            {[...STATES].map(([state, label]) => (
              <option key={state} value={state}>
                {label}
              </option>
            ))}
          </select>
        </label>
        <fieldset className="field whole">
          <legend>Fecha de Ejecución</legend>
          <DatePickerButton
            active={form.fecha_vigencia !== ''}
            minWidth={180}
            value={form.fecha_vigencia}
            onChange={(fecha_vigencia) => onChange({ fecha_vigencia })}
          />
        </fieldset>
        <footer className="whole">
          <button type="button" className="btn" onClick={onCancel}>
            Cancelar
          </button>
          <button type="button" className="btn primary" disabled={isBusy} onClick={onSave}>
            <Save aria-hidden="true" /> Guardar
          </button>
        </footer>
      </div>
    </section>
  );
}
