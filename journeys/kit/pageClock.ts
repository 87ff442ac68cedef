/**
 * For the page, before its own scripts: its clock stands `ahead` milliseconds from the real one and runs on.
 * Timers keep their real pace. Handed over as source, so it may use nothing from outside.
 */
export function shiftClock(ahead: number): void {
  const clock = globalThis as typeof globalThis & { clockAhead?: number };
  const alreadyShifted = clock.clockAhead !== undefined;
  clock.clockAhead = ahead;
  if (alreadyShifted) return;

  const RealDate = Date;
  const now = () => RealDate.now() + (clock.clockAhead ?? 0);
  clock.Date = new Proxy(RealDate, {
    construct: (target, words: [], newTarget) =>
      Reflect.construct(target, words.length ? words : [now()], newTarget),
    apply: () => new RealDate(now()).toString(),
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
  RealDate.prototype.constructor = clock.Date;

  // Without an argument these take the real time.
  const { prototype } = Intl.DateTimeFormat;
  const { formatToParts } = prototype;
  const format = Object.getOwnPropertyDescriptor(prototype, 'format')?.get;
  prototype.formatToParts = function (date) {
    return formatToParts.call(this, date ?? now());
  };
  Object.defineProperty(prototype, 'format', {
    configurable: true,
    get(this: Intl.DateTimeFormat) {
      const formatWith = format?.call(this) as Intl.DateTimeFormat['format'];
      return (date?: Date | number) => formatWith(date ?? now());
    },
  });
}
