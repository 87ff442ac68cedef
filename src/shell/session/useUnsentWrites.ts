import { useEffect } from 'react';
import { waitForAuthReady } from '@/core/cloud/cloudClient';
import { takeUpUnsentWrites } from '@/core/documents/unsentWrites';
import { writeForLater } from '@/core/documents/writeForLater';
import { signedInAccount } from '@/shell/session/sessionIdentity';

const tellRefused = (error: unknown) => console.warn('[unsent writes]', error);

/** Sends what this person's closed tabs could no longer send. */
export function useUnsentWrites(userId: string | undefined): void {
  useEffect(() => {
    if (!userId) return;
    let isEnded = false;
    let end = () => {};
    waitForAuthReady().then(() => {
      if (isEnded || !signedInAccount()) return;
      end = takeUpUnsentWrites((writes) => writeForLater(writes, tellRefused));
    });
    return () => {
      isEnded = true;
      end();
    };
  }, [userId]);
}
