import { useEffect, useState, useSyncExternalStore } from 'react';
import type { PaySettings } from '@/dispatch/control-tower/controlTowerContext';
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
    running ??= run().catch((error) => {
      running = undefined;
      throw error;
    });
    return running;
  };
}

function createPaySettings() {
  let settings: PaySettings = {
    urbanPay: readUrbanPaySettings([]),
    travelPay: readTravelPaySettings([]),
  };
  const listeners = new Set<() => void>();
  const change = (changed: Partial<PaySettings>) => {
    settings = { ...settings, ...changed };
    for (const notify of listeners) notify();
  };
  const readUrban = untilDone(async () =>
    change({ urbanPay: readUrbanPaySettings(await getDeliveryTariffRules()) }),
  );
  const readTravel = untilDone(async () =>
    change({ travelPay: readTravelPaySettings(await getTravelTariffRules()) }),
  );
  return {
    current: () => settings,
    subscribe(notify: () => void) {
      listeners.add(notify);
      return () => void listeners.delete(notify);
    },
    setUrbanPay: (urbanPay: UrbanPaySettings) => change({ urbanPay }),
    setTravelPay: (travelPay: TravelPaySettings) => change({ travelPay }),
    async ensurePayRead() {
      await Promise.all([readUrban(), readTravel()]);
      return settings;
    },
  };
}

/** Both pay schemes, read when the screen opens. */
export function usePaySettings() {
  const [store] = useState(createPaySettings);
  const settings = useSyncExternalStore(store.subscribe, store.current);
  useEffect(() => {
    // Whoever needs the rates asks again, and tells the user then.
    store.ensurePayRead().catch(() => {});
  }, [store]);
  const { setUrbanPay, setTravelPay, ensurePayRead } = store;
  return { ...settings, setUrbanPay, setTravelPay, ensurePayRead };
}
