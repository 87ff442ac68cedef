import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { chosenFileKey, chosenFileProblem } from '@/settings/support/attachmentRules';

/** The detail shows only where the company has worded the title with a place for it. */
export type SuccessNotice = [title: string, detail: string];

interface Sending {
  /** What was typed: while it and the files stay the same, another press is the same attempt. */
  values: unknown;
  /** Gives the names of the files that could not be attached. */
  store(attemptId: string): Promise<string[]>;
  /** Empties the form. */
  onStored(): void;
  success(attemptId: string): SuccessNotice;
  /** The words before the names of failed files. */
  warning(attemptId: string): string;
  failureText: string;
}

/** The files of a case or a comment, and its sending. A failure keeps text and files. */
export function useSending() {
  const [files, setFiles] = useState<File[]>([]);
  const { isBusy, run } = useAction();
  const attempt = useAttemptId();

  const send = ({ values, store, onStored, success, warning, failureText }: Sending) => {
    const problem = chosenFileProblem(files);
    if (problem) return showErrorAlert(problem);
    void run(async () => {
      const id = attempt.take([values, files.map(chosenFileKey)]);
      const failed = await store(id);
      attempt.settle();
      setFiles([]);
      onStored();
      const [title, detail] = success(id);
      if (failed.length > 0) showWarningAlert(`${warning(id)}: ${failed.join(', ')}.`);
      else showSuccessAlert(title, [detail]);
    }, failureText);
  };

  return { files, setFiles, isBusy, send };
}
