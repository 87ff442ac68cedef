import { useRef, useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText, NO_ANSWER, NO_CONNECTION } from '@/core/messages/errorText';

/** The text (or message key) of the error alert, or a function that tells the failure in its own way. */
export type FailureNotice = string | ((error: unknown) => void);

export interface Action {
  isBusy: boolean;
  /** For handlers: true from the press on, before the screen is drawn again. */
  isRunning(): boolean;
  /**
   * Does the work unless one is under way. Never rejects; resolves with whether the work ran to its end.
   * Without `onFailure` the error's own text is shown. Empty a form at the end of `work`: a failure then keeps it.
   */
  run(work: () => unknown, onFailure?: FailureNotice): Promise<boolean>;
}

/** An alert for the person, and a line in the console that says where it happened. A missing connection is named. */
export const alertAndLog =
  (text: string, logLine: string) =>
  (error: unknown): void => {
    console.error(logLine, error);
    const reason = getErrorText(error);
    showErrorAlert([NO_CONNECTION, NO_ANSWER].includes(reason) ? reason : text);
  };

function tellFailure(error: unknown, notice: FailureNotice | undefined): void {
  if (typeof notice === 'function') {
    notice(error);
    return;
  }
  console.error(error);
  showErrorAlert(notice ?? getErrorText(error));
}

/** The work of a button, or of several that exclude each other: one at a time, however often it is asked for. */
export function useAction(): Action {
  const [isBusy, setIsBusy] = useState(false);
  const running = useRef(false);
  const mark = (isUnderWay: boolean) => {
    running.current = isUnderWay;
    setIsBusy(isUnderWay);
  };

  const isRunning = () => running.current;
  const run: Action['run'] = async (work, onFailure) => {
    if (running.current) return false;
    mark(true);
    try {
      await work();
    } catch (error) {
      mark(false);
      tellFailure(error, onFailure);
      return false;
    }
    mark(false);
    return true;
  };

  return { isBusy, isRunning, run };
}
