import { useId } from 'react';
import { useVisitForm } from '@/admin/visits/useVisitForm';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { SaveVisit } from '@/controls/app/handlerTypes';
import { DatePickerButton } from '@/controls/DatePickerButton';
import type { AdminUser } from '@/core/users/adminUsers';
import { isMerchandiserRole } from '@/core/users/roleCategories';
import styles from './ClientVisitsPanel.module.css';

export interface VisitFormProps {
  clienteCodigo: string;
  adminUsers: readonly AdminUser[];
  onAddVisita: SaveVisit;
}

/** A button, and behind it the form that assigns a visit to a merchandiser. */
export function VisitForm({ clienteCodigo, adminUsers, onAddVisita }: VisitFormProps) {
  const merchandisers = adminUsers.filter(({ roleId }) => isMerchandiserRole(roleId));
  const form = useVisitForm(clienteCodigo, merchandisers, onAddVisita);
  const { draft, change, isSaving } = form;
  const dateLabel = useId();
  const isAwaited = useIsAwaited('users');

  if (!form.isOpen) {
    return (
      <div className={styles.band}>
        <button className="btn small" type="button" onClick={() => form.setIsOpen(true)}>
          + Programar Nueva Visita
        </button>
      </div>
    );
  }
  return (
    <form
      className={styles.band}
      onSubmit={(event) => {
        event.preventDefault();
        void form.submitScheduledVisit();
      }}
    >
      <div className="form-grid">
        <label className="field whole">
          <span>Asignar a Mercaderista (*)</span>
          <select
            value={draft.merchandiserId}
            onChange={(event) => change({ merchandiserId: event.target.value })}
          >
            {merchandisers.map(({ id, username }) => (
              <option key={id} value={id}>
                {username}
              </option>
            ))}
            {!merchandisers.length && (
              <option value="">
                {isAwaited ? 'Cargando...' : 'No hay mercaderistas disponibles'}
              </option>
            )}
          </select>
        </label>
        {/* biome-ignore lint/a11y/useSemanticElements: one button needs no frame of a fieldset */}
        <div className="field" role="group" aria-labelledby={dateLabel}>
          <span id={dateLabel}>Fecha (*)</span>
          <DatePickerButton
            value={draft.date}
            onChange={(date) => change({ date })}
            buttonLabel="Fecha"
            active={draft.date !== ''}
            fullWidth
          />
        </div>
        <label className="field">
          <span>Hora</span>
          <input
            className="input"
            type="time"
            value={draft.time}
            onChange={(event) => change({ time: event.target.value })}
          />
        </label>
        <label className="field whole">
          <span>Motivo (*)</span>
          <input
            className="input"
            placeholder="Motivo de la visita..."
            value={draft.reason}
            onChange={(event) => change({ reason: event.target.value })}
          />
        </label>
        <label className="field whole">
          <span>Comentario</span>
          <textarea
            rows={3}
            placeholder="Comentarios adicionales sobre la visita..."
            value={draft.comment}
            onChange={(event) => change({ comment: event.target.value })}
          />
        </label>
        <label className="field whole">
          <span>Imagen</span>
          <input
            className="input"
            type="file"
            accept="image/*"
            onChange={(event) => {
              if (!form.choosePhoto(event.target.files?.[0] ?? null)) event.target.value = '';
            }}
          />
          {draft.photo && <small>{`Archivo: ${draft.photo.name}`}</small>}
        </label>
      </div>
      <footer>
        <button className="btn" type="button" onClick={() => form.setIsOpen(false)}>
          Cancelar
        </button>
        <button className="btn primary" type="submit" disabled={isSaving}>
          {isSaving ? 'Guardando...' : 'Guardar Visita'}
        </button>
      </footer>
    </form>
  );
}
