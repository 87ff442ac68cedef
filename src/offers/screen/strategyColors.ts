import type { PlanStrategy } from '@/offers/strategies/planStrategies';

/** The properties from which the screen's styles paint a strategy. Small white words stand on its deep shade. */
export function strategyColors({ color, textColor }: PlanStrategy) {
  const hasWhiteWords = textColor === '#FFFFFF';
  return {
    '--strategy': color,
    '--on-strategy': textColor,
    '--strategy-deep': `color-mix(in srgb, ${color} 58%, var(${hasWhiteWords ? '--ink' : '--card'}))`,
  };
}
