import { foldText } from '@/core/text/foldText';
import { type NoSaleRecord, sellerOf } from '@/routes/no-sales/noSaleRecords';

export interface NoSaleFilter {
  search: string;
  /** YYYY-MM-DD, both included; '' for none. */
  start: string;
  end: string;
}

const searchTexts = new WeakMap<NoSaleRecord, string>();

/** What a search looks through, lower case; a line for each field. */
function searchTextOf(record: NoSaleRecord): string {
  let text = searchTexts.get(record);
  if (text === undefined) {
    const { motivo, comentarioReal, clienteNombre, vendedorNombre } = record;
    text = [motivo, comentarioReal, clienteNombre, vendedorNombre].join('\n').toLowerCase();
    searchTexts.set(record, text);
  }
  return text;
}

/** The days of the filter are local days, like those that the records show. */
export function filterNoSales(
  records: readonly NoSaleRecord[],
  { search, start, end }: NoSaleFilter,
): NoSaleRecord[] {
  const sought = search.toLowerCase();
  const from = start ? Date.parse(`${start}T00:00`) : Number.NEGATIVE_INFINITY;
  const until = end ? Date.parse(`${end}T23:59:59.999`) : Number.POSITIVE_INFINITY;
  return records.filter((record) => {
    const time = record.fechaObj.getTime();
    return time >= from && time <= until && (!sought || searchTextOf(record).includes(sought));
  });
}

export interface RankedEntry {
  label: string;
  count: number;
}

function rank(labels: readonly string[]): RankedEntry[] {
  const counts = new Map<string, number>();
  for (const label of labels) counts.set(label, (counts.get(label) ?? 0) + 1);
  return [...counts].map(([label, count]) => ({ label, count })).sort((a, b) => b.count - a.count);
}

/** Most frequent first; records without a reason don't count. */
export const rankReasons = (records: readonly NoSaleRecord[]) =>
  rank(records.flatMap(({ motivo }) => motivo || []));

/** Most frequent first; records without a seller don't count. */
export const rankSellers = (records: readonly NoSaleRecord[]) =>
  rank(records.map(sellerOf).filter((name) => name !== 'N/A'));

export interface ReasonTheme {
  background: string;
  text: string;
  bar: string;
}

const THEMES: readonly ReasonTheme[] = [
  { background: '#dbeafe', text: '#1d4ed8', bar: '#2563eb' },
  { background: '#dcfce7', text: '#15803d', bar: '#16a34a' },
  { background: '#fef3c7', text: '#b45309', bar: '#d97706' },
  { background: '#fee2e2', text: '#dc2626', bar: '#ef4444' },
  { background: '#ede9fe', text: '#6d28d9', bar: '#7c3aed' },
  { background: '#cffafe', text: '#0f766e', bar: '#14b8a6' },
  { background: '#fce7f3', text: '#be185d', bar: '#ec4899' },
  { background: '#e0e7ff', text: '#4338ca', bar: '#4f46e5' },
];

const UNRANKED: ReasonTheme = { background: '#e5e7eb', text: '#6b7280', bar: '#9ca3af' };

/** Colours by place in the ranking; reasons that differ only in accents and case share theirs. */
export function createReasonThemes(ranking: readonly RankedEntry[]) {
  const themes = new Map(
    ranking.map(({ label }, place) => [foldText(label), THEMES[place % THEMES.length]]),
  );
  return (reason: string): ReasonTheme => themes.get(foldText(reason)) ?? UNRANKED;
}
