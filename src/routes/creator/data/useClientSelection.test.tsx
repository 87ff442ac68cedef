/*
 * Checks how ticks survive when the listed clients, the zones or another filter change between
 * renders. Each letter of `ids` stands for one client, and the ticked keys are read back as one
 * string.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useClientSelection } from '@/routes/creator/data/useClientSelection';
import { aClient } from '@/testing/sampleRecords';

interface Shown {
  ids: string;
  zones?: readonly string[];
  search?: string;
}

function show(first: Shown) {
  const { result, rerender } = renderHook(
    ({ ids, zones = [], search = '' }: Shown) =>
      useClientSelection(
        ids.split('').map((id) => aClient({ id, codigo: id })),
        zones,
        [search],
      ),
    { initialProps: first },
  );
  const press = (key: string) => act(() => result.current.toggleClient(key));
  return { rerender, press, ticked: () => [...result.current.selection].join('') };
}

test('what was ticked by hand outlives a change of the clients, but no other filter', () => {
  const { rerender, press, ticked } = show({ ids: 'ABC' });
  press('A');
  press('B');
  // A colleague took B onto a route and created D.
  rerender({ ids: 'ACD' });
  expect(ticked()).toBe('A');
  rerender({ ids: 'AC', search: 'x' });
  expect(ticked()).toBe('');
});

test('zones tick all their clients, and whom the planner takes out stays out', () => {
  const { rerender, press, ticked } = show({ ids: 'ABCD' });
  rerender({ ids: 'ABC', zones: ['z'] });
  expect(ticked()).toBe('ABC');
  press('B');
  rerender({ ids: 'ABCD', zones: ['z'] });
  // B was listed before and keeps its missing tick, while D is new to the list and gets one from
  // the chosen zone.
  expect(ticked()).toBe('ACD');
  rerender({ ids: 'ABCD' });
  expect(ticked()).toBe('');
});
