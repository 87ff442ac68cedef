import { formatDay } from '@/core/formatting/dateFormats';
import { foldText } from '@/core/text/foldText';

/** A text that begins with a calendar date shows that date, whatever time and zone follow it. */
export function formatLastPurchaseDate(value: unknown): string {
  if (typeof value !== 'string') return formatDay(value) || 'SIN FECHA';
  const text = value.trim();
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})/.exec(text) ?? [];
  return year ? `${day}/${month}/${year}` : formatDay(text) || text || 'SIN FECHA';
}

export function interactionKind(type: string): 'sale' | 'no-sale' | undefined {
  const words = foldText(type);
  if (/no[ _]venta|sin venta/.test(words)) return 'no-sale';
  return /pedido|venta|factura|compro/.test(words) ? 'sale' : undefined;
}
