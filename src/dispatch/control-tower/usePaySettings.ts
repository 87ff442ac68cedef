/*
 * Keeps the urban and travel pay rates in a small store, created once per mounted hook and read
 * through useSyncExternalStore. It starts with settings built from empty rule lists; ensurePayRead
 * then replaces them with the stored rules. Its callers share a read that is under way, and
 * `payReading` tells whether reading runs, is done or has failed.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { getErrorText } from '@/core/messages/errorText';
import type { PayReading, PaySettings } from '@/dispatch/control-tower/controlTowerContext';
import {
  getDeliveryTariffRules,
  getTravelTariffRules,
} from '@/dispatch/pay-schemes/paySchemeStorage';
import {
  readTravelPaySettings,
  readUrbanPaySettings,
  type TravelPaySettings,
  type UrbanPaySettings,
} from '@/dispatch/pay-schemes/paySettings';

/** Runs once; after a failure the next call tries again. */
function untilDone(run: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | undefined;
  return () => {
    // The promise is kept after success too, so a scheme that was read isn't fetched again when
    // only the other one has to be retried.
    running ??= run().catch((error) => {
      running = undefined;
      throw error;
    });
    return running;
  };
}

interface PayState extends PaySettings {
  payReading: PayReading;
}

function createPaySettings() {
  let state: PayState = {
    urbanPay: readUrbanPaySettings([]),
    travelPay: readTravelPaySettings([]),
    payReading: 'running',
  };
  const listeners = new Set<() => void>();
  const change = (changed: Partial<PayState>) => {
    // Must be a new object: useSyncExternalStore compares by identity and would miss a change made
    // in place.
    state = { ...state, ...changed };
    for (const notify of listeners) notify();
  };
  const readUrban = untilDone(async () =>
    change({ urbanPay: readUrbanPaySettings(await getDeliveryTariffRules()) }),
  );
  const readTravel = untilDone(async () =>
    change({ travelPay: readTravelPaySettings(await getTravelTariffRules()) }),
  );
  return {
    current: () => state,
    subscribe(notify: () => void) {
      listeners.add(notify);
      return () => void listeners.delete(notify);
    },
    setUrbanPay: (urbanPay: UrbanPaySettings) => change({ urbanPay }),
    setTravelPay: (travelPay: TravelPaySettings) => change({ travelPay }),
    async ensurePayRead(): Promise<PaySettings> {
      // From here on the answer includes rates that were set through the setters.
      if (state.payReading === 'done') return state;
      change({ payReading: 'running' });
      try {
        await Promise.all([readUrban(), readTravel()]);
      } catch (error) {
        change({ payReading: { failure: getErrorText(error) } });
        throw error;
      }
      change({ payReading: 'done' });
      // `state` was replaced by the reads, so this returns the new rates, not those from the start
      // of the call.
      return state;
    },
  };
}

/** Both pay schemes, read when the screen opens. */
export function usePaySettings() {
  const [store] = useState(createPaySettings);
  const state = useSyncExternalStore(store.subscribe, store.current);
  useEffect(() => {
    // Whoever needs the rates asks again, and tells the user then.
    store.ensurePayRead().catch(() => {});
  }, [store]);
  const { setUrbanPay, setTravelPay, ensurePayRead } = store;
  return { ...state, setUrbanPay, setTravelPay, ensurePayRead };
}
