/** Always outside production builds; there when this browser holds "1" under the key. */
export function isDebugFlagSet(key: string): boolean {
  if (!import.meta.env.PROD) return true;
  try {
    return localStorage.getItem(key) === '1';
  } catch {
    return false;
  }
}

const isOn = isDebugFlagSet('app_perf_debug');

/** A "[Perf]" line on the console, outside production builds or when switched on in this browser. */
export function perfLog(...values: unknown[]): void {
  if (isOn) console.info('[Perf]', ...values);
}
