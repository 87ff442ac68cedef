import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { LineNumberField } from '@/orders/card/LineNumberField';

test('24 can be typed where 12 is the least, and a 2 that stays is handed over at the end', async () => {
  const onType = vi.fn();
  render(<LineNumberField label="Unidades" value={12} least={12} onType={onType} />);
  const field = screen.getByLabelText<HTMLInputElement>('Unidades');

  await userEvent.clear(field);
  await userEvent.keyboard('24');
  expect(onType.mock.calls).toEqual([[24]]);

  await userEvent.clear(field);
  await userEvent.keyboard('2{Enter}');
  await userEvent.tab();
  expect(onType.mock.calls).toEqual([[24], [2]]);
  expect(field.value).toBe('12');
});
