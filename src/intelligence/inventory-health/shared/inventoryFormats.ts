import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { ENDLESS_COVERAGE } from '@/intelligence/inventory-health/engine/inventoryHealthEngine';

/** Days. */
const SHORT_COVERAGE = 7;

const CLASS_COLORS = new Map([
  ['ESTRELLA', '#F59E0B'],
  ['GANCHO', '#8B5CF6'],
  ['JOYA', '#06B6D4'],
]);

/** "$" and whole pesos in the device's grouping; a minus stands behind the "$". */
export function formatPesos(value: number): string {
  return `$${formatDeviceCount(Math.round(value) || 0)}`;
}

/** A whole number unchanged, any other with one decimal. */
export function formatUnits(value: number): string {
  return Number.isInteger(value) ? String(value) : value.toFixed(1);
}

/** For a difference: "+" when it is above 0. */
export const plusSign = (value: number): string => (value > 0 ? '+' : '');

/** Days that the stock lasts, in words. */
export function coverageLabel(coverage: number, stock: number): string {
  if (stock === 0) return '-';
  return coverage === ENDLESS_COVERAGE ? '> 1 anio' : `${Math.round(coverage)} dias`;
}

export function coverageColor(coverage: number, stock: number): string {
  if (stock === 0) return '#64748b';
  if (coverage === ENDLESS_COVERAGE) return '#ef4444';
  return coverage < SHORT_COVERAGE ? '#f59e0b' : '#10b981';
}

export function classColor(productClass: string): string {
  return CLASS_COLORS.get(productClass) ?? '#ef4444';
}
