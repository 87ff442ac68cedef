import { useEffect, useState } from 'react';
import { readClientDocument } from '@/kpi/engine/card/clientDocument';
import {
  type ClientFields,
  type ClientLocation,
  completeClientLocation,
  NO_CODE,
  readClientLocation,
} from '@/kpi/engine/card/clientLocation';
import type { MetricResult } from '@/kpi/engine/metrics/kpiContext';

/** Whoever leafs through clients reads none of those passed on the way. */
const LOOKUP_DELAY_MS = 500;

/** The client of the metric's value, completed from its document once that has arrived. */
export function useClientLocation(value: MetricResult): ClientLocation {
  const held = readClientLocation(value);
  const code = held.codigo;
  const [stored, setStored] = useState<{ code: string; fields: ClientFields } | null>(null);

  useEffect(() => {
    if (!code || code === NO_CODE || code.includes('/')) return;
    let isWanted = true;
    const timer = setTimeout(async () => {
      // Without the document the card still has the metric's record to show.
      const fields = await readClientDocument(code).catch(() => undefined);
      if (isWanted && fields) setStored({ code, fields });
    }, LOOKUP_DELAY_MS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [code]);

  return stored?.code === code ? completeClientLocation(held, stored.fields) : held;
}
