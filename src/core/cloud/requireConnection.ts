import { NO_CONNECTION } from '@/core/messages/errorText';

/** A plain write never answers without a connection. Where somebody waits for the answer, fail before sending it. */
export function requireConnection(): void {
  if (navigator.onLine === false) throw new Error(NO_CONNECTION);
}
