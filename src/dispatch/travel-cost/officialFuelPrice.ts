import { buildSettings } from '@/core/cloud/buildSettings';
import { fetchOfficial } from '@/dispatch/travel-cost/officialData';

export interface FuelPriceQuote {
  pricePerGallonCOP: number;
  sourceLabel: 'SICOM oficial';
  /** ISO date-time. */
  fetchedAt: string;
}

const QUOTE_LIFETIME = 12 * 60 * 60 * 1000;

let kept: { quote: FuelPriceQuote; expiresAt: number } | null = null;

const PRICE = /COP\s*\$([\d.,]+)/gi;

/**
 * Ways to the price of regular gasoline, the surest first: texts that follow one another on the page, the last of
 * which catches the price. Each is searched only behind the one before, so that no page can hold the screen up.
 */
const WAYS_TO_THE_PRICE: readonly (readonly RegExp[])[] = [
  [
    /gasolina motor\s*<br>\s*corriente<\/a><\/span><br><br><\/div>\s*<div><a\b[^>]*>\s*COP\s*\$([\d.,]+)/gi,
  ],
  [/gasolina motor\s*<br>\s*corriente/gi, PRICE],
  [
    /precios(?:\s|<br>)*promedio(?:\s|<br>)*nacional/gi,
    /gasolina motor(?:\s|<br>)*corriente/gi,
    PRICE,
  ],
];

/** Pesos a gallon; 0 when the way doesn't lead to a price. */
function followToPrice(page: string, texts: readonly RegExp[]): number {
  let from = 0;
  let price = '';
  for (const text of texts) {
    text.lastIndex = from;
    const found = text.exec(page);
    if (!found) return 0;
    from = text.lastIndex;
    price = found[1] ?? '';
  }
  return Number(price.replace(/\D/g, ''));
}

function findFuelPrice(page: string): number {
  for (const texts of WAYS_TO_THE_PRICE) {
    const price = followToPrice(page, texts);
    if (price > 0) return price;
  }
  return 0;
}

/** Kept for 12 hours. Rejects with a text for the user. */
export async function fetchOfficialFuelPrice(): Promise<FuelPriceQuote> {
  const now = Date.now();
  if (kept && now < kept.expiresAt) return kept.quote;
  const response = await fetchOfficial(
    buildSettings.fuelPriceUrl,
    '/precios/1',
    'text/html,application/xhtml+xml',
  );
  if (!response.ok) {
    throw new Error(`SICOM devolvio ${response.status} al consultar gasolina oficial.`);
  }
  const price = findFuelPrice(await response.text());
  if (!price) {
    throw new Error('No fue posible identificar el precio oficial de gasolina en SICOM.');
  }
  const quote: FuelPriceQuote = {
    pricePerGallonCOP: price,
    sourceLabel: 'SICOM oficial',
    fetchedAt: new Date().toISOString(),
  };
  kept = { quote, expiresAt: now + QUOTE_LIFETIME };
  return quote;
}
