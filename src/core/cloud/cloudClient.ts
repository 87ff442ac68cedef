import { type FirebaseApp, getApp, getApps, initializeApp } from 'firebase/app';
import { initializeAppCheck, ReCaptchaV3Provider } from 'firebase/app-check';
import {
  type Auth,
  browserLocalPersistence,
  browserSessionPersistence,
  getAuth,
  indexedDBLocalPersistence,
  initializeAuth,
  onAuthStateChanged,
  setPersistence,
  signInAnonymously,
  signOut,
} from 'firebase/auth';
import {
  CACHE_SIZE_UNLIMITED,
  type Firestore,
  type FirestoreLocalCache,
  getFirestore,
  initializeFirestore,
  memoryLocalCache,
  persistentLocalCache,
  persistentMultipleTabManager,
  persistentSingleTabManager,
} from 'firebase/firestore';
import { buildSettings, type CloudProjectSettings } from '@/core/cloud/buildSettings';
import { ownsCache } from '@/core/cloud/cacheOwner';
import { toLocalAuth, toLocalFirestore } from '@/core/cloud/localCloud';
import { isNativeShell, isPhoneBrowser } from '@/core/cloud/nativeShell';
import { getRuntimeMode } from '@/core/cloud/runtimeMode';

/** Milliseconds after which readers stop waiting for the first authentication state. */
const AUTH_READY_TIMEOUT = 6000;

interface Cloud {
  firebaseApp: FirebaseApp;
  db: Firestore;
  auth: Auth;
  projectId: string;
  authReady: Promise<void>;
}

/**
 * The browser's first tab keeps the cache; further ones have theirs in memory. Without a limit on its size, or the client
 * drops documents and reads whole collections again at every start.
 */
function chooseCache(): FirestoreLocalCache {
  const persistent = isNativeShell()
    ? buildSettings.persistentCacheNative
    : buildSettings.persistentCache;
  if (!persistent || !ownsCache || typeof indexedDB === 'undefined') return memoryLocalCache();
  return persistentLocalCache({
    cacheSizeBytes: CACHE_SIZE_UNLIMITED,
    // A desk's tab of an older release shares what it has; the two get on.
    tabManager: isPhoneBrowser()
      ? persistentSingleTabManager(undefined)
      : persistentMultipleTabManager(),
  });
}

function openDatabase(app: FirebaseApp): Firestore {
  try {
    return initializeFirestore(app, { localCache: chooseCache() });
  } catch (error) {
    console.warn('[Firebase] Persistencia no disponible, usando memoria:', error);
  }
  try {
    return initializeFirestore(app, { localCache: memoryLocalCache() });
  } catch {
    return getFirestore(app);
  }
}

/** Without the SDK's pop-up sign-in, which nobody uses and which loads a foreign script at every start on a phone. */
function openAuth(app: FirebaseApp): Auth {
  try {
    return initializeAuth(app, {
      persistence: [indexedDBLocalPersistence, browserLocalPersistence, browserSessionPersistence],
    });
  } catch {
    return getAuth(app);
  }
}

export function startAppCheck(app: FirebaseApp): void {
  const { appCheckDebugToken, appCheckSiteKey, localCloud } = buildSettings;
  if (appCheckDebugToken) {
    Object.assign(globalThis, { FIREBASE_APPCHECK_DEBUG_TOKEN: appCheckDebugToken });
  }
  if (isNativeShell() || localCloud) return;
  if (!appCheckSiteKey) {
    console.warn('[Firebase] Falta la clave de sitio de App Check (FIREBASE_APPCHECK_SITE_KEY).');
    return;
  }
  try {
    initializeAppCheck(app, {
      provider: new ReCaptchaV3Provider(appCheckSiteKey),
      isTokenAutoRefreshEnabled: true,
    });
  } catch (error) {
    console.warn('[Firebase] No se pudo inicializar App Check:', error);
  }
}

async function signInWithoutAccount(auth: Auth): Promise<void> {
  try {
    await signInAnonymously(auth);
  } catch (error) {
    if ((error as { code?: unknown }).code === 'auth/configuration-not-found') {
      console.warn(
        '[Firebase] El proyecto no admite el inicio de sesión anónimo. Activa el proveedor Anonymous o pon FIREBASE_ALLOW_ANON en "false".',
      );
    } else {
      console.warn('[Firebase] Falló el inicio de sesión anónimo:', error);
    }
    throw error;
  }
}

/** Resolves with the first authentication state that tells readers whether they have an identity. */
function watchAuthentication(auth: Auth): Promise<void> {
  return new Promise((resolve) => {
    setTimeout(resolve, AUTH_READY_TIMEOUT);
    onAuthStateChanged(auth, (user) => {
      if (user || !buildSettings.allowAnonymous) resolve();
      // A successful sign-in arrives here again, with its user.
      else signInWithoutAccount(auth).catch(() => resolve());
    });
  });
}

function startCloud(): Cloud {
  const settings: CloudProjectSettings =
    getRuntimeMode() === 'demo' ? buildSettings.firebaseDemo : buildSettings.firebase;
  const firebaseApp = getApps().some((app) => app.name === '[DEFAULT]')
    ? getApp()
    : initializeApp(settings);
  const inBrowser = typeof window !== 'undefined';
  if (inBrowser) startAppCheck(firebaseApp);

  const db = openDatabase(firebaseApp);
  toLocalFirestore(db);
  const auth = openAuth(firebaseApp);
  toLocalAuth(auth);

  return {
    firebaseApp,
    db,
    auth,
    projectId: settings.projectId,
    authReady: inBrowser ? watchAuthentication(auth) : Promise.resolve(),
  };
}

// The SDK refuses a second start in one page, so a hot update takes over what the first one made.
const keptOverUpdates: { cloud?: Cloud } | undefined = import.meta.hot?.data;
const cloud = keptOverUpdates?.cloud ?? startCloud();
if (keptOverUpdates) keptOverUpdates.cloud = cloud;

// The services of the project that the page runs on, production or demo; fixed for the life of the page.
export const { firebaseApp, db, auth, projectId } = cloud;

/**
 * Resolves once the first authentication state is known, after 6000 ms at the latest; never rejects.
 * Await it before the first read or listener. It does not mean that somebody is signed in.
 */
export function waitForAuthReady(): Promise<void> {
  return cloud.authReady;
}

/** Private windows of some browsers have none. */
function hasDatabase(): Promise<boolean> {
  return new Promise((resolve) => {
    if (typeof indexedDB === 'undefined') {
      resolve(false);
      return;
    }
    const request = indexedDB.open('sign-in-probe');
    request.onerror = () => resolve(false);
    request.onsuccess = () => {
      request.result.close();
      indexedDB.deleteDatabase('sign-in-probe');
      resolve(true);
    };
  });
}

/**
 * Whether the sign-in survives closing the browser. It lies where `openAuth` looks first: a new tab would move it there
 * otherwise, and the others would take that for a sign-out.
 */
export async function setAuthPersistence(remember: boolean): Promise<void> {
  const lasting = (await hasDatabase()) ? indexedDBLocalPersistence : browserLocalPersistence;
  await setPersistence(auth, remember ? lasting : browserSessionPersistence);
}

export function signOutAuth(): Promise<void> {
  return signOut(auth);
}
