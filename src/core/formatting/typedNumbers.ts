/** What a field's number is: it says which digits may follow, and what a lone mark means. */
export type NumberKind =
  /** Whole pesos, grouped while they are typed; cents are rounded. */
  | 'pesos'
  /** Whole units, grouped too; a part of one is left out. */
  | 'units'
  /** Costs, prices and quantities that may have decimals. */
  | 'decimals'
  /** A point never groups thousands: nobody means twelve thousand per cent. */
  | 'percent';

/** Kinds without decimals. */
const roundings: Partial<Record<NumberKind, (number: number) => number>> = {
  pesos: Math.round,
  units: Math.trunc,
};

export const isWhole = (kind: NumberKind): boolean => kind in roundings;

/** Far below where a number loses pesos. */
const MOST_DIGITS = 12;

/** What comes along with a copied amount. A tab parts two cells, so it doesn't belong here. */
const ORNAMENTS = /cop|[$% \u00a0\u202f]/gi;

const GROUPS = /^[1-9]\d{0,2}(?:([.,])\d{3}(?:\1\d{3})*)?$/;

/** Where the decimals begin: the place of their mark, the text's end without one; null when the marks make no number. */
function decimalPlace(digits: string, kind: NumberKind): number | null {
  const place = Math.max(digits.lastIndexOf('.'), digits.lastIndexOf(','));
  if (place < 0) return digits.length;
  const mark = digits.charAt(place);
  const whole = digits.slice(0, place);
  if (whole.includes(mark === '.' ? ',' : '.')) return whole.includes(mark) ? null : place;
  if (whole.includes(mark)) {
    if (!GROUPS.test(whole)) return null;
    return GROUPS.test(digits) ? digits.length : place;
  }
  const mayGroup = mark === '.' ? kind !== 'percent' : isWhole(kind);
  return mayGroup && GROUPS.test(digits) ? digits.length : place;
}

/**
 * A typed or pasted number as code writes it: "1.750.000,00" gives "1750000". "" for an empty field, null for what is
 * no number.
 */
export function readTypedNumber(text: string, kind: NumberKind): string | null {
  // By hand, millions are written "1'750.000".
  const bare = text.trim().replace(ORNAMENTS, '').replace('−', '-').replace(/['’]/g, '.');
  if (!/^-?[\d.,]*$/.test(bare)) return null;
  const digits = bare.replace('-', '');
  const place = decimalPlace(digits, kind);
  if (place === null) return null;
  const whole = digits.slice(0, place).replace(/\D/g, '').replace(/^0+/, '');
  const decimals = digits.slice(place + 1);
  if (whole.length > MOST_DIGITS) return null;
  if (!whole && !/\d/.test(digits)) return '';
  const size = Number(`${whole || '0'}.${decimals || '0'}`);
  const number = roundings[kind]?.(size) ?? size;
  return String(bare.startsWith('-') && number ? -number : number);
}

const GROUPED = new Intl.NumberFormat('es-CO', { maximumFractionDigits: 0 });

/** As it stands in a field; `readTypedNumber` reads it back. "" for what is no number. */
export function writeFieldNumber(value: string | number | undefined, kind: NumberKind): string {
  const number = Number(value);
  if (value === undefined || value === '' || !Number.isFinite(number)) return '';
  const whole = roundings[kind]?.(number);
  // 0.07 × 100 is 7, not 7.000000000000001.
  if (whole === undefined) return String(Number(number.toPrecision(12))).replace('.', ',');
  return GROUPED.format(whole || 0);
}

/** What a field shows after a change of its text, and the number that this is; null refuses the change. */
export function changeTypedNumber(
  shown: string,
  text: string,
  kind: NumberKind,
): { text: string; number: string } | null {
  // After one key in "1.500" its point still groups: "1.5000" is 15000, and "1.50" what is left of 150.
  const isOwnGrouping = isWhole(kind) && /^-?\d{1,3}(\.\d{3})+$/.test(shown);
  const isDeletion = text.length < shown.length;
  if (isOwnGrouping && insertedInto(shown, text) <= 1) {
    const plain = text.replace(/\.(?!$)/g, '');
    const number = readTypedNumber(plain, kind);
    if (number !== null) return { text: tidy(/[.,]$/.test(text) ? text : plain, kind), number };
  }
  const number = readTypedNumber(text, kind);
  if (number !== null) return { text: tidy(text, kind), number };
  const rest = isDeletion ? text.replaceAll('.', '') : '';
  const left = readTypedNumber(rest, kind);
  return left ? { text: tidy(rest, kind), number: left } : null;
}

/** How many characters one change put into the text. */
function insertedInto(before: string, after: string): number {
  let start = 0;
  while (start < before.length && before[start] === after[start]) start++;
  let end = 0;
  const most = Math.min(before.length, after.length) - start;
  while (end < most && before.at(-1 - end) === after.at(-1 - end)) end++;
  return after.length - start - end;
}

/** Without zeros in front; plain digits of a whole number are grouped. */
function tidy(text: string, kind: NumberKind): string {
  const plain = text.replace(/^(-?)0+(?=\d)/, '$1');
  return isWhole(kind) && /^-?\d+$/.test(plain) ? writeFieldNumber(plain, kind) : plain;
}
