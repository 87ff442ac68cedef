/*
 * Drives the cover and the boot watchdog together on fake time, through visibility events and the
 * hooks they leave on window. The two share the surface element: one class says that it is hidden,
 * another that it offers a retry.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startBootWatchdog } from '@/shell/boot/bootWatchdog';
import { installResumeSurface } from '@/shell/boot/resumeSurface';

/**
 * Looked up at each call, because beforeEach replaces the element.
 */
const surface = () => document.getElementById('app-resume-surface') as HTMLElement;
const isCovered = () => !surface().classList.contains('is-hidden');
const offersRetry = () => surface().classList.contains('is-stalled');

let isHidden = false;
function setHidden(hidden: boolean) {
  isHidden = hidden;
  document.dispatchEvent(new Event('visibilitychange'));
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => isHidden);
  isHidden = false;
  // The window outlives a test, and a true left by the previous one would let the cover go too
  // early.
  window._appLoaded = undefined;
  document.body.innerHTML = '<div id="app-resume-surface" aria-hidden="false"></div>';
  installResumeSurface();
  startBootWatchdog();
});

afterEach(() => {
  window.stopAppBootWatchdog?.();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('only time in sight counts until a retry is offered', () => {
  vi.advanceTimersByTime(12_000);
  setHidden(true);
  vi.advanceTimersByTime(60_000);
  setHidden(false);
  // 12,000 ms before hiding and 7900 after make 19,900 in sight; the 60,000 hidden ones don't
  // count. The next 100 reach 20,000.
  vi.advanceTimersByTime(7900);
  expect(offersRetry()).toBe(false);
  vi.advanceTimersByTime(100);
  expect(offersRetry()).toBe(true);

  window.hideSplash?.();
  // Hiding waits for two animation frames, which fit into 50 ms.
  vi.advanceTimersByTime(50);
  expect([isCovered(), offersRetry()]).toEqual([false, false]);
});

test('the cover comes back with the background, and goes only from a page that is ready', () => {
  setHidden(true);
  setHidden(false);
  vi.advanceTimersByTime(50);
  // Coming back isn't enough: hideSplash hasn't yet said that the application is loaded.
  expect(isCovered()).toBe(true);

  window.hideSplash?.();
  vi.advanceTimersByTime(50);
  expect(isCovered()).toBe(false);
  setHidden(true);
  expect(isCovered()).toBe(true);
  setHidden(false);
  vi.advanceTimersByTime(50);
  expect(isCovered()).toBe(false);

  // A reload begins while the cover was about to go.
  setHidden(true);
  setHidden(false);
  // Cancels the frame that the return had requested and clears the loaded flag. No retry follows
  // even after 60 s, because hideSplash stopped the watchdog and showSplash doesn't start it
  // again.
  window.showSplash?.();
  vi.advanceTimersByTime(60_000);
  expect([isCovered(), offersRetry()]).toEqual([true, false]);
});
