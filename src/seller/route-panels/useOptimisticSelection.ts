import { startTransition, useRef, useState } from 'react';
import { useLatestRef } from '@/controls/useLatestRef';
import { foldText } from '@/core/text/foldText';

const ASK_HOST_MS = 32;
const GIVE_UP_MS = 650;

/**
 * A tapped row is highlighted before the host has done its heavier work, and loses the highlight when the host
 * doesn't take the selection.
 */
export function useOptimisticSelection(
  hostId: string | null,
  askHost: (clientId: string | null) => void,
) {
  const [tap, setTap] = useState<{ id: string | null; hostId: string | null } | null>(null);
  if (tap && tap.hostId !== hostId) setTap(null);
  const selectedId = tap ? tap.id : hostId;

  // Rows keep one handler for good, so that a selection draws only two of them again.
  const latest = useLatestRef({ selectedId, hostId, askHost });
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);

  const selectRouteClient = (clientId: string) => {
    const id = clientId.trim();
    if (!id) return;
    const next = foldText(id) === foldText(latest.current.selectedId) ? null : id;
    setTap({ id: next, hostId: latest.current.hostId });
    timers.current.forEach(clearTimeout);
    timers.current = [
      setTimeout(() => {
        // After a quick second tap the host may have what is wanted already; asking again would undo it.
        if (foldText(next) === foldText(latest.current.hostId)) return;
        startTransition(() => latest.current.askHost(next));
      }, ASK_HOST_MS),
      setTimeout(() => setTap(null), GIVE_UP_MS),
    ];
  };
  return { selectedId, selectRouteClient };
}
