import { onAuthStateChanged } from 'firebase/auth';
import { auth, waitForAuthReady } from '@/core/cloud/cloudClient';

/** Id of the account that is signed in; "" for none and for an anonymous one. */
const signedInAccount = () => (auth.currentUser?.isAnonymous ? '' : (auth.currentUser?.uid ?? ''));

/** Calls back when somebody signs in and when the browser comes online; gives the function that ends it. */
export function onReachable(callback: () => void): () => void {
  let account = signedInAccount();
  const stopWatching = onAuthStateChanged(auth, () => {
    const isArrival = signedInAccount() !== account;
    account = signedInAccount();
    if (isArrival && account) callback();
  });
  window.addEventListener('online', callback);
  return () => {
    stopWatching();
    window.removeEventListener('online', callback);
  };
}

/** The server didn't answer in time, or there is no connection. */
export function isUnreachable(error: unknown): boolean {
  const { code, message } = (error ?? {}) as { code?: unknown; message?: unknown };
  return code === 'unavailable' || String(message).includes('offline');
}

/** Milliseconds. No event tells that a server that was too slow is within reach again. */
const NEXT_TRY = 5_000;

/**
 * Starts a read or a listener once the first authentication state is known, and again whenever it has failed and an
 * identity arrives or the browser comes online; a read that tells its error, also a while after the server was out of
 * reach. `start` gives the function that stops it; so does this function.
 */
export function keepTrying(start: (onFailed: (error?: unknown) => void) => () => void): () => void {
  let isEnded = false;
  let hasFailed = false;
  let stop = () => {};
  let nextTry: ReturnType<typeof setTimeout> | undefined;

  const attempt = () => {
    stop();
    clearTimeout(nextTry);
    hasFailed = false;
    const account = signedInAccount();
    stop = start((error) => {
      hasFailed = true;
      if (!isEnded && navigator.onLine && isUnreachable(error)) {
        nextTry = setTimeout(attempt, NEXT_TRY);
      }
      // The identity came while the refused request was on its way.
      if (!isEnded && signedInAccount() && signedInAccount() !== account) attempt();
    });
  };
  const stopWatching = onReachable(() => {
    if (hasFailed) attempt();
  });
  waitForAuthReady().then(() => {
    if (!isEnded) attempt();
  });
  return () => {
    isEnded = true;
    clearTimeout(nextTry);
    stopWatching();
    stop();
  };
}
