/*
 * Narrows a task list by state, area and text, which must all match, and keeps its order. The
 * moment is passed in, so overdue tasks are judged against the caller's clock.
 */
import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import { isTaskOverdue } from '@/supervision/tasks/taskRules';
import type { TaskArea, TaskState } from '@/supervision/tasks/taskVocabulary';

export interface TaskFilters {
  search: string;
  /**
   * 'VENCIDAS' is no stored state: it is worked out from the due date and whether the task is
   * open.
   */
  estado: TaskState | 'TODAS' | 'VENCIDAS';
  area: TaskArea | 'TODAS';
}

export const NO_TASK_FILTERS: TaskFilters = { search: '', estado: 'TODAS', area: 'TODAS' };

/**
 * From 0 to 3; a search of blanks alone doesn't count.
 */
export const countActiveFilters = ({ search, estado, area }: TaskFilters) =>
  [search.trim() !== '', estado !== 'TODAS', area !== 'TODAS'].filter(Boolean).length;

export function filterTasks(
  tasks: CrmTarea[],
  { search, estado, area }: TaskFilters,
  now: Date,
): CrmTarea[] {
  // A blank search becomes '', which any text includes, so it excludes nothing.
  const wanted = search.trim().toLowerCase();
  const hasState = (task: CrmTarea) =>
    estado === 'VENCIDAS' ? isTaskOverdue(task, now) : estado === 'TODAS' || task.estado === estado;
  const mentions = (task: CrmTarea) =>
    [
      task.titulo,
      task.descripcion,
      task.area,
      task.relacionNombre,
      ...task.responsableNombres,
    ].some((text) => text.toLowerCase().includes(wanted));
  return tasks.filter(
    (task) => hasState(task) && (area === 'TODAS' || task.area === area) && mentions(task),
  );
}
