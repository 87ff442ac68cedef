import type { Stage } from './stage';

export interface Figure {
  /** The middle one, when it was measured several times. */
  ours: number;
  slowest?: number;
  /** The plain measure of the same work. */
  plain: number;
  /** Milliseconds when not given. */
  unit?: 'kB' | 'MB';
  /** The longest time in which the page answered nobody, in milliseconds. */
  stall?: number;
}

/** A line of the table. It opens its own pages and counts on no other row. */
export interface Row {
  what: string;
  /** What the plain measure is. */
  beside: string;
  /** At most so many times the plain measure, milliseconds or megabytes. */
  goal?: { times: number } | { millis: number } | { megabytes: number };
  measure(stage: Stage): Promise<Figure>;
}

const WIDTHS = [66, 10, 9, 10, 7, 9, 17];

const line = (...cells: string[]) =>
  cells.map((cell, column) => cell.padEnd(WIDTHS[column] ?? 0)).join(' ');

export const TABLE_HEAD = line(
  '',
  'here',
  'slowest',
  'plain',
  'times',
  'stall',
  'goal',
  'plain measure',
);

function verdict({ goal }: Row, { ours, plain }: Figure): string {
  if (!goal) return '';
  const judge = (limit: number, name: string) => `${name}, ${ours <= limit ? 'met' : 'MISSED'}`;
  if ('times' in goal) return judge(goal.times * plain, `${goal.times} times`);
  if ('millis' in goal) return judge(goal.millis, `${goal.millis} ms`);
  return judge(goal.megabytes, `${goal.megabytes} MB`);
}

export function describeFigure(row: Row, figure: Figure): string {
  const { ours, slowest, plain, unit = 'ms', stall } = figure;
  return line(
    row.what,
    `${Math.round(ours)} ${unit}`,
    slowest ? `${Math.round(slowest)} ${unit}` : '',
    `${Math.round(plain)} ${unit}`,
    plain >= 1 ? (ours / plain).toFixed(2) : '',
    stall ? `${Math.round(stall)} ms` : '',
    verdict(row, figure),
    row.beside,
  );
}
