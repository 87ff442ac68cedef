import { useEffect, useRef, useState } from 'react';
import { normalizeSkuKey } from '@/core/records/skuKey';
import {
  type ExclusionSession,
  openExclusionSession,
} from '@/intelligence/inventory-health/exclusions/exclusionSession';
import {
  type ExcludedSkus,
  type ExclusionOwner,
  normalizeExclusionUserKey,
  readDeviceExclusions,
} from '@/intelligence/inventory-health/exclusions/strategyExclusions';

/** The products that a user leaves out of the goal. */
export function useStrategyExclusions(user: ExclusionOwner | null | undefined) {
  const userKey = normalizeExclusionUserKey(user);
  const writer = user?.username || user?.id || 'SYSTEM';
  const [known, setKnown] = useState<{ userKey: string; skus: ExcludedSkus } | null>(null);
  const session = useRef<ExclusionSession>(null);

  useEffect(() => {
    const opened = openExclusionSession(userKey, writer, (skus) => setKnown({ userKey, skus }));
    session.current = opened;
    return opened.close;
  }, [userKey, writer]);

  return {
    excludedSkus: known?.userKey === userKey ? known.skus : readDeviceExclusions(userKey),
    toggleStrategyExclusion: (sku: string) => {
      const key = normalizeSkuKey(sku);
      if (key) session.current?.toggle(key);
    },
  };
}
