import { randomUUID } from 'node:crypto';
import { deleteApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, initializeAuth, inMemoryPersistence } from 'firebase/auth';
import { connectFirestoreEmulator, initializeFirestore, setLogLevel } from 'firebase/firestore';
import * as lite from 'firebase/firestore/lite';
import { connectFunctionsEmulator, getFunctions } from 'firebase/functions';
import { connectStorageEmulator, getStorage } from 'firebase/storage';

// The refusals that tests provoke need no second report.
setLogLevel('silent');
lite.setLogLevel('silent');

/** The SDK as one more person has it open, on any project of any local cloud. */
export function openSdk(cloud: { firestore: string; services: string }, project: string) {
  const settings = { projectId: project, apiKey: project, storageBucket: `${project}.local` };
  const app = initializeApp(settings, randomUUID());
  const portOf = (address: string) => Number(new URL(address).port);
  const db = initializeFirestore(app, {});
  connectFirestoreEmulator(db, '127.0.0.1', portOf(cloud.firestore));
  /** Shows what the server answers, where the full client filters and orders again by itself. */
  const plainDb = lite.getFirestore(app);
  lite.connectFirestoreEmulator(plainDb, '127.0.0.1', portOf(cloud.services));
  const auth = initializeAuth(app, { persistence: inMemoryPersistence });
  connectAuthEmulator(auth, cloud.services, { disableWarnings: true });
  const functions = getFunctions(app);
  connectFunctionsEmulator(functions, '127.0.0.1', portOf(cloud.services));
  const storage = getStorage(app);
  connectStorageEmulator(storage, '127.0.0.1', portOf(cloud.services));
  return { db, plainDb, auth, functions, storage, close: () => deleteApp(app) };
}
