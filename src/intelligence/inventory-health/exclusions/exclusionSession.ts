import { writeForLater } from '@/core/documents/writeForLater';
import { showWarningAlert } from '@/core/messages/alertService';
import {
  type ExcludedSkus,
  exclusionsWrite,
  readCloudExclusions,
  readDeviceExclusions,
  writeDeviceExclusions,
} from '@/intelligence/inventory-health/exclusions/strategyExclusions';

export interface ExclusionSession {
  /** Takes a SKU key. */
  toggle(sku: string): void;
  /** Sends at once what still waits. */
  close(): void;
}

/** Milliseconds after the last switch of a burst. */
const WRITE_DELAY = 300;
const NOT_SAVED = 'No fue posible guardar las exclusiones. Revisa tu conexión.';

function withSwitches(skus: ExcludedSkus, switches: Iterable<[string, boolean]>): ExcludedSkus {
  const next = new Set(skus);
  for (const [sku, isExcluded] of switches) {
    if (isExcluded) next.add(sku);
    else next.delete(sku);
  }
  return next;
}

/**
 * Keeps one user's exclusions on the device and in the cloud. Nothing is sent before the cloud's list has been read:
 * a new device would replace it with its empty one.
 */
export function openExclusionSession(
  userKey: string,
  writer: string,
  onChange: (skus: ExcludedSkus) => void,
): ExclusionSession {
  let skus = readDeviceExclusions(userKey);
  /** What the user has switched; it goes on top of a list that arrives later. */
  const switches = new Map<string, boolean>();
  let reading: Promise<void> | null = null;
  let isOpen = true;
  let hasWarned = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function show(next: ExcludedSkus): void {
    skus = next;
    if (!isOpen) return;
    writeDeviceExclusions(userKey, skus);
    onChange(skus);
  }

  /** One read serves all who wait for it; one that failed is tried again. */
  function read(): Promise<void> {
    reading ??= readCloudExclusions(userKey).then(
      (stored) => {
        if (stored) show(withSwitches(stored, switches));
        else if (skus.size && !switches.size) saveSoon();
      },
      (error) => {
        reading = null;
        throw error;
      },
    );
    return reading;
  }

  function warn(error: unknown): void {
    console.warn('[exclusiones]', error);
    if (hasWarned || !switches.size) return;
    showWarningAlert(NOT_SAVED);
    hasWarned = true;
  }

  function save(): void {
    timer = undefined;
    const onStored = () => {
      hasWarned = false;
    };
    read()
      .then(() => writeForLater([exclusionsWrite(userKey, skus, writer)], warn, onStored))
      .catch(warn);
  }

  function saveSoon(): void {
    clearTimeout(timer);
    timer = setTimeout(save, WRITE_DELAY);
  }

  read().catch((error) => console.warn('[exclusiones]', error));

  return {
    toggle(sku) {
      const isExcluded = !skus.has(sku);
      switches.set(sku, isExcluded);
      show(withSwitches(skus, [[sku, isExcluded]]));
      saveSoon();
    },
    close() {
      isOpen = false;
      if (timer === undefined) return;
      clearTimeout(timer);
      save();
    },
  };
}
