import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { startTransition, useState } from 'react';
import { afterEach, expect, test } from 'vitest';
import {
  createHistoricalList,
  mergeChangedFirst,
  type StoredRecord,
  showWithLists,
} from '@/core/history/historicalList';

afterEach(cleanup);

/** Before anything is drawn, but after React has closed the row for the last event. */
const nextTurn = () => Promise.resolve().then(() => {});

test('a list is on the screens when they are told that it has come', async () => {
  const drawn: string[] = [];
  // React has a row of places for transitions, gives them out in turn, and draws the foremost one first. Three are taken
  // in each round, so that sometimes the last one stands in front.
  for (let round = 0; round < 12; round++) {
    const { result, unmount } = renderHook(() => {
      const [orders, show] = useState<StoredRecord[]>([]);
      const [hasCome, setHasCome] = useState(false);
      const [list] = useState(() => createHistoricalList(show, mergeChangedFirst));
      const [, showOther] = useState(0);
      drawn.push(`${hasCome ? 'come' : 'awaited'}: ${orders.length}`);
      return { hasCome, list, setHasCome, showOther };
    });
    const { list, setHasCome, showOther } = result.current;
    startTransition(() => showOther(1));
    await nextTurn();
    list.publish([{ id: 'a' }], 'soon');
    await nextTurn();
    showWithLists(() => setHasCome(true));
    await waitFor(() => expect(result.current.hasCome).toBe(true));
    unmount();
  }
  expect(drawn).toContain('come: 1');
  expect(drawn).not.toContain('come: 0');
});
