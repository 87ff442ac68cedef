import type { Cloud } from './cloud';

/** The time of a journey, in its project and in all its pages; it runs on by itself. */
export class Clock {
  /** Milliseconds between the journey's time and the real one. */
  ahead = 0;
  readonly #followers: ((ahead: number) => Promise<void>)[] = [];

  constructor(
    private readonly cloud: Cloud,
    start: string,
  ) {
    this.#set(start);
  }

  now(): Date {
    return new Date(Date.now() + this.ahead);
  }

  /** Colombian time, such as "2026-06-11 08:30". */
  async moveTo(moment: string): Promise<void> {
    this.#set(moment);
    await Promise.all(this.#followers.map((follow) => follow(this.ahead)));
  }

  /** Pages hear of every later move. */
  tell(follower: (ahead: number) => Promise<void>): void {
    this.#followers.push(follower);
  }

  #set(moment: string): void {
    const time = Date.parse(`${moment.replace(' ', 'T')}:00-05:00`);
    if (Number.isNaN(time)) throw new Error(`"${moment}" isn't like "2026-06-10 10:00".`);
    this.ahead = time - Date.now();
    this.cloud.startTimeAt(time);
  }
}
