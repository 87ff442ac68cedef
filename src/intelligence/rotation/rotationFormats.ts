/*
 * Spanish display texts shared by the rotation screens and the strategy suggestions. Missing
 * values get a fallback phrase rather than an empty string.
 */
import { formatLongDate } from '@/clients/intelligence/intelligenceFormats';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { toOneDecimal } from '@/intelligence/shared/figures';
import type { RotationClientTarget, RotationPlan } from './plan/rotationRecords';

/** In es-CO, at most one decimal; never "-0". */
export const formatQuantity = (value: unknown): string =>
  formatDecimal(toOneDecimal(toFiniteNumber(value)) || 0);

/**
 * Takes the rounding from the quantity format, so 2.04 reads as 2 units.
 */
export const formatUnits = (value: number): string => `${formatQuantity(value)} uds`;

/**
 * The fallback covers both a missing date and one that formats to nothing.
 */
export const formatLastPurchase = (dateText: string | undefined): string =>
  formatLongDate(dateText) || 'Sin compra SKU';

export const formatPresentation = (presentation: string | undefined): string =>
  presentation || 'Sin presentacion';

export function formatClientLocation({
  neighborhood,
  city,
  channel,
}: Pick<RotationClientTarget, 'neighborhood' | 'city' | 'channel'>): string {
  // An empty field leaves its label out too, so a client with only a city shows no stray
  // separators.
  const parts = [
    neighborhood && `Barrio: ${neighborhood}`,
    city && `Ciudad: ${city}`,
    channel && `Canal: ${channel}`,
  ];
  return parts.filter(Boolean).join(' | ') || 'Sin barrio registrado';
}

/**
 * Tells a window the user typed from one the plan proposed.
 */
export const formatSellGoal = ({ targetWindowMode, targetSellWindowDays }: RotationPlan): string =>
  `${targetWindowMode === 'MANUAL' ? 'Meta manual' : 'Meta sugerida'}: ${targetSellWindowDays} dias`;
