/*
 * Reads the shared pay rules live and keeps a copy of them in this browser for the next start. A
 * signed-in user whose role is not refused gets the held value, and everyone else gets the
 * built-in rules. Saving and retrying go straight through to useConfigState.
 */
import { useEffect } from 'react';
import type { SaveShared } from '@/controls/app/handlerTypes';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { readCachedList } from '@/core/storage/cachedList';
import { writeScopedJson } from '@/core/storage/scopedStorage';
import { DEFAULT_REMUNERATION_RULES } from '@/shell/data/defaults';
import { type SharedConfig, useConfigState } from '@/shell/data/useConfigState';

const CACHE = 'app_cached_remuneracion_rules_v1';
const DEFAULTS: RemuneracionRule[] = [...DEFAULT_REMUNERATION_RULES];

const isRule = (entry: Partial<RemuneracionRule> | null) => typeof entry?.roleId === 'string';

const RULES: SharedConfig<RemuneracionRule[]> = {
  documentId: 'remuneracionRules',
  field: 'rules',
  fallback: DEFAULTS,
  toValue: (stored) => {
    const rules = stored as RemuneracionRule[];
    // A stored empty list counts as no rules: [] becomes DEFAULTS, so readers get the built-in
    // ones.
    return rules.length ? rules : DEFAULTS;
  },
  readCache: () => {
    const cached = readCachedList<RemuneracionRule>(CACHE).filter(isRule);
    // Entries without a string roleId are dropped first; if none is left, the answer is null, not
    // [].
    return cached.length ? cached : null;
  },
};

export interface RemunerationRulesInput {
  user: string | null;
  /** A screen needs them. */
  isNeeded: boolean;
  /** The role is known not to see them. */
  isRefused: boolean;
}

export interface RemunerationRules {
  rules: RemuneracionRule[];
  /** Their read has ended, also when it failed. */
  ready: boolean;
  /** False while `rules` are the built-in or the cached ones. */
  wasRead: boolean;
  retry(): void;
  save: SaveShared<RemuneracionRule[]>;
}

export function useRemunerationRules(input: RemunerationRulesInput): RemunerationRules {
  const { user, isNeeded, isRefused } = input;
  const { value, stored, loading, save, retry } = useConfigState(RULES, user, isNeeded);
  const wasRead = stored !== null;
  useEffect(() => {
    // Before a read has succeeded, `value` may itself be the cached or built-in rules, which must
    // not be written as a fresh copy.
    if (wasRead) writeScopedJson(CACHE, value);
  }, [wasRead, value]);
  return { rules: user && !isRefused ? value : DEFAULTS, ready: !loading, wasRead, retry, save };
}
