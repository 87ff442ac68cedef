import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { useAxisLock } from '@/dispatch/pay-panels/useAxisLock';

afterEach(cleanup);

const Table = () => <section aria-label="Costos" {...useAxisLock()} />;

test.each([
  ['mostly sideways', { clientX: 60, clientY: 80 }, [40, 0]],
  ['mostly up', { clientX: 80, clientY: 60 }, [0, 40]],
])('a finger that moves %s scrolls along that axis alone, until it is lifted', (_, to, held) => {
  render(<Table />);
  const table = screen.getByRole('region');
  const scroll = () => {
    fireEvent.scroll(table, { target: { scrollLeft: 40, scrollTop: 40 } });
    return [table.scrollLeft, table.scrollTop];
  };
  fireEvent.touchStart(table, { touches: [{ clientX: 100, clientY: 100 }] });
  fireEvent.touchMove(table, { touches: [to] });
  expect(scroll()).toEqual(held);
  fireEvent.touchEnd(table);
  expect(scroll()).toEqual([40, 40]);
});
