/*
 * Rerenders the hook with rows that are their own positions, so that each expected list also shows
 * which rows were kept. Both tests run on the real clock and therefore wait for the typing pause
 * and the idle steps after it.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useRowsInSteps } from '@/controls/useRowsInSteps';

const rowsOf = (length: number) => Array.from({ length }, (_, place) => place);

test('a search draws what is in view first and ends with every row, also those that come later', async () => {
  const { result, rerender } = renderHook(({ rows, search }) => useRowsInSteps(rows, search, 4), {
    initialProps: { rows: rowsOf(20), search: '' },
  });
  expect(result.current).toHaveLength(20);

  rerender({ rows: rowsOf(14), search: 'a' });
  expect(result.current).toEqual([0, 1, 2, 3]);
  await waitFor(() => expect(result.current).toHaveLength(14));

  rerender({ rows: rowsOf(30), search: 'a' });
  // From 12 the next step would be 16, past the 14 rows, so the count became infinite and longer
  // lists show whole.
  expect(result.current).toHaveLength(30);
});

test('a list that opens in steps waits with them for its rows', async () => {
  const { result, rerender } = renderHook(({ rows }) => useRowsInSteps(rows, '', 4, true), {
    initialProps: { rows: rowsOf(0) },
  });
  // Longer than the typing pause of 250 ms: a step taken on the empty list would lift the limit,
  // and all 14 rows would come at once.
  await new Promise((resolve) => setTimeout(resolve, 400));
  rerender({ rows: rowsOf(14) });
  expect(result.current).toHaveLength(4);
  await waitFor(() => expect(result.current).toHaveLength(14));
});
