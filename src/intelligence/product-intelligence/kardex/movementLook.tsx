/*
 * Gives timeline and table the same folding, signs and badges for a movement; `tipo` decides sign
 * and colour.
 */
import { formatCount } from '@/core/formatting/numberFormats';
import type { KardexMovement } from './productMovements';

/** How timeline and table fold their movements. */
export const MOVEMENT_FOLD = { few: 5, unfoldLabel: 'Ver todo' } as const;

/**
 * Expects `cantidad` without a sign, since it puts its own in front.
 */
export const signedUnits = ({ tipo, cantidad }: KardexMovement): string =>
  `${tipo === 'ENTRADA' ? '+' : '-'}${formatCount(cantidad)}`;

export function MovementBadge({ movement }: { movement: KardexMovement }) {
  return (
    <span className={movement.tipo === 'ENTRADA' ? 'badge tag-base' : 'badge tag-reponer'}>
      {movement.subtipo}
    </span>
  );
}
