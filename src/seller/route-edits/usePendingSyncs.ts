/*
 * Retries the queued closed-business and route-cleanup entries of the signed-in user. An effect
 * hands one retry function to three triggers: its own start, the reachability watcher and the page
 * becoming visible. A retry reads both queues again, so it works on what they hold at that moment.
 */
import { useEffect } from 'react';
import { useLatestRef } from '@/controls/useLatestRef';
import { onReachable } from '@/core/live/reachability';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import {
  closedBusinessQueue,
  processClosedBusinessSync,
} from '@/seller/no-sale/closedBusinessQueue';
import { processRouteCleanupSync, routeCleanupQueue } from '@/seller/route-edits/routeCleanupQueue';

/**
 * Entries are started without waiting for one another, and each has its own catch, so one rejected
 * entry neither stops the rest nor leaves an unhandled rejection. Entries of other users stay
 * untouched in the shared queues.
 */
function retryPendingSyncs(userId: string, app: () => SellerControllerInput): void {
  if (!navigator.onLine) return;
  const isOwn = (entry: { userId: string }) => entry.userId === userId;
  for (const entry of closedBusinessQueue.read().filter(isOwn)) {
    processClosedBusinessSync(entry, app).catch((error) =>
      console.warn('Sincronización pendiente de negocio acabado:', error),
    );
  }
  for (const entry of routeCleanupQueue.read().filter(isOwn)) {
    processRouteCleanupSync(entry).catch((error) =>
      console.warn('Sincronización pendiente de asignación de ruta:', error),
    );
  }
}

/** Works off the seller's two queues at the start, when the signal is back and when the page is looked at again. */
export function usePendingSyncs(input: SellerControllerInput): void {
  const { session, adminUsers, vendorRouteHistory } = input;
  const userId = session.user;
  // The app getter reads this ref when called, so a sync still running after a render sees the
  // newest input.
  const inputRef = useLatestRef(input);
  // biome-ignore lint/correctness/useExhaustiveDependencies: new users or routes show that the server answers again.
  useEffect(() => {
    const retry = () => retryPendingSyncs(userId, () => inputRef.current);
    const retryWhenVisible = () => {
      if (document.visibilityState === 'visible') retry();
    };
    retry();
    const stopWatching = onReachable(retry);
    document.addEventListener('visibilitychange', retryWhenVisible);
    return () => {
      stopWatching();
      document.removeEventListener('visibilitychange', retryWhenVisible);
    };
  }, [userId, inputRef, adminUsers, vendorRouteHistory]);
}
