/*
 * Follows the native release check against a stubbed server, from silence while the releases match
 * to the pill once they differ.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startNativeVersionChecks } from '@/shell/boot/nativeVersion';

// Hoisted above the imports, because the release module reads the meta tag once, when it is
// loaded.
vi.hoisted(() => {
  document.head.innerHTML = '<meta name="release" content="2.0.1-20260608080000">';
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('a phone shell without background workers offers another release, and asks at most every 15 s', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  let version = '2.0.1-20260608080000';
  // Reads version at each call, so assigning it later changes the next answer.
  const server = vi.fn(async () => Response.json({ version }));
  vi.stubGlobal('fetch', server);
  window.solvaneNativeShell = { isNativePlatform: () => true };
  const pill = () => document.getElementById('native-update-pill');

  startNativeVersionChecks();
  await vi.advanceTimersByTimeAsync(1800);
  expect(server).toHaveBeenCalledTimes(1);
  expect(pill()).toBeNull();

  version = '2.0.2-20260609080000';
  window.dispatchEvent(new Event('focus'));
  // No time has passed since the check at 1800 ms, so this focus is dropped.
  expect(server).toHaveBeenCalledTimes(1);
  // Exactly 15,000 ms after that start the difference is no longer below the limit.
  await vi.advanceTimersByTimeAsync(15_000);
  window.dispatchEvent(new Event('focus'));
  await vi.waitFor(() => expect(pill()?.textContent).toContain('Nueva version disponible'));
});
