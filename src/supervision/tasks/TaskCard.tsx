/*
 * Draws one task as a card with its facts, progress, pending dependencies and the buttons its
 * viewer may use. The rules decide which buttons appear from the task's state and the viewer's
 * permissions, and a click goes to the operations or to the parent's callbacks. The card keeps no
 * copy of the task, so a new state shows when the parent passes the changed row. Whether the
 * details are open is also decided by the parent.
 */
import {
  Check,
  ChevronDown,
  ChevronUp,
  Link2,
  Repeat,
  ShieldCheck,
  SquarePen,
  Trash2,
} from 'lucide-react';
import type { ReactNode } from 'react';
import { useAction } from '@/controls/useAction';
import cards from '@/supervision/crm/controls/crmCards.module.css';
import { ProgressBar } from '@/supervision/crm/controls/ProgressBar';
import { formatTaskDateTime } from '@/supervision/tasks/taskDates';
import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import {
  canWorkOnTask,
  isTaskApprover,
  needsReview,
  type TaskViewer,
} from '@/supervision/tasks/taskRules';
import {
  describePriority,
  describeTaskState,
  isOpenTaskState,
  TASK_RELATIONS,
  type TaskState,
} from '@/supervision/tasks/taskVocabulary';
import type { TaskOperations } from '@/supervision/tasks/useTaskOperations';
import styles from './tasks.module.css';

export interface TaskCardProps {
  task: CrmTarea;
  viewer: TaskViewer;
  operations: TaskOperations;
  /**
   * Worked out by the parent from its clock; it marks the facts line and adds VENCIDA to the date.
   */
  isOverdue: boolean;
  /** Number of its pending dependencies. */
  waitsFor: number;
  /** The open panel; null while it is closed. */
  details: ReactNode;
  onEdit(task: CrmTarea): void;
  onToggleDetails(taskId: string): void;
}

/**
 * The details must be exactly null while closed, because aria-expanded tests for null.
 */
export function TaskCard(props: TaskCardProps) {
  const { task, viewer, operations, isOverdue, waitsFor, details, onEdit, onToggleDetails } = props;
  // Shared by the buttons that change the state, so a running change disables each of them and a
  // second one cannot be started by clicking another.
  const moving = useAction();
  const canWork = canWorkOnTask(task, viewer);
  const isInReview = task.estado === 'EN_REVISION';
  // NINGUNA and a type missing from the vocabulary both give undefined, which leaves the relation
  // out of the facts. When the relation has no name, its id is shown instead.
  const relation = TASK_RELATIONS.find(({ id }) => id === task.relacionTipo && id !== 'NINGUNA');
  // Returns the properties to spread on a button. For example, moveTo('EN_PROGRESO') gives the
  // busy flag and a click that asks for that state.
  const moveTo = (target: TaskState) => ({
    disabled: moving.isBusy,
    onClick: () => moving.run(() => operations.changeTaskState(task, target)),
  });

  // Completing and approving both ask for COMPLETADA; needsReview changes only the label of the
  // first button here. A task in review drops that button and offers approval instead, and only to
  // an approver, so a viewer who can work on it but not approve it sees neither.
  return (
    <article className={cards.card} aria-label={task.titulo}>
      <div className="layout-stack-sm">
        <Badges task={task} />
        <h3>{task.titulo}</h3>
        {task.descripcion && <p className={cards.description}>{task.descripcion}</p>}
        <p className={`${cards.facts} ${styles.facts}`} data-overdue={isOverdue}>
          <span>
            {formatTaskDateTime(task.fechaVencimiento)}
            {isOverdue && ' · VENCIDA'}
          </span>
          <span>{task.responsableNombres.join(', ') || 'Sin responsable'}</span>
          {relation && (
            <span>{`${relation.label}: ${task.relacionNombre || task.relacionId}`}</span>
          )}
        </p>
      </div>
      <div className={cards.actions}>
        {canWork && task.estado === 'PENDIENTE' && (
          <button className="btn small" type="button" {...moveTo('EN_PROGRESO')}>
            Iniciar
          </button>
        )}
        {canWork && isOpenTaskState(task.estado) && !isInReview && (
          <button className="btn small secondary" type="button" {...moveTo('COMPLETADA')}>
            <Check aria-hidden="true" />
            {needsReview(task, viewer) ? 'Enviar a revisión' : 'Completar'}
          </button>
        )}
        {isInReview && isTaskApprover(task, viewer.actor, viewer.canApprove) && (
          <button className="btn small secondary" type="button" {...moveTo('COMPLETADA')}>
            <ShieldCheck aria-hidden="true" />
            Aprobar
          </button>
        )}
        {viewer.canEdit && (
          <button className="icon-btn" type="button" title="Editar" onClick={() => onEdit(task)}>
            <SquarePen aria-hidden="true" />
          </button>
        )}
        {viewer.canDelete && (
          <button
            className="icon-btn danger"
            type="button"
            title="Eliminar"
            onClick={() => operations.deleteTask(task)}
          >
            <Trash2 aria-hidden="true" />
          </button>
        )}
        <button
          className="btn small"
          type="button"
          aria-expanded={details !== null}
          onClick={() => onToggleDetails(task.id)}
        >
          {details ? <ChevronUp aria-hidden="true" /> : <ChevronDown aria-hidden="true" />}
          Detalles
        </button>
      </div>
      <div className={`kpi-progress-row ${cards.whole}`}>
        <ProgressBar
          label="Progreso"
          percent={task.progreso}
          color={task.estado === 'COMPLETADA' ? 'var(--success)' : 'var(--primary)'}
        />
        <span className="kpi-progress-value">{task.progreso}%</span>
      </div>
      {waitsFor > 0 && (
        <p className={`${cards.whole} ${styles.waiting}`}>
          <Link2 size={16} aria-hidden="true" />
          {waitsFor} {waitsFor === 1 ? 'dependencia pendiente' : 'dependencias pendientes'}
        </p>
      )}
      {details}
    </article>
  );
}

/**
 * The ids of the priority and the state are keys in the same list, so the two vocabularies must
 * not share an id. A missing recurrence and NINGUNA are treated alike and give no badge.
 */
function Badges({ task }: { task: CrmTarea }) {
  return (
    <div className={cards.line}>
      {[describePriority(task.prioridad), describeTaskState(task.estado)].map(
        ({ id, label, color, background }) => (
          <span key={id} className="badge" style={{ color, background }}>
            {label.toUpperCase()}
          </span>
        ),
      )}
      <span className="badge">{task.area}</span>
      {task.recurrencia && task.recurrencia !== 'NINGUNA' && (
        <span className={`badge ${styles.recurrence}`} title="Tarea recurrente">
          <Repeat size={12} aria-hidden="true" />
          {task.recurrencia}
        </span>
      )}
    </div>
  );
}
