/*
 * Collects the mood, achievements and obstacles of a day and hands them to the parent as one
 * summary. Submitting checks the notes, then sends under a time limit. Only a summary that was
 * stored or kept on the phone leaves the screen; after any other outcome the texts stay for
 * another try.
 */
import { Pencil } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useAction } from '@/controls/useAction';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { formatDay } from '@/core/formatting/dateFormats';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { NO_CONNECTION } from '@/core/messages/errorText';
import type { EnvioResumenDiario, EstadoAnimo } from '@/core/records/envioResumenDiario';
import { withTimeLimit } from '@/core/time/withTimeLimit';
import type { Sesion } from '@/core/users/sessionRecord';
import styles from './DailySummaryForm.module.css';

export interface DailySummaryFormProps {
  /**
   * Only the user is needed: it becomes the seller's id and also appears in the summary text.
   */
  session: Pick<Sesion, 'user'>;
  /** Stores the summary, or keeps it on the phone until there is a signal; false keeps the form and its texts. */
  onSummarySubmit: (summary: EnvioResumenDiario) => Promise<boolean | 'kept'>;
  /** Called once the summary is stored or kept. */
  onBack: () => void;
}

const MOODS: readonly { value: EstadoAnimo; face: string; word: string }[] = [
  { value: 'EXCELENTE', face: '😁', word: 'Excelente' },
  { value: 'BUENO', face: '🙂', word: 'Bueno' },
  { value: 'NORMAL', face: '😐', word: 'Normal' },
  { value: 'DIFICIL', face: '😓', word: 'Difícil' },
  { value: 'MALO', face: '😡', word: 'Malo' },
];

/** Milliseconds. A phone often counts as connected without a signal. */
const LONGEST_SENDING = 20_000;

/** Screen RESUMEN of the field homes. */
export function DailySummaryForm({ session, onSummarySubmit, onBack }: DailySummaryFormProps) {
  // A mood is chosen from the start and no click clears it, so the summary can't lack one.
  const [mood, setMood] = useState<EstadoAnimo>('NORMAL');
  const [notes, setNotes] = useState('');
  const [obstacles, setObstacles] = useState('');
  const { isBusy, run } = useAction();
  // Serves the heading only; the date that is sent is read anew in `send`.
  const today = useWorkingDate();

  const send = async () => {
    // Read at the moment of sending, so a form that was opened earlier doesn't pass on an old
    // date.
    const fecha = todayLocalISODate();
    // The separate fields are trimmed, whereas `resumenTexto` takes the notes and obstacles as
    // typed. An empty obstacles field is sent as an empty text.
    const storing = onSummarySubmit({
      vendedorId: session.user,
      fecha,
      estadoAnimo: mood,
      observaciones: notes.trim(),
      retos: obstacles.trim(),
      resumenTexto: `Resumen: ${session.user} | ${fecha} | ${mood}\nObs: ${notes}\nRetos: ${obstacles}`,
    });
    // The limit applies to the waiting: nothing is passed on that could cancel the storing, so it
    // may still finish after the limit has run out. If the waiting rejects, the lines below don't
    // run and the form stays open.
    const outcome = await withTimeLimit(storing, LONGEST_SENDING, NO_CONNECTION);
    if (!outcome) return showErrorAlert('No se pudo enviar el resumen.');
    // Needs its own comparison, because 'kept' is as truthy as true and would otherwise be
    // reported as sent.
    if (outcome === 'kept') {
      showWarningAlert(
        'No hay señal. El resumen quedó guardado en este teléfono y se enviará solo cuando vuelva.',
      );
    } else showSuccessAlert('Resumen enviado correctamente.');
    onBack();
  };

  // Without `preventDefault` the browser would submit the form itself and reload the page, losing
  // the texts.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    // The button is already disabled for blank notes, so this is a second guard. Notes made of
    // spaces alone count as blank.
    if (!notes.trim()) showErrorAlert('Por favor completa el estado de ánimo y las observaciones.');
    else void run(send, 'Error de conexión.');
  };

  // The mood buttons carry `type="button"` because a button inside a form submits it by default.
  // Everything is disabled while sending, so the texts can't drift from what was sent and a second
  // click can't send them twice.
  return (
    <div className={`layout-page ${styles.page}`}>
      <ScreenHeader
        icon={<Pencil aria-hidden="true" />}
        title="Resumen del Día"
        subtitle={`Fecha: ${formatDay(today)}`}
      />
      <form className={`card ${styles.form}`} onSubmit={submit}>
        <div className="card-content layout-stack-lg">
          <fieldset className="field" disabled={isBusy}>
            <legend>¿Cómo estuvo tu día?</legend>
            <div className={styles.moods}>
              {MOODS.map(({ value, face, word }) => (
                <button
                  key={value}
                  type="button"
                  aria-pressed={value === mood}
                  onClick={() => setMood(value)}
                >
                  <span>{face}</span> {word}
                </button>
              ))}
            </div>
          </fieldset>
          <label className="field">
            <span>Logros y Observaciones</span>
            <textarea
              rows={5}
              maxLength={500}
              placeholder="Escribe aquí los puntos clave del día..."
              value={notes}
              disabled={isBusy}
              onChange={(event) => setNotes(event.target.value)}
            />
          </label>
          <label className="field">
            <span>Retos o Bloqueos (Opcional)</span>
            <textarea
              rows={3}
              maxLength={300}
              placeholder="¿Algo impidió tu venta hoy?"
              value={obstacles}
              disabled={isBusy}
              onChange={(event) => setObstacles(event.target.value)}
            />
          </label>
        </div>
        <div className={`action-bar ${styles.bar}`}>
          <button type="submit" className="btn primary" disabled={isBusy || !notes.trim()}>
            {isBusy ? 'Enviando...' : 'Enviar Reporte →'}
          </button>
        </div>
      </form>
    </div>
  );
}
