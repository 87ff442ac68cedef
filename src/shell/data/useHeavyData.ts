import { useEffect, useState } from 'react';
import { isAndroidDevice } from '@/core/cloud/nativeShell';
import { perfLog } from '@/core/functions/perfLog';
import { whenIdle } from '@/core/time/whenIdle';
import { useIsMobile } from '@/core/viewport/viewportStore';

/** Milliseconds before the heavy readers start, and those they then wait for an idle moment at most. */
const PAUSES = {
  android: { delay: 2200, idleTimeout: 2200 },
  phone: { delay: 150, idleTimeout: 600 },
  desk: { delay: 0, idleTimeout: 400 },
};

/** True once the first screen has had time to show; the readers that can wait start then. */
export function useHeavyData(user: string | null): boolean {
  const isMobile = useIsMobile();
  const device = isAndroidDevice() ? 'android' : isMobile ? 'phone' : 'desk';
  const [startedFor, setStartedFor] = useState<string | null>(null);
  if (startedFor !== null && startedFor !== user) setStartedFor(null);
  const isWaiting = user !== null && startedFor !== user;

  useEffect(() => {
    if (!isWaiting) return;
    const { delay, idleTimeout } = PAUSES[device];
    let cancel = () => {};
    const start = () => {
      setStartedFor(user);
      perfLog('Activando listeners pesados (heavyDataEnabled)');
    };
    const timer = setTimeout(() => {
      cancel = whenIdle(start, idleTimeout);
    }, delay);
    return () => {
      clearTimeout(timer);
      cancel();
    };
  }, [isWaiting, user, device]);

  return user !== null && !isWaiting;
}
