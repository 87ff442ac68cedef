import { toLocalNoon } from '@/core/calendar/calendarDates';
import { readTimestampDate } from '@/core/time/timestamps';
import type { Pedido } from '@/orders/record/orderRecord';

const PESOS = new Intl.NumberFormat('es-CO', {
  style: 'currency',
  currency: 'COP',
  minimumFractionDigits: 0,
  maximumFractionDigits: 2,
});

const LONG_DATE = new Intl.DateTimeFormat('es-CO', {
  day: 'numeric',
  month: 'short',
  year: 'numeric',
});

const SHORT_DATE = new Intl.DateTimeFormat('es-CO', { day: '2-digit', month: 'short' });

const COUNT = new Intl.NumberFormat();

/** Pesos; an average keeps up to two decimals. */
export const formatPesos = (amount: number | undefined) => PESOS.format(Number(amount) || 0);

export const formatCount = (count: number) => COUNT.format(count);

/** A text that begins with a day stands for that day, whatever the clock's offset. */
function formatDate(text: string, format: Intl.DateTimeFormat): string {
  const [day = ''] = text.split('T');
  const date = /^\d{4}-\d{2}-\d{2}$/.test(day) ? toLocalNoon(day) : readTimestampDate(text);
  return date ? format.format(date) : text;
}

export const formatLongDate = (text = '') => formatDate(text, LONG_DATE);
export const formatShortDate = (text = '') => formatDate(text, SHORT_DATE);

/** "#FV-120", else the end of the order's id. */
export const shortOrderNumber = ({ facturaNum, id }: Pedido) => `#${facturaNum || id.slice(-6)}`;
