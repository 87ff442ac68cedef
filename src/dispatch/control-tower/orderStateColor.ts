/*
 * Looks up the badge colour of an order state; an unlisted or missing state gets grey.
 */
import { normalizeStatusText } from '@/dispatch/delivery-rules/deliveryValues';

/**
 * Keys must be in the form normalizeStatusText returns; accents survive it, hence both spellings
 * of transit.
 */
const COLORS: ReadonlyMap<string, string> = new Map([
  ['FACTURADO', '#10b981'],
  ['ANULADO', '#ef4444'],
  ['RECHAZADO', '#ef4444'],
  ['PENDIENTE', '#f59e0b'],
  ['ENTREGADO', '#3b82f6'],
  ['ENVIADO', '#3b82f6'],
  ['EN RUTA', '#8b5cf6'],
  ['EN TRÁNSITO', '#8b5cf6'],
  ['EN TRANSITO', '#8b5cf6'],
]);

/** "#RRGGBB" for the badge of an order state. */
export function orderStateColor(state: string | undefined): string {
  return COLORS.get(normalizeStatusText(state)) ?? '#6b7280';
}
