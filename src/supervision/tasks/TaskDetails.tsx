/*
 * Shows the open panel of a task: checklist, evidence, comments and the buttons to pause or
 * cancel. Texts being typed come from the drafts and writes go through the operations, while the
 * task itself changes only through its props. The one value kept locally is a tick whose write has
 * not yet come back with the list.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import cards from '@/supervision/crm/controls/crmCards.module.css';
import { LineForm } from '@/supervision/tasks/LineForm';
import { TaskComments } from '@/supervision/tasks/TaskComments';
import type { CrmTarea, CrmTareaChecklistItem } from '@/supervision/tasks/taskRecords';
import { canWorkOnTask, type TaskViewer } from '@/supervision/tasks/taskRules';
import { isOpenTaskState, type TaskState } from '@/supervision/tasks/taskVocabulary';
import type { TaskDrafts } from '@/supervision/tasks/useTaskDrafts';
import type { TaskOperations } from '@/supervision/tasks/useTaskOperations';
import styles from './tasks.module.css';

export interface TaskDetailsProps {
  task: CrmTarea;
  viewer: TaskViewer;
  operations: TaskOperations;
  drafts: TaskDrafts;
}

export function TaskDetails(props: TaskDetailsProps) {
  const { task, viewer, operations, drafts } = props;
  const moving = useAction();
  const canWork = canWorkOnTask(task, viewer);
  // Ticking, pausing and cancelling need an open task as well as the right to work on it. Evidence
  // asks for that right alone, so it can still be added to a closed task.
  const canAdvance = canWork && isOpenTaskState(task.estado);
  const moveTo = (target: TaskState) => moving.run(() => operations.changeTaskState(task, target));

  // The evidence falls back to the stored text with ??, so a draft the user has emptied stays
  // empty. The key of a checklist item includes its text, so a reworded item starts afresh without
  // an old pending tick.
  return (
    <div className={`${cards.whole} ${styles.details}`}>
      <section>
        <h4>CHECKLIST</h4>
        {task.checklist.length === 0 && <p className="muted">Esta tarea no tiene checklist.</p>}
        {task.checklist.map((item) => (
          <ChecklistItem
            key={`${item.id} ${item.texto}`}
            item={item}
            disabled={!canAdvance}
            onTick={(completada) => operations.toggleTaskChecklistItem(task, item.id, completada)}
          />
        ))}
      </section>
      <section>
        <h4>EVIDENCIA O ENLACE</h4>
        <LineForm
          label="Evidencia o enlace"
          placeholder="URL, número de soporte o ubicación de la evidencia"
          submitLabel="Guardar"
          disabled={!canWork}
          text={drafts.evidence ?? task.evidencia}
          onType={(evidence) => drafts.change({ evidence })}
          onSubmit={(text) => operations.saveTaskEvidence(task, text)}
        />
      </section>
      <TaskComments {...props} />
      {canAdvance && (
        <div className={cards.actions}>
          <button
            className="btn small"
            type="button"
            disabled={moving.isBusy}
            onClick={() => moveTo('PAUSADA')}
          >
            PAUSAR TAREA
          </button>
          {viewer.canEdit && (
            <button
              className={`btn small ${cards.destroying}`}
              type="button"
              disabled={moving.isBusy}
              onClick={() => moveTo('CANCELADA')}
            >
              Cancelar
            </button>
          )}
        </div>
      )}
    </div>
  );
}

interface ChecklistItemProps {
  item: CrmTareaChecklistItem;
  disabled: boolean;
  /**
   * Resolves to false when the tick was not stored.
   */
  onTick(completada: boolean): Promise<boolean>;
}

function ChecklistItem({ item, disabled, onTick }: ChecklistItemProps) {
  const ticking = useAction();
  // A tick shows at once, until the list brings it or its write fails.
  const [chosen, setChosen] = useState<boolean | null>(null);
  // Setting state while rendering is allowed here because the condition turns false at once: with
  // chosen and completada both true, chosen becomes null and the next pass skips this line.
  if (chosen === item.completada) setChosen(null);
  const tick = (completada: boolean) =>
    ticking.run(async () => {
      // Must come before the await, or the box would keep its old value during the write. From a
      // stored false, a tick shows true, and a failed write brings false back.
      setChosen(completada);
      if (!(await onTick(completada))) setChosen(null);
    });
  return (
    <label className={`tick ${styles.item}`}>
      <input
        type="checkbox"
        checked={chosen ?? item.completada}
        disabled={disabled}
        onChange={({ target }) => tick(target.checked)}
      />
      {item.texto}
    </label>
  );
}
