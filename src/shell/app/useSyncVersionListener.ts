import { type DocumentData, doc, onSnapshot } from 'firebase/firestore';
import { useEffect } from 'react';
import { db } from '@/core/cloud/cloudClient';
import '@/shell/boot/windowHooks';

/** Document appConfig/syncVersion, written outside the client and readable without a sign-in. */
export interface SyncVersion {
  version: number | string;
  /** A change of `version` makes every open client look for an update at once. */
  forceUpdate: boolean;
}

const SEEN_KEY = 'app_sync_version';
const STORAGES = ['localStorage', 'sessionStorage'] as const;

function readSeenVersion(): string | null {
  for (const storage of STORAGES) {
    try {
      const seen = window[storage].getItem(SEEN_KEY);
      if (seen) return seen;
    } catch {
      // The other storage may still know it.
    }
  }
  return null;
}

function writeSeenVersion(version: string): void {
  for (const storage of STORAGES) {
    try {
      window[storage].setItem(SEEN_KEY, version);
    } catch {
      // One of the two is enough.
    }
  }
}

function receive(published: DocumentData): void {
  const version = String(published.version ?? '0');
  const seen = readSeenVersion();
  if (seen === version) return;
  writeSeenVersion(version);
  // A device that sees its first version has just loaded the newest release.
  if (seen !== null && published.forceUpdate) window.requestSolvaneUpdateCheck?.();
}

/** Listens as long as the App lives, signed in or not. */
export function useSyncVersionListener(): void {
  useEffect(() => {
    try {
      return onSnapshot(
        doc(db, 'appConfig', 'syncVersion'),
        (snapshot) => {
          if (snapshot.exists()) receive(snapshot.data());
        },
        // The next start of the page listens again.
        () => {},
      );
    } catch {
      return undefined;
    }
  }, []);
}
