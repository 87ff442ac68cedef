import { useState } from 'react';

interface Drafts {
  comment?: string;
  /** The stored evidence shows until something is typed. */
  evidence?: string;
}

interface EditedComment {
  id: string;
  text: string;
}

/** What is typed in one task's details and not yet sent. */
export interface TaskDrafts extends Drafts {
  change(drafts: Drafts): void;
  /** Empties the comment's field, unless more was typed since `text` was sent. */
  clearComment(text: string): void;
  /** One at a time on the whole board. */
  editedComment: EditedComment | null;
  editComment(comment: EditedComment | null): void;
}

/** Gives the drafts of a task by its id; they outlast its details panel. */
export function useTaskDrafts(): (taskId: string) => TaskDrafts {
  const [byTask, setByTask] = useState<ReadonlyMap<string, Drafts>>(new Map());
  const [edited, setEdited] = useState<{ taskId: string; comment: EditedComment | null } | null>(
    null,
  );
  return (taskId) => {
    const update = (describe: (last: Drafts) => Drafts) =>
      setByTask((last) => new Map(last).set(taskId, describe(last.get(taskId) ?? {})));
    return {
      ...byTask.get(taskId),
      change: (drafts) => update((last) => ({ ...last, ...drafts })),
      clearComment: (text) =>
        update((last) => (last.comment === text ? { ...last, comment: '' } : last)),
      editedComment: edited?.taskId === taskId ? edited.comment : null,
      editComment: (comment) => setEdited({ taskId, comment }),
    };
  };
}
