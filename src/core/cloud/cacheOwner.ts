/** Milliseconds in which the page before a reload lets go. */
const PATIENCE = 500;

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
    const impatience = setTimeout(() => waiting.abort(), PATIENCE);
    const hold = () => {
      clearTimeout(impatience);
      resolve(true);
      return new Promise(() => {});
    };
    locks
      .request('database-cache', { signal: waiting.signal }, hold)
      .catch(() => resolve(!waiting.signal.aborted));
  });
}

export const ownsCache = await claimCache();
