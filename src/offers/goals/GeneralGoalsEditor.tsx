/*
 * Edits the general goals of one plan in a dialog drawn straight into the page's body. Removals
 * change a local list only, while a new goal or the save button passes the list to the plan
 * through `handOver` and closes. The other ways out drop the local changes. Narrow screens and
 * touch devices get cards in place of the table and no cancel button in the footer.
 */
import { Target } from 'lucide-react';
import { useId, useState } from 'react';
import { createPortal } from 'react-dom';
import { useDialogFocus } from '@/controls/useDialogFocus';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { GoalList } from '@/offers/goals/GoalList';
import type { RetoAsignado } from '@/offers/goals/generalGoals';
import { NewGoalForm } from '@/offers/goals/NewGoalForm';
import type { PlanSectionEditorProps } from '@/offers/sections/sectionEditorProps';
import styles from './GeneralGoalsEditor.module.css';

export type GeneralGoalsEditorProps = PlanSectionEditorProps;

/** An iPad calls itself a Macintosh. */
function isTouchDevice(): boolean {
  // One sign is enough: a known name in the user agent, a coarse pointer, or a Macintosh with more
  // than one touch point. Where `matchMedia` doesn't exist, the optional call gives undefined,
  // which counts as no.
  const { userAgent, maxTouchPoints } = navigator;
  return (
    /iphone|ipad|ipod|android/i.test(userAgent) ||
    Boolean(window.matchMedia?.('(pointer: coarse)').matches) ||
    (userAgent.includes('Macintosh') && maxTouchPoints > 1)
  );
}

/** Works on a copy of the plan's goals. Key it by the plan's id. */
export function GeneralGoalsEditor({
  currentOferta,
  setCurrentOferta,
  onClose,
}: GeneralGoalsEditorProps) {
  // The plan's goals are read at mounting only, so a later change of `currentOferta` doesn't reach
  // this list. That is why the key has to change with the plan.
  const [goals, setGoals] = useState(currentOferta.retosAsignados ?? []);
  // Passed uncalled, so React runs the test for the first render and keeps the answer.
  const [isTouch] = useState(isTouchDevice);
  // The hook stands on the left so that it runs on every render; behind `isTouch ||` it could be
  // skipped, which React forbids.
  const forFingers = useIsMobile() || isTouch;
  const panel = useDialogFocus<HTMLDivElement>();
  const titleId = useId();

  // The goals replace those of the plan and its other fields are kept. Adding a goal comes through
  // here too, so it also stores earlier removals: with three goals, one removed and one added, the
  // plan receives three and the dialog closes.
  const handOver = (retosAsignados: RetoAsignado[]) => {
    setCurrentOferta({ ...currentOferta, retosAsignados });
    onClose();
  };

  // In the body the dialog is free of clipping and stacking by the elements around its caller. The
  // test on `target` lets only a press on the backdrop itself close it, not one that bubbles up
  // from the panel.
  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard leaves through the buttons inside
    <div
      className={forFingers ? `retos-modal-root is-mobile ${styles.touch}` : 'retos-modal-root'}
      role="presentation"
      // Not on click: text that is marked from the inside outwards ends with one.
      onMouseDown={(event) => event.target === event.currentTarget && onClose()}
    >
      <div
        ref={panel}
        className="modal-wide"
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        tabIndex={-1}
      >
        <header className="modal-header-new">
          <h2 className={`modal-title-text ${styles.title}`} id={titleId}>
            <Target aria-hidden="true" /> RETOS Y OBJETIVOS GENERALES
          </h2>
          <p className="modal-subtitle">Configura metas globales para la operación</p>
          <button
            type="button"
            className="modal-sheet-close"
            aria-label="Cerrar"
            onClick={() => onClose()}
          >
            ✕
          </button>
        </header>
        <div className={`modal-content-new ${styles.body}`}>
          <NewGoalForm plan={currentOferta} onAdd={(goal) => handOver([...goals, goal])} />
          <h3>{`Objetivos Configurados (${goals.length})`}</h3>
          <GoalList
            goals={goals}
            asCards={forFingers}
            onRemove={(id) => setGoals(goals.filter((goal) => goal.id !== id))}
          />
        </div>
        <footer className="modal-footer-new">
          {forFingers ? null : (
            <button type="button" className="btn" onClick={() => onClose()}>
              Cancelar
            </button>
          )}
          <button type="button" className="btn primary" onClick={() => handOver(goals)}>
            Guardar
          </button>
        </footer>
      </div>
    </div>,
    document.body,
  );
}
