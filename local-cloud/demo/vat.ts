import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import { DEFAULT_VAT } from '@/core/rules/purchaseLines';
import { meanShareOf } from '../callables/ledger/sources/vatRates';
import type { DemoFiles } from './material/demoFiles';

/** Per cent by SKU; goods that it doesn't name bear 19. */
export const vatRates = ({ purchases }: DemoFiles): ReadonlyMap<string, number> =>
  new Map(
    Object.entries(purchases.ivaPercent).flatMap(([rate, skus]) =>
      skus.map((sku) => [sku, Number(rate)] as const),
    ),
  );

/** Pesos of VAT that the prices of the lines include. */
export function vatOfLines(files: DemoFiles, lines: readonly ItemPedido[]): number {
  const rates = vatRates(files);
  const withoutVat = (sku: unknown) => 100 / (100 + (rates.get(String(sku)) ?? DEFAULT_VAT));
  const pesos = lines.map(
    (line) => toFiniteNumber(line.subtotal) * (1 - meanShareOf(line, withoutVat)),
  );
  return Math.round(pesos.reduce((sum, one) => sum + one, 0));
}
