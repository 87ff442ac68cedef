import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { parseMoneyText } from '@/kpi/engine/card/cardMoneyText';

export interface RankingLine {
  name: string;
  amountText: string;
  /** Pesos. */
  amount: number;
  /** Per cent of the goal; 0 when the line has none. */
  percentage: number;
}

/** The name runs up to the last bracket, so it may hold brackets itself. */
const NUMBERED_LINE = /^\d+\. (.+) \(([^()]+)\)(?: ::PCT::(-?\d+))?$/;

/** "1. Ana ($ 750.000) ::PCT::83"; null unless the whole line has this form. */
export function parseNumberedLine(line: string): RankingLine | null {
  const [, name, amountText, percentage] = NUMBERED_LINE.exec(line.trim()) ?? [];
  if (!name || !amountText) return null;
  return {
    name,
    amountText,
    amount: parseMoneyText(amountText),
    percentage: toFiniteNumber(percentage),
  };
}

function parseSeriesLine(line: string): RankingLine | null {
  const parts = line.split('::').map((part) => part.trim());
  const [name, figure] = parts;
  const amount = Number(figure);
  if (!name || Number.isNaN(amount)) return null;
  const mark = parts.findIndex((part) => part.toUpperCase() === 'PCT');
  const percentage = mark < 0 ? 0 : toFiniteNumber(parts[mark + 1]);
  return { name, amountText: formatCOP(amount), amount, percentage };
}

/** Reads both forms in which the metrics write a ranking: "1. Ana ($ 750.000) ::PCT::83" and "Ana::750000::PCT::83". */
export function parseRankingLine(line: string): RankingLine | null {
  return parseNumberedLine(line) ?? parseSeriesLine(line);
}
