import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { DemoFiles } from './material/demoFiles';

/** Per cent by SKU; goods that it doesn't name bear 19. */
export const vatRates = ({ purchases }: DemoFiles): ReadonlyMap<string, number> =>
  new Map(
    Object.entries(purchases.ivaPercent).flatMap(([rate, skus]) =>
      skus.map((sku) => [sku, Number(rate)] as const),
    ),
  );

/** Pesos of VAT that the prices of the lines include; a combo bears that of its parts. */
export function vatOfLines(files: DemoFiles, lines: readonly ItemPedido[]): number {
  const rates = vatRates(files);
  const shareOf = (sku: string) => 1 - 100 / (100 + (rates.get(sku) ?? 19));
  const pesos = lines.map(({ sku, subtotal, componentes }) => {
    const parts = componentes?.length ? componentes.map((part) => String(part.sku)) : [sku];
    const share = parts.reduce((sum, part) => sum + shareOf(part), 0) / parts.length;
    return toFiniteNumber(subtotal) * share;
  });
  return Math.round(pesos.reduce((sum, one) => sum + one, 0));
}
