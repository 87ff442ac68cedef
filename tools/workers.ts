import { availableParallelism } from 'node:os';

/**
 * How many tests run side by side. Who asks for a few takes two, so that several people can try theirs on one machine;
 * the setting WORKERS gives another number.
 */
export function workersFor(run: 'a few' | 'all'): number {
  const wish = Number(process.env.WORKERS);
  if (Number.isInteger(wish) && wish > 0) return wish;
  return run === 'a few' ? 2 : Math.min(8, availableParallelism());
}
