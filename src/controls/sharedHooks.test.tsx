/*
 * Checks the shared hooks for actions, attempt ids, reads, pages and suggestions, mostly where
 * timing matters. Promises that the test settles by hand fix the order in which answers arrive, so
 * double presses and late answers can be replayed exactly. The combobox is tried inside a small
 * field, because its behaviour depends on events passing between real elements.
 */
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { useCombobox } from '@/controls/useCombobox';
import { usePages } from '@/controls/usePages';
import { type Read, useRead } from '@/controls/useRead';
import { showErrorAlert } from '@/core/messages/alertService';

// Error alerts are recorded instead of shown.
vi.mock('@/core/messages/alertService');
afterEach(cleanup);

/**
 * The promise runs its function at once, so `ends` already holds the real `resolve` and `reject`
 * when it is spread into the result. Spreading it earlier would copy the empty ones.
 */
function awaited<T>() {
  const ends = { resolve(_value: T) {}, reject(_error: Error) {} };
  const promise = new Promise<T>((resolve, reject) => Object.assign(ends, { resolve, reject }));
  return { ...ends, promise };
}

test('two presses work once; a failure is shown, and the button works again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { result } = renderHook(useAction);
  const write = awaited<void>();
  const work = vi.fn(() => write.promise);
  // Taken once and used throughout: both presses come from the same render, so the guard against
  // the second can't rest on an `isBusy` that this render captured.
  const { run } = result.current;
  let presses: Promise<boolean>[] = [];
  act(() => {
    presses = [run(work), run(work)];
  });
  expect(work).toHaveBeenCalledOnce();
  expect(result.current.isBusy).toBe(true);

  await act(async () => write.reject(new Error('Sin cupo.')));
  // A failure doesn't reject: the failed press and the ignored one both end in false, and true is
  // kept for work that succeeded.
  expect(await Promise.all(presses)).toEqual([false, false]);
  expect(showErrorAlert).toHaveBeenCalledExactlyOnceWith('Sin cupo.');
  expect(result.current.isBusy).toBe(false);
  expect(await act(() => run(() => {}))).toBe(true);
});

test('an attempt keeps its id until it stands, or until other values are sent', () => {
  const { take, settle } = renderHook(useAttemptId).result.current;
  const first = take({ monto: 100 });
  // Another object with the same content keeps the id, so values are not compared by identity.
  expect(take({ monto: 100 })).toBe(first);
  const second = take({ monto: 200 });
  settle();
  // All three differ: the second because the amount changed, the third because `settle` ended the
  // attempt although the amount is the same.
  expect(new Set([first, second, take({ monto: 200 })]).size).toBe(3);
});

test("a read never shows another key's data, and keeps its own through a failure", async () => {
  const answers: ReturnType<typeof awaited<string>>[] = [];
  const read = () => {
    const answer = awaited<string>();
    answers.push(answer);
    return answer.promise;
  };
  const { result, rerender } = renderHook<Read<string>, string | null>(
    (key) => useRead(key, read),
    {
      initialProps: null,
    },
  );
  // A null key means that nothing is read, which the count of answers at the end confirms.
  expect(result.current.isLoading).toBe(false);
  rerender('C-1');
  rerender('C-2');
  // The answers arrive in reverse, with the one for C-1 last; it must not replace Luis, who
  // belongs to C-2.
  await act(async () => {
    answers[1]?.resolve('Luis');
    answers[0]?.resolve('Ana');
  });
  expect(result.current).toMatchObject({ data: 'Luis', isLoading: false });

  act(() => result.current.retry());
  expect(result.current).toMatchObject({ data: 'Luis', isLoading: true });
  await act(async () => answers[2]?.reject(new Error('Sin red.')));
  // The same key keeps its earlier data beside the message of the failed retry.
  expect(result.current).toMatchObject({ data: 'Luis', isLoading: false, failure: 'Sin red.' });

  // A new key drops both the data and the failure at once, before its own answer is there.
  rerender('C-3');
  expect(result.current).toMatchObject({ data: undefined, isLoading: true, failure: '' });
  // One read each for C-1, C-2, the retry and C-3.
  expect(answers).toHaveLength(4);
});

test('a list that shrinks shows its last page, and another search its first', () => {
  const { result, rerender } = renderHook(({ list, search }) => usePages(list, 2, [search]), {
    initialProps: { list: [1, 2, 3, 4, 5], search: '' },
  });
  // Five rows at two a page make three pages. With three rows left there are two, so page 3 gives
  // way to page 2.
  act(() => result.current.onPage(3));
  expect(result.current.rows).toEqual([5]);
  rerender({ list: [1, 2, 3], search: '' });
  expect(result.current).toMatchObject({ page: 2, rows: [3] });
  rerender({ list: [1, 2, 3], search: 'a' });
  expect(result.current.page).toBe(1);
});

/**
 * "Borrar" lies inside the element with `fieldProps` but is no option, which lets the test tell
 * leaving the input from leaving the field.
 */
function CityField({ onChoose }: { onChoose(city: string): void }) {
  const search = useCombobox({ findOptions: () => ['Cali', 'Neiva'], onType() {}, onChoose });
  return (
    <div {...search.fieldProps}>
      <input {...search.inputProps} />
      {search.options.map((city, place) => (
        <button key={city} type="button" {...search.optionProps(city, place)}>
          {city}
        </button>
      ))}
      <button type="button">Borrar</button>
    </div>
  );
}

test('suggestions are chosen by key or finger, and Enter reaches the form only while they are closed', () => {
  const onChoose = vi.fn();
  render(<CityField onChoose={onChoose} />);
  const field = screen.getByRole('combobox');
  // `fireEvent` returns false when a handler prevented the default, which here means that the key
  // was used up by the suggestions.
  const reachesForm = (key: string) => fireEvent.keyDown(field, { key });
  fireEvent.focus(field);
  // Three steps down over two options end on Neiva. The first Enter chooses it and closes the
  // list, so the second one goes through.
  expect(['ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter', 'Enter'].map(reachesForm)).toEqual([
    false,
    false,
    false,
    false,
    true,
  ]);

  fireEvent.change(field, { target: { value: 'c' } });
  // The pointerdown comes before the click, as with a finger; if it closed the list, there would
  // be no option left to click.
  fireEvent.pointerDown(screen.getByText('Cali'));
  fireEvent.click(screen.getByText('Cali'));
  expect(onChoose.mock.calls).toEqual([['Neiva'], ['Cali']]);

  fireEvent.focus(field);
  fireEvent.pointerDown(document.body);
  expect(screen.queryByRole('option')).toBeNull();

  // By Tab: the button beside the input still belongs to the field.
  const clear = screen.getByText('Borrar');
  fireEvent.focus(field);
  fireEvent.blur(field, { relatedTarget: clear });
  expect(screen.getAllByRole('option')).toHaveLength(2);
  // Now the focus leaves the field altogether, and the list closes although the input was not the
  // last to hold it.
  fireEvent.blur(clear, { relatedTarget: document.body });
  expect(screen.queryByRole('option')).toBeNull();
});
