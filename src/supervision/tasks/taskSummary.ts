import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import { isTaskOverdue } from '@/supervision/tasks/taskRules';
import { isOpenTaskState } from '@/supervision/tasks/taskVocabulary';

export interface CrmTaskSummary {
  total: number;
  /** All open tasks. */
  pending: number;
  overdue: number;
  review: number;
  completed: number;
  /** In review, overdue or due within 24 hours. */
  alerts: number;
}

export function summarizeTasks(tasks: CrmTarea[], now: Date): CrmTaskSummary {
  const count = (holds: (task: CrmTarea) => boolean) => tasks.filter(holds).length;
  const justOverADayAhead = new Date(now.getTime() + 86_400_001);
  return {
    total: tasks.length,
    pending: count(({ estado }) => isOpenTaskState(estado)),
    overdue: count((task) => isTaskOverdue(task, now)),
    review: count(({ estado }) => estado === 'EN_REVISION'),
    completed: count(({ estado }) => estado === 'COMPLETADA'),
    alerts: count(
      (task) => task.estado === 'EN_REVISION' || isTaskOverdue(task, justOverADayAhead),
    ),
  };
}
