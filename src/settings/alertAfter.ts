import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';

/** A failure notice for `useAction`: the words, a colon and what went wrong. */
export const alertAfter =
  (words: string) =>
  (error: unknown): void =>
    showErrorAlert(`${words}: ${getErrorText(error)}`);
