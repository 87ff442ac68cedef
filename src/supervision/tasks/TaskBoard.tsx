/*
 * Draws the task list with its toolbar, counters, filter dialog and one open details panel. The
 * tasks come from the parent and pass through the filters into the cards, while changes go back
 * through the operations and callbacks. Filters, the open card and the unsent drafts are held
 * here, above the cards, so that they do not depend on a card staying drawn. The counters describe
 * the summary given by the parent, not the filtered list.
 */
import { CircleCheckBig, ClipboardList, Clock, Eye, ListFilter, TriangleAlert } from 'lucide-react';
import { useState } from 'react';
import { createPortal } from 'react-dom';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { CardWindow } from '@/supervision/crm/controls/CardWindow';
import { CountBadge } from '@/supervision/crm/controls/CountBadge';
import { CreateButton } from '@/supervision/crm/controls/CreateButton';
import cards from '@/supervision/crm/controls/crmCards.module.css';
import { TaskCard } from '@/supervision/tasks/TaskCard';
import { TaskDetails } from '@/supervision/tasks/TaskDetails';
import { TaskFilterDialog } from '@/supervision/tasks/TaskFilterDialog';
import { countActiveFilters, filterTasks, NO_TASK_FILTERS } from '@/supervision/tasks/taskFilters';
import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import { isTaskOverdue, pendingDependencies, type TaskViewer } from '@/supervision/tasks/taskRules';
import type { CrmTaskSummary } from '@/supervision/tasks/taskSummary';
import { isOpenTaskState } from '@/supervision/tasks/taskVocabulary';
import { useTaskDrafts } from '@/supervision/tasks/useTaskDrafts';
import type { TaskOperations } from '@/supervision/tasks/useTaskOperations';
import styles from './tasks.module.css';

export interface TaskBoardProps {
  /** While false the board shows nothing, and keeps its filters and drafts. */
  active: boolean;
  /**
   * The unfiltered tasks; they serve the list and also the search for pending dependencies.
   */
  tasks: CrmTarea[];
  loading: boolean;
  summary: CrmTaskSummary;
  now: Date;
  restrictToAssigned: boolean;
  viewer: TaskViewer;
  /**
   * Null draws the toolbar in its place above the list.
   */
  toolbarSlot: HTMLElement | null;
  operations: TaskOperations;
  onCreate(): void;
  onEdit(task: CrmTarea): void;
}

export function TaskBoard(props: TaskBoardProps) {
  const {
    tasks,
    loading,
    summary,
    now,
    restrictToAssigned,
    viewer,
    toolbarSlot,
    operations,
    onEdit,
  } = props;
  const [filters, setFilters] = useState(NO_TASK_FILTERS);
  const [isFiltering, setIsFiltering] = useState(false);
  // Keeps the id and not the task, so the panel shows the current row of the list after an update.
  const [openTaskId, setOpenTaskId] = useState<string | null>(null);
  const draftsOf = useTaskDrafts();
  // This exit must stay below the hooks: React needs the same hooks in the same order on each
  // render, and the state above survives while nothing is drawn.
  if (!props.active) return null;

  const listed = filterTasks(tasks, filters, now);
  const activeFilters = countActiveFilters(filters);
  // At most one panel is open. With 'a' open, toggling 'b' moves the panel to 'b', and toggling
  // 'a' closes it.
  const toggleDetails = (id: string) => setOpenTaskId((last) => (last === id ? null : id));
  const toolbar = (
    <div className={styles.toolbar}>
      <button
        className={`btn small ${styles.filter} ${activeFilters > 0 ? 'secondary' : ''}`}
        type="button"
        aria-label="Filtrar tareas"
        title="Filtrar tareas"
        onClick={() => setIsFiltering(true)}
      >
        <ListFilter aria-hidden="true" />
        <CountBadge count={activeFilters} />
      </button>
      {viewer.canManage && <CreateButton label="Crear tarea" onClick={props.onCreate} />}
    </div>
  );

  // The toolbar is portalled into the slot, yet its clicks still set the state of this component.
  // The empty message waits for loading to end, so that a list on its way does not look empty.
  // Dependencies are looked up in tasks and not in listed, because a filter that hides a
  // prerequisite must not lower the count on the card.
  return (
    <div className="layout-section">
      {toolbarSlot ? createPortal(toolbar, toolbarSlot) : toolbar}
      {summary.total > 0 && <SummaryCards summary={summary} isOwn={restrictToAssigned} />}
      {loading && <LoadingRows label="Cargando tareas…" />}
      {!loading && listed.length === 0 && (
        <EmptyState
          list={null}
          icon={<ClipboardList aria-hidden="true" />}
          message={
            restrictToAssigned
              ? 'No tienes tareas asignadas con estos filtros.'
              : 'No hay tareas con estos filtros.'
          }
        />
      )}
      <CardWindow records={listed} height={150} isWanted={({ estado }) => isOpenTaskState(estado)}>
        {(task) => (
          <TaskCard
            task={task}
            viewer={viewer}
            operations={operations}
            isOverdue={isTaskOverdue(task, now)}
            waitsFor={pendingDependencies(task, tasks).length}
            onEdit={onEdit}
            onToggleDetails={toggleDetails}
            details={
              task.id === openTaskId ? (
                <TaskDetails
                  task={task}
                  viewer={viewer}
                  operations={operations}
                  drafts={draftsOf(task.id)}
                />
              ) : null
            }
          />
        )}
      </CardWindow>
      <p className={cards.hint}>
        Crea, asigna y da seguimiento a tareas comerciales, administrativas o logísticas desde un
        solo lugar.
      </p>
      {isFiltering && (
        <TaskFilterDialog
          filters={filters}
          onChange={setFilters}
          onClose={() => setIsFiltering(false)}
        />
      )}
    </div>
  );
}

/**
 * Shows four counters of the summary; isOwn changes the wording of the first one only. The board
 * leaves them out when the total is 0.
 */
function SummaryCards({ summary, isOwn }: { summary: CrmTaskSummary; isOwn: boolean }) {
  // The labels also serve as React keys, so they must differ from each other.
  const counters = [
    {
      label: isOwn ? 'Mis pendientes' : 'Pendientes',
      count: summary.pending,
      color: '#2563EB',
      Icon: Clock,
    },
    { label: 'Vencidas', count: summary.overdue, color: '#DC2626', Icon: TriangleAlert },
    { label: 'En revisión', count: summary.review, color: '#7C3AED', Icon: Eye },
    { label: 'Completadas', count: summary.completed, color: '#059669', Icon: CircleCheckBig },
  ];
  return (
    <dl className={styles.summary}>
      {counters.map(({ label, count, color, Icon }) => (
        <div key={label} className="card">
          <dt>
            <Icon size={18} color={color} aria-hidden="true" />
            {label}
          </dt>
          <dd style={{ color }}>{count}</dd>
        </div>
      ))}
    </dl>
  );
}
