/**
 * Half a second, in which the page before a reload lets go. In steps: a phone that is busy starting hears of a free lock
 * late, and its busy time counts as one step.
 */
const PATIENCE = { steps: 5, step: 100 };

/**
 * Whether this page keeps the database's cache on the device; one page of a browser does. Where several did, one of them
 * would ask and write for all, as the person who is signed in there or as nobody. The SDK tells by its timers who is
 * there, and browsers hold those back in hidden tabs; a lock ends with its page alone.
 */
function claimCache(): Promise<boolean> {
  const locks = typeof navigator === 'undefined' ? undefined : navigator.locks;
  if (!locks || typeof indexedDB === 'undefined') return Promise.resolve(true);
  return new Promise((resolve) => {
    const waiting = new AbortController();
    let stepsLeft = PATIENCE.steps;
    const impatience = setInterval(() => {
      stepsLeft -= 1;
      if (stepsLeft) return;
      clearInterval(impatience);
      waiting.abort();
    }, PATIENCE.step);
    const hold = () => {
      clearInterval(impatience);
      resolve(true);
      return new Promise(() => {});
    };
    locks
      .request('database-cache', { signal: waiting.signal }, hold)
      .catch(() => resolve(!waiting.signal.aborted));
  });
}

export const ownsCache = await claimCache();
