import { NO_CONNECTION } from '@/core/messages/errorText';

/** Where somebody waits for an answer that wouldn't come without a connection, fail before asking. `transact` does it. */
export function requireConnection(): void {
  if (navigator.onLine === false) throw new Error(NO_CONNECTION);
}
