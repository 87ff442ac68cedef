import { newRequestId } from '@/core/documents/requestIds';

/** Milliseconds after a failure in which the same content is taken for the same write. */
const RETRY_TIME = 10 * 60_000;

const unanswered = new Map<string, { id: string; since: number }>();

/**
 * For a service that creates documents and whose callers keep no `useAttemptId`: `write` gets an id for them, and the same
 * one again when the same content is sent soon after a failure. As a "create", what was stored already then stays single.
 */
export async function underAttemptId<T>(
  content: unknown,
  write: (id: string) => Promise<T>,
): Promise<T> {
  const key = JSON.stringify(content);
  const earlier = unanswered.get(key);
  const isRetry = earlier && Date.now() - earlier.since < RETRY_TIME;
  const attempt = { id: isRetry ? earlier.id : newRequestId(), since: Date.now() };
  unanswered.set(key, attempt);
  const result = await write(attempt.id);
  unanswered.delete(key);
  return result;
}
