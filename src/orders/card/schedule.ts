/** Work that waits for a moment; whoever starts it anew drops what is still waiting. */
export interface Schedule {
  onNextFrame(work: () => void): void;
  after(milliseconds: number, work: () => void): void;
  /** At the first of these events, if it comes in time; without a limit, whenever it comes. */
  onceOn(
    target: EventTarget | null,
    events: readonly string[],
    work: () => void,
    within?: number,
  ): void;
  clear(): void;
}

export function createSchedule(): Schedule {
  const waiting = new Set<() => void>();
  const wait = (drop: () => void) => {
    waiting.add(drop);
    return () => {
      waiting.delete(drop);
    };
  };
  return {
    onNextFrame(work) {
      const done = wait(() => cancelAnimationFrame(frame));
      const frame = requestAnimationFrame(() => {
        done();
        work();
      });
    },
    after(milliseconds, work) {
      const done = wait(() => clearTimeout(timer));
      const timer = setTimeout(() => {
        done();
        work();
      }, milliseconds);
    },
    onceOn(target, events, work, within) {
      const stop = () => {
        done();
        clearTimeout(timer);
        for (const event of events) target?.removeEventListener(event, run);
      };
      const run = () => {
        stop();
        work();
      };
      const done = wait(stop);
      const timer = within === undefined ? undefined : setTimeout(stop, within);
      for (const event of events) target?.addEventListener(event, run, { passive: true });
    },
    clear() {
      for (const drop of waiting) drop();
      waiting.clear();
    },
  };
}
