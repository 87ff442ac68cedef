/*
 * Draws one day of one person: a headline with name, date and route, the day's figures, and the
 * feedback from the summary. A card with isRouteOnly stands for a day without a stored summary, so
 * it is marked as in progress and has neither a delete button nor feedback. Deleting goes through
 * a confirmation and then through useAction, whose busy state disables the button. The card
 * doesn't remove itself; it is gone once the parent no longer passes it.
 */
import { Trash2 } from 'lucide-react';
import { alertAndLog, useAction } from '@/controls/useAction';
import { confirmAction, showSuccessAlert } from '@/core/messages/alertService';
import controls from '@/supervision/supervisor/controls/supervisorControls.module.css';
import { TitledTexts } from '@/supervision/supervisor/controls/TitledTexts';
import { deleteDaySummary } from '../deleteFieldReports';
import styles from './DailyReports.module.css';
import {
  type DayCard,
  type DayFigures,
  moodSign,
  satisfactionStars,
  shownFigures,
} from './dayCards';

export interface DayReportCardProps {
  card: DayCard;
  /** For a summary that names nobody. */
  collaboratorName: string;
  routeName: string;
  figures: DayFigures | undefined;
}

export function DayReportCard({ card, collaboratorName, routeName, figures }: DayReportCardProps) {
  // Each card has its own action, so a deletion in progress disables only that card's button.
  const deleting = useAction();
  // Uses || so that an empty usuarioNombre also gives way to the collaborator's name.
  const name = card.usuarioNombre || collaboratorName;
  // Nothing is deleted on the click itself; the deletion sits in the callback handed to
  // confirmAction.
  const askToDelete = () =>
    confirmAction(`¿Eliminar el registro de ${name} del ${card.fecha}?`, async () => {
      await deleting.run(
        async () => {
          // Awaited before the success message, so a failed deletion skips it and goes to the
          // error handler below.
          await deleteDaySummary(card);
          showSuccessAlert('Registro eliminado correctamente');
        },
        alertAndLog('Error al eliminar el registro', 'Error eliminando registro:'),
      );
    });

  // The title keeps the stored word, since different moods can share a sign. A missing mood
  // becomes "", which moodSign shows as the neutral face.
  const mood = (
    <span className={styles.sign} title={card.estadoAnimo}>
      {moodSign(card.estadoAnimo ?? '')}
    </span>
  );
  const stars = <span className={styles.sign}>{satisfactionStars(card.nivelSatisfaccion)}</span>;
  // An empty comment gets the muted placeholder, so the caption never stands over nothing.
  const comments = card.comentarios || <span className="muted">Sin comentarios</span>;
  // Style and text hang on the same test: an empty text reads as no obstacles.
  const obstacles = (
    <span className={card.obstaculos ? styles.hindered : styles.unhindered}>
      {card.obstaculos || '✓ Sin obstáculos'}
    </span>
  );

  return (
    <article
      className={`card card-content layout-section ${card.isRouteOnly ? styles.routeOnly : ''}`}
    >
      <div className={controls.headline}>
        <div>
          <strong>{name}</strong>
          <p className="muted">
            {card.fecha} • {routeName}
          </p>
        </div>
        {card.isRouteOnly ? (
          <span className="pill waiting">EN CURSO</span>
        ) : (
          <>
            <span className="pill ok">TERMINADA</span>
            <button
              type="button"
              className="icon-btn danger"
              title="Eliminar"
              aria-label="Eliminar"
              disabled={deleting.isBusy}
              onClick={askToDelete}
            >
              <Trash2 aria-hidden="true" />
            </button>
          </>
        )}
      </div>
      <dl className={`figures ${styles.figures}`}>
        {shownFigures(figures).map(([caption, text]) => (
          <div key={caption}>
            <dt>{caption}</dt>
            <dd>{text}</dd>
          </div>
        ))}
      </dl>
      {!card.isRouteOnly && (
        <TitledTexts
          className={styles.feedback}
          texts={[
            ['Ánimo', mood],
            ['Satisfacción', stars],
            ['Comentarios', comments],
            ['Obstáculos', obstacles],
          ]}
        />
      )}
    </article>
  );
}
