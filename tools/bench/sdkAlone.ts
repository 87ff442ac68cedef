// The parts of the SDK that a login with a live document needs; only its built size is looked at.
import { initializeApp } from 'firebase/app';
import {
  indexedDBLocalPersistence,
  initializeAuth,
  signInWithEmailAndPassword,
} from 'firebase/auth';
import {
  doc,
  getDoc,
  initializeFirestore,
  onSnapshot,
  persistentLocalCache,
  persistentMultipleTabManager,
} from 'firebase/firestore';

const app = initializeApp({ projectId: 'size', apiKey: 'size' });
const auth = initializeAuth(app, { persistence: indexedDBLocalPersistence });
const db = initializeFirestore(app, {
  localCache: persistentLocalCache({ tabManager: persistentMultipleTabManager() }),
});
await signInWithEmailAndPassword(auth, '', '');
await getDoc(doc(db, 'a/b'));
onSnapshot(doc(db, 'a/b'), console.log);
