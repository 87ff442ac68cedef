/*
 * Connects the live list of tasks to the board and to the form dialog. The rows feed a summary
 * that goes both to the board and to the parent, while the operations and the minute clock are
 * created here and handed down. Opening the editor with null starts a new task, and opening it
 * with a task edits that one.
 */
import { useEffect } from 'react';
import { useMinuteClock } from '@/controls/useMinuteClock';
import { useOpened } from '@/supervision/crm/controls/useOpened';
import { useLiveRows } from '@/supervision/crm/useLiveRows';
import type { TaskSaveInput } from '@/supervision/tasks/saveTask';
import { TaskBoard } from '@/supervision/tasks/TaskBoard';
import { TaskFormDialog } from '@/supervision/tasks/TaskFormDialog';
import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import type { TaskPermissions } from '@/supervision/tasks/taskRules';
import { liveTasks } from '@/supervision/tasks/taskService';
import { type CrmTaskSummary, summarizeTasks } from '@/supervision/tasks/taskSummary';
import { useTaskOperations } from '@/supervision/tasks/useTaskOperations';

export interface CrmTaskManagerProps extends TaskPermissions, TaskSaveInput {
  /** When false nothing is drawn, but the list and its summary stay alive. */
  active: boolean;
  /** Only the actor's own tasks. */
  restrictToAssigned: boolean;
  /** Where the toolbar stands on a narrow screen; without it above the list. */
  toolbarSlot: HTMLElement | null;
  /** Null until the tasks are there. */
  onSummaryChange(summary: CrmTaskSummary | null): void;
}

export function CrmTaskManager(props: CrmTaskManagerProps) {
  const { active, actor, restrictToAssigned, users, clients, opportunities, onSummaryChange } =
    props;
  const { canManage, canEdit, canDelete, canApprove } = props;
  const viewer = { actor, canManage, canEdit, canDelete, canApprove };
  const userId = restrictToAssigned ? actor.id : null;
  // The key is a JSON text, so the unrestricted list has the key 'null' and a user u-1 has
  // '"u-1"'. The value null itself is kept for a restricted actor whose id is empty.
  const { rows: tasks, loading } = useLiveRows<CrmTarea>(
    userId === '' ? null : JSON.stringify(userId),
    (onRows) => liveTasks(userId)(onRows),
  );
  const now = useMinuteClock();
  const editor = useOpened<CrmTarea | null>();
  const operations = useTaskOperations(tasks, viewer);
  const summary = summarizeTasks(tasks, now);
  // Runs again when the rows, the minute or the callback change. The parent should pass a stable
  // onSummaryChange, since a function made anew on each render would repeat the report each time.
  useEffect(
    () => onSummaryChange(loading ? null : summarizeTasks(tasks, now)),
    [loading, tasks, now, onSummaryChange],
  );

  return (
    <>
      <TaskBoard
        active={active}
        tasks={tasks}
        loading={loading}
        summary={summary}
        now={now}
        restrictToAssigned={restrictToAssigned}
        viewer={viewer}
        toolbarSlot={props.toolbarSlot}
        operations={operations}
        onCreate={() => editor.open(null)}
        onEdit={editor.open}
      />
      {editor.shown && (
        <TaskFormDialog
          task={editor.shown.subject}
          tasks={tasks}
          input={{ users, clients, opportunities, actor }}
          onClose={editor.close}
        />
      )}
    </>
  );
}
