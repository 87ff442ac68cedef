import { whenIdle } from '@/core/time/whenIdle';

/** Milliseconds after which a copy is made although the page had no idle moment. */
const IDLE_TIMEOUT = 12_000;

export const nextIdleMoment = () =>
  new Promise<void>((resolve) => {
    whenIdle(resolve, IDLE_TIMEOUT);
  });

export interface IdleSaves {
  /** Saves later: when nothing was requested for a while and the page is idle and visible. */
  request(): void;
  end(): void;
}

export function createIdleSaves(save: () => Promise<void>, waitMillis: () => number): IdleSaves {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isPending = false;
  let isEnded = false;
  let saving = Promise.resolve();

  const request = () => {
    clearTimeout(timer);
    isPending = document.hidden;
    if (isPending || isEnded) return;
    timer = setTimeout(async () => {
      await nextIdleMoment();
      if (document.hidden) isPending = true;
      else if (!isEnded) saving = saving.then(save);
    }, waitMillis());
  };
  const onVisibilityChange = () => {
    if (!document.hidden && isPending) request();
  };
  document.addEventListener('visibilitychange', onVisibilityChange);

  return {
    request,
    end() {
      isEnded = true;
      clearTimeout(timer);
      document.removeEventListener('visibilitychange', onVisibilityChange);
    },
  };
}
