import { onAuthStateChanged } from 'firebase/auth';
import { auth } from '@/core/cloud/cloudClient';

/**
 * Calls back each time that a refused or failed read is worth another try: somebody signs in, or the browser comes
 * online. `triedAs` is the account that the read was made with: its own presence is no reason, or a read that it may
 * not make would run for ever. Gives the function that ends it.
 */
export function onReadsWorthRetrying(
  retry: () => void,
  triedAs: string | undefined = auth.currentUser?.uid,
): () => void {
  let known = triedAs;
  const stopAuth = onAuthStateChanged(auth, (user) => {
    const isNew = user !== null && !user.isAnonymous && user.uid !== known;
    known = user?.uid;
    if (isNew) retry();
  });
  window.addEventListener('online', retry);
  return () => {
    stopAuth();
    window.removeEventListener('online', retry);
  };
}

/**
 * Keeps a database listener open: one that failed is reported, and opened again as soon as that is worth a try.
 * Its first snapshot then replaces what was there. Gives the function that ends it.
 */
export function keepListening(
  open: (fail: (error: Error) => void) => () => void,
  onError?: (error: Error) => void,
): () => void {
  let stop = () => {};
  const start = () => {
    stop();
    const openedAs = auth.currentUser?.uid;
    stop = open((error) => {
      stop = onReadsWorthRetrying(start, openedAs);
      onError?.(error);
    });
  };
  start();
  return () => stop();
}
