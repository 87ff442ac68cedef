/*
 * Types, pastes and deletes in a rendered `NumberField` and checks its text, its caret and what
 * its host receives. `Host` feeds each number back as the new value, as a form would; the last
 * test uses a fixed value instead.
 */
import { cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { NumberField, type NumberFieldProps } from '@/controls/NumberField';

/** A host that keeps what it gets, within its own limit. */
function Host({
  most = Number.POSITIVE_INFINITY,
  ...field
}: Partial<NumberFieldProps> & { most?: number }) {
  // `field.value` is only the start; afterwards the host's own state is what the field shows.
  const [value, setValue] = useState(field.value ?? '');
  return (
    <NumberField
      aria-label="Monto"
      {...field}
      value={value}
      onChange={(number) => {
        // The spy gets the number before the limit is applied.
        field.onChange?.(number);
        setValue(Number(number) > most ? most : number);
      }}
    />
  );
}

afterEach(cleanup);

/**
 * Looks the field up at each use, so it needs exactly one on the page; `cleanup` sees to that
 * between tests.
 */
const field = () => screen.getByLabelText<HTMLInputElement>('Monto');

test('cents typed key by key stay until the field is left, and letters are not taken', async () => {
  const onChange = vi.fn();
  render(<Host onChange={onChange} />);
  await userEvent.type(field(), '1500x.000,00');
  expect(field().value).toBe('1.500.000,00');
  await userEvent.tab();
  // Leaving drops the typed text, and the host's 1500000 is written without cents.
  expect(field().value).toBe('1.500.000');
  expect(onChange).toHaveBeenLastCalledWith('1500000');

  await userEvent.clear(field());
  await userEvent.paste('1.750.000,00');
  await userEvent.paste('doce');
  expect(onChange).toHaveBeenLastCalledWith('1750000');
});

// Places count in the grouped text: 1500 shows as "1.500", and 23 typed at place 3 makes 152300.
// Two characters stay behind the caret, so in "152.300" it stands at 7 - 2 = 5.
test.each<[Partial<NumberFieldProps>, string, number, string, number]>([
  [{ value: 1500 }, '23', 3, '152.300', 5],
  [{ value: 12_345 }, '{Backspace}{Backspace}', 3, '1.345', 1],
  [{ value: 1500 }, 'x7', 3, '15.700', 4],
  [{ value: 25, kind: 'percent' }, '.0', 1, '2.05', 3],
])('in %j, %s at place %i gives %s', async (shown, keys, place, text, caret) => {
  render(<Host {...shown} />);
  await userEvent.type(field(), keys, {
    initialSelectionStart: place,
    initialSelectionEnd: place,
  });
  expect([field().value, field().selectionStart]).toEqual([text, caret]);
});

test("a field shows the host's limit at once, and decimals on their way", async () => {
  render(<Host kind="percent" most={100} />);
  await userEvent.type(field(), '0,05');
  expect(field().value).toBe('0,05');
  await userEvent.clear(field());
  await userEvent.type(field(), '150');
  // The host turned 150 into 100, so the typed text no longer matches its value and gives way.
  expect(field().value).toBe('100');
});

test('24 can be typed where 12 is the least, and a 2 that stays is handed over at the end', async () => {
  const onChange = vi.fn();
  // The value stays 12 whatever is handed over, so the field returns to 12 in the end.
  render(<NumberField aria-label="Monto" value={12} least={12} onChange={onChange} />);
  await userEvent.clear(field());
  await userEvent.keyboard('24');
  expect(onChange.mock.calls).toEqual([['24']]);
  await userEvent.clear(field());
  await userEvent.keyboard('2{Enter}');
  await userEvent.tab();
  // Enter already handed over the 2; leaving afterwards must not do it again.
  expect(onChange.mock.calls).toEqual([['24'], ['2']]);
  expect(field().value).toBe('12');
});
