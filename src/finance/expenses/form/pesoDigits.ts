import { formatCount } from '@/core/formatting/numberFormats';

/** Fifteen characters with the points; far below where a number loses pesos. */
const MOST_DIGITS = 12;

/** The digits of what was typed, without zeros in front. */
export const toPesoDigits = (typed: string): string =>
  typed
    .replace(/,\d{0,2}$/, '')
    .replace(/\D/g, '')
    .replace(/^0+(?=\d)/, '')
    .slice(0, MOST_DIGITS);

/** "1500000" gives "1.500.000", "" stays empty. */
export const groupPesoDigits = (digits: string): string =>
  digits ? formatCount(Number(digits)) : '';
