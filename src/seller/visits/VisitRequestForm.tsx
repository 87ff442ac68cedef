/*
 * Collects a request for a merchandiser's visit and hands it to the caller to be saved. The text
 * entries live in one request object, which the rules of visitRequest check and turn into words;
 * the photos are held beside it. Saving goes from the checks through the connection test to
 * onSaveVisit, and the form closes when that reports success. After a refusal or a failed save the
 * entries remain for another try.
 */
import { useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { SaveVisit } from '@/controls/app/handlerTypes';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { useAction } from '@/controls/useAction';
import { localClockTime, todayLocalISODate } from '@/core/calendar/calendarDates';
import { showWarningAlert } from '@/core/messages/alertService';
import { NO_CONNECTION } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';
import type { AdminUser } from '@/core/users/adminUsers';
import { isMerchandiserRole } from '@/core/users/roleCategories';
import styles from '@/seller/visits/MerchandiserVisitEditor.module.css';
import { VisitPhotos } from '@/seller/visits/VisitPhotos';
import {
  describeRequest,
  findMissingField,
  lacksObservation,
  needsObservation,
  type VisitRequest,
  visitProblemOptions,
} from '@/seller/visits/visitRequest';

export interface VisitRequestFormProps {
  /**
   * Its code goes out with the visit, and its stored visit date and time are the form's first
   * values.
   */
  selected: Cliente;
  adminUsers: readonly AdminUser[];
  /**
   * Takes its arguments by position: merchandiser, client code, date, time, motive, comment,
   * photos. A truthy answer means that the form may close.
   */
  onSaveVisit: SaveVisit;
  /** Leaves the editing. */
  onClose(): void;
}

export function VisitRequestForm(props: VisitRequestFormProps) {
  const { selected, adminUsers, onSaveVisit, onClose } = props;
  // The initial values are computed once, when the form mounts. A newer version of the client
  // therefore doesn't overwrite what was entered; to start over for another client, the parent
  // must change the form's key. Today and the current time fill in where the client has no stored
  // visit date or time.
  const [request, setRequest] = useState<VisitRequest>(() => ({
    merchandiserId: '',
    date: selected.mercaderista_visita_fecha || todayLocalISODate(),
    time: selected.mercaderista_visita_horario || localClockTime(),
    problemIds: [],
    observation: '',
  }));
  const [photos, setPhotos] = useState<readonly File[]>([]);
  const saving = useAction();
  // Tells an empty list that is still loading from one that really holds no merchandisers, so the
  // notice about nobody being registered doesn't show too early.
  const isAwaited = useIsAwaited('users');

  const { merchandiserId, date, time, problemIds } = request;
  const merchandisers = adminUsers.filter(({ roleId }) => isMerchandiserRole(roleId));
  // Merges into the latest held request, so two changes before the next render don't undo each
  // other's fields.
  const change = (fields: Partial<VisitRequest>) => setRequest((held) => ({ ...held, ...fields }));
  // Ids are added in the order of ticking. That order has no effect on the saved comment, which
  // follows the list of options.
  const tick = (id: string, isTicked: boolean) =>
    change({
      problemIds: isTicked ? [...problemIds, id] : problemIds.filter((held) => held !== id),
    });

  // The button is disabled while there is neither a photo nor a ticked problem, and these checks
  // don't repeat that rule. A visit with one photo and no problem passes without an observation.
  const handleSaveVisit = () => {
    // The first missing field is named alone, so a seller may meet several warnings one after
    // another.
    const missing = findMissingField(request);
    if (missing) return showWarningAlert(missing.key, [missing.field]);
    // Without a connection the write would never answer.
    if (!navigator.onLine) return showWarningAlert(NO_CONNECTION);
    const { motivo, comentario } = describeRequest(request);
    // While this runs, isBusy disables the button, so a second click can't book the visit twice.
    // The values are those of the render in which the click came; a later edit doesn't reach a
    // save under way. If onSaveVisit throws, onClose isn't reached.
    void saving.run(async () => {
      if (
        await onSaveVisit(merchandiserId, selected.codigo, date, time, motivo, comentario, photos)
      )
        onClose();
    });
  };

  return (
    <div className={styles.form}>
      <label className="field">
        <span>Asignar a Mercaderista *</span>
        <select
          className={merchandiserId ? styles.chosen : undefined}
          value={merchandiserId}
          onChange={(event) => change({ merchandiserId: event.target.value })}
        >
          <option value="">-- Seleccionar Mercaderista --</option>
          {merchandisers.map(({ id, username, name }) => (
            <option key={id} value={id}>
              {username || name || id}
            </option>
          ))}
        </select>
        {merchandisers.length === 0 && (
          <small className={isAwaited ? undefined : styles.nobody}>
            {isAwaited ? 'Cargando...' : 'No hay mercaderistas registrados en el sistema'}
          </small>
        )}
      </label>
      <fieldset className="field">
        <legend>Fecha y Hora de la Visita</legend>
        <div className={styles.moment}>
          <DatePickerButton
            value={date}
            onChange={(day) => change({ date: day })}
            buttonLabel="Fecha"
            active={!!date}
            minWidth={160}
          />
          <input
            className="input"
            type="time"
            aria-label="Hora"
            value={time}
            onChange={(event) => change({ time: event.target.value })}
          />
        </div>
      </fieldset>
      <fieldset className="field">
        <legend>Problemas Encontrados</legend>
        <div className={styles.problems}>
          {visitProblemOptions.map(({ id, label }) => (
            <label className="tick" key={id}>
              <input
                type="checkbox"
                checked={problemIds.includes(id)}
                onChange={(event) => tick(id, event.target.checked)}
              />
              {label}
            </label>
          ))}
        </div>
      </fieldset>
      <label className="field">
        <span>Observación Detallada {needsObservation(request) && '(Obligatoria)'}</span>
        <textarea
          aria-invalid={lacksObservation(request)}
          placeholder={
            needsObservation(request)
              ? 'Detalle la situación, el quiebre de stock, o la acción a seguir...'
              : 'Comentario general de la visita...'
          }
          value={request.observation}
          onChange={(event) => change({ observation: event.target.value })}
        />
      </label>
      <VisitPhotos photos={photos} onChange={setPhotos} />
      <div className={`action-bar ${styles.decisions}`}>
        <button className="btn" type="button" onClick={() => onClose()}>
          Cancelar
        </button>
        <button
          className="btn primary"
          type="button"
          disabled={saving.isBusy || (photos.length === 0 && problemIds.length === 0)}
          onClick={handleSaveVisit}
        >
          Guardar Visita ({photos.length} Fotos)
        </button>
      </div>
    </div>
  );
}
