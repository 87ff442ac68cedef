const DEBUG_KEY = 'app_perf_debug';

function isSwitchedOn(): boolean {
  if (!import.meta.env.PROD) return true;
  try {
    return localStorage.getItem(DEBUG_KEY) === '1';
  } catch {
    return false;
  }
}

const isOn = isSwitchedOn();

/** A "[Perf]" line on the console, outside production builds or when switched on in this browser. */
export function perfLog(...values: unknown[]): void {
  if (isOn) console.info('[Perf]', ...values);
}
