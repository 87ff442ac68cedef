/*
 * Drives the tab hook with promises that the test settles by hand, to show that answers to
 * overtaken requests change nothing and that a failed latest request puts the highlight back.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useTabSwitch } from '@/kpi/dashboard/kpi-view/useTabSwitch';

test('only the latest request takes effect, whether its code arrives or not', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const loads: { resolve(content: string): void; reject(error: Error): void }[] = [];
  const load = () => new Promise<string>((resolve, reject) => loads.push({ resolve, reject }));
  const loaders = { global: load, kardex: load, matrix: load };
  const { result } = renderHook(() =>
    useTabSwitch<keyof typeof loaders, string>({ id: 'global', content: '' }, loaders),
  );
  const tabs = () => [result.current.selected, result.current.shown.id];

  // Each press has its own `act`, so the next one sees the new selection. The presses fill `loads`
  // 0 to 2.
  for (const id of ['kardex', 'global', 'matrix'] as const) act(() => result.current.select(id));
  await act(async () => loads[0]?.resolve(''));
  // Neither the late success nor this failure belongs to request 3, so matrix stays highlighted.
  await act(async () => loads[1]?.reject(new Error('offline')));
  expect(tabs()).toEqual(['matrix', 'global']);
  await act(async () => loads[2]?.resolve(''));
  expect(tabs()).toEqual(['matrix', 'matrix']);

  act(() => result.current.select('kardex'));
  await act(async () => loads[3]?.reject(new Error('offline')));
  expect(tabs()).toEqual(['matrix', 'matrix']);
});
