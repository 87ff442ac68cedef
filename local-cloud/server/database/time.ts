// Times are microseconds since 1970, which a number holds exactly; documents use them as versions too.

export const microsToText = (micros: number): string => {
  const second = Math.floor(micros / 1_000_000);
  const fraction = String(micros - second * 1_000_000).padStart(6, '0');
  return `${new Date(second * 1000).toISOString().slice(0, 20)}${fraction}Z`;
};

/** Reads "2026-06-10T15:00:00.123456789Z" with none to nine decimals; what is finer than a microsecond is dropped. */
export const textToMicros = (text: string): number => {
  const fraction = text.slice(20, -1).padEnd(6, '0').slice(0, 6);
  return Date.parse(`${text.slice(0, 19)}Z`) * 1000 + Number(fraction);
};

/** The time of one project, which never goes back and gives every commit a moment of its own. */
export class ProjectClock {
  private shift = 0;

  constructor(private last: number) {}

  now(): number {
    this.last = Math.max(this.last, Date.now() * 1000 + this.shift);
    return this.last;
  }
  next(): number {
    this.last = Math.max(this.last + 1, Date.now() * 1000 + this.shift);
    return this.last;
  }
  /** From now on it is this moment, and time runs on from there. */
  startAt(micros: number): void {
    this.shift = micros - Date.now() * 1000;
    this.last = micros;
  }
}
