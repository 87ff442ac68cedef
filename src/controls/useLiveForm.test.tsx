import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useLiveForm } from '@/controls/useLiveForm';
import { alertModalRef } from '@/core/messages/alertService';

const expense = { monto: 80_000, nota: 'Taxi', cuenta: '5195' };

const open = () =>
  renderHook(({ stored, opening }) => useLiveForm(stored, opening), {
    initialProps: { stored: expense, opening: 'e-1' },
  });

test("a colleague's change of another field comes into the form, and an edit ends once it is stored", () => {
  const { result, rerender } = open();
  act(() => result.current.edit({ nota: 'Taxi al banco' }));
  rerender({ stored: { ...expense, monto: 800_000 }, opening: 'e-1' });
  expect(result.current.form).toEqual({ monto: 800_000, nota: 'Taxi al banco', cuenta: '5195' });
  expect(result.current.edits).toEqual({ nota: 'Taxi al banco' });
  expect(result.current.isOvertaken()).toBe(false);

  rerender({ stored: { ...expense, nota: 'Taxi al banco' }, opening: 'e-1' });
  rerender({ stored: { ...expense, nota: 'Bus' }, opening: 'e-1' });
  expect(result.current.form.nota).toBe('Bus');
});

test('who changes the same field is told what it holds now; the next press goes over it', () => {
  const show = vi.fn();
  alertModalRef.current = { show, confirm: vi.fn() };
  const { result, rerender } = open();
  act(() => result.current.edit({ monto: 85_000 }));
  rerender({ stored: { ...expense, monto: 800_000 }, opening: 'e-1' });
  let wasOvertaken = false;
  act(() => {
    wasOvertaken = result.current.isOvertaken();
  });
  expect(wasOvertaken).toBe(true);
  expect(show).toHaveBeenCalledWith(expect.stringContaining('"800000"'), 'warning');
  expect(result.current.form.monto).toBe(85_000);
  expect(result.current.isOvertaken()).toBe(false);
});

test('another record begins without edits', () => {
  const { result, rerender } = open();
  act(() => result.current.edit({ nota: 'Taxi al banco' }));
  rerender({ stored: expense, opening: 'e-2' });
  expect(result.current.form).toEqual(expense);
  rerender({ stored: expense, opening: 'e-1' });
  expect(result.current.edits).toEqual({});
});
