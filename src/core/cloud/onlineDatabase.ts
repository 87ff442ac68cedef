// The database once more, with its documents in memory alone and a queue of its own. The SDK gives one client to an app,
// so this is a second app, which is handed whoever is signed in to the first.

import { initializeApp } from 'firebase/app';
import {
  initializeAuth,
  inMemoryPersistence,
  onIdTokenChanged,
  updateCurrentUser,
} from 'firebase/auth';
import { type Firestore, getFirestore } from 'firebase/firestore';
import { auth, firebaseApp, startAppCheck } from '@/core/cloud/cloudClient';
import { toLocalAuth, toSecondLocalFirestore } from '@/core/cloud/localCloud';

/** Renewed at each change of the identity. */
let ready: Promise<Firestore> | undefined;

function open(): Promise<Firestore> {
  const app = initializeApp(firebaseApp.options, 'online-lists');
  startAppCheck(app);
  const follower = initializeAuth(app, { persistence: inMemoryPersistence });
  toLocalAuth(follower);
  const database = getFirestore(app);
  toSecondLocalFirestore(database);
  return new Promise((resolve) => {
    onIdTokenChanged(auth, (user) => {
      ready = updateCurrentUser(follower, user).then(() => database);
      resolve(ready);
    });
  });
}

/** Opened at its first use; resolves once it asks as the present user. For reading only: a waiting write would be lost. */
export function onlineDatabase(): Promise<Firestore> {
  ready ??= open();
  return ready;
}
