import { toFiniteNumber } from '@/core/formatting/numbers';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import { type CardFrame, cardMetricKey, challengeMetricKey } from '@/kpi/dashboard/card/cardFrame';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** Names a card's result in the cache: a JSON list of all that the result follows, but for the records. */
export function cardCacheKey(
  kpi: SysKpiDefinition,
  index: number,
  frame: CardFrame,
  { context, forcedContextId = '', forcedContextName = '', user, viewScope, day }: CardScope,
): string {
  const { challenge } = frame;
  return JSON.stringify([
    day,
    kpi.id || kpi.fieldKey || String(index),
    kpi.fieldKey,
    kpi.label,
    kpi.period || 'MONTH',
    frame.startDate,
    frame.endDate,
    toFiniteNumber(kpi.targetValue),
    challenge ? 1 : 0,
    challenge ? challengeMetricKey(challenge) : '',
    challenge?.startDate ?? '',
    challenge?.endDate ?? '',
    challenge?.targetValue ?? 0,
    challenge?.includeSaturdays ? 1 : 0,
    challenge?.excludedDates.join('|') ?? '',
    frame.includeSaturdays ? 1 : 0,
    frame.excludedDates.join('|'),
    context === 'CLIENT' ? `client:${forcedContextId}` : '',
    context === 'PROVIDER' ? `provider:${forcedContextId || forcedContextName}` : '',
    user ? `user:${user.id || user.username}` : 'global',
    viewScope,
  ]);
}

/** What tells whether one key's result may stand in for another's. */
export interface CardKeyTraits {
  /** Client, provider, user and scope. */
  owner: string;
  cardId: string;
  /** What is computed, and over which kind of period. */
  figure: string;
}

/** Null for a text that is no such key. */
export function cardKeyTraits(cacheKey: string): CardKeyTraits | null {
  try {
    const parts: unknown = JSON.parse(cacheKey);
    if (!Array.isArray(parts)) return null;
    const [, cardId = '', fieldKey = '', label = '', period] = parts.map(String);
    return {
      owner: JSON.stringify(parts.slice(17)),
      cardId,
      figure: [fieldKey, cardMetricKey({ fieldKey, label }), period].join('|'),
    };
  } catch {
    return null;
  }
}
