/*
 * Checks on a fake clock that repeating a notice restarts its four seconds instead of using up
 * what the first one had left.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useCatalogNotice } from './useCatalogNotice';

afterEach(() => vi.useRealTimers());

test('a second notice has its whole time, also with the same words', () => {
  vi.useFakeTimers();
  const { result } = renderHook(useCatalogNotice);
  const wait = (seconds: number) => act(() => vi.advanceTimersByTime(seconds * 1000));
  act(() => result.current.notify('Guardado'));
  wait(3);
  act(() => result.current.notify('Guardado'));
  // Six seconds after the first notice, three after the second.
  wait(3);
  expect(result.current.notice?.message).toBe('Guardado');
  wait(1);
  expect(result.current.notice).toBeNull();
});
