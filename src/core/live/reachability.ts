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

/**
 * Starts a read or a listener once the first authentication state is known, and again whenever it has failed and an
 * identity arrives or the browser comes online. `start` gives the function that stops it; so does this function.
 */
export function keepTrying(start: (onFailed: () => void) => () => void): () => void {
  let isEnded = false;
  let hasFailed = false;
  let stop = () => {};

  const attempt = () => {
    stop();
    hasFailed = false;
    const account = signedInAccount();
    stop = start(() => {
      hasFailed = true;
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
    stopWatching();
    stop();
  };
}
