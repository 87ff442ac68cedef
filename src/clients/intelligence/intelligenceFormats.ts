import { formatDay } from '@/core/formatting/dateFormats';
import type { Pedido } from '@/core/records/orderRecord';

const PESOS = new Intl.NumberFormat('es-CO', {
  style: 'currency',
  currency: 'COP',
  minimumFractionDigits: 0,
  maximumFractionDigits: 2,
});

/** Pesos; an average keeps up to two decimals. */
export const formatPesos = (amount: number | undefined) => PESOS.format(Number(amount) || 0);

/** A text that begins with a day stands for that day, whatever the clock's offset. */
function formatDate(text: string, style: 'named' | 'withoutYear'): string {
  return formatDay(text.replace(/^(\d{4}-\d{2}-\d{2})T.*/, '$1'), style) || text;
}

export const formatLongDate = (text = '') => formatDate(text, 'named');
export const formatShortDate = (text = '') => formatDate(text, 'withoutYear');

/** "#FV-120", else the end of the order's id. */
export const shortOrderNumber = ({ facturaNum, id }: Pedido) => `#${facturaNum || id.slice(-6)}`;
