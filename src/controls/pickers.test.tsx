/*
 * Drives the date, range and time pickers through the DOM as a user would, finding buttons by
 * their accessible names and days by their Spanish long dates. Values go in and come out as
 * YYYY-MM-DD or HH:MM text, while dates on the buttons read DD/MM/YYYY. Most single pickers get a
 * fixed value, so their label stays as it was after a choice; the range picker sits in a host that
 * keeps what it is told.
 */
import { cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { DatePickerButton } from './DatePickerButton';
import { DateRangePickerButton } from './DateRangePickerButton';
import { TimeSelectDropdown } from './TimeSelectDropdown';

afterEach(cleanup);

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

/**
 * Stands in for a parent with state: the button's label follows each change, and `told` records
 * the order of the calls.
 */
function RangeHost({ start = '', end = '', maxDate = '', told = (_: string) => {} }) {
  const [range, setRange] = useState({ start, end });
  return (
    <DateRangePickerButton
      {...range}
      maxDate={maxDate}
      onChangeStart={(value) => {
        told(`desde ${value}`);
        // One press can call both handlers, so each builds on the held state. Spreading `range`
        // from the render would let the second call undo the first.
        setRange((held) => ({ ...held, start: value }));
      }}
      onChangeEnd={(value) => {
        told(`hasta ${value}`);
        setRange((held) => ({ ...held, end: value }));
      }}
    />
  );
}

// Read as UTC, the text would name 4 March in time zones west of Greenwich.
test('a day stays the local day, and choosing it again clears it', () => {
  const onChange = vi.fn();
  render(<DatePickerButton value="2026-03-05" onChange={onChange} />);
  press('05/03/2026');
  press(/^jueves, 5 de marzo/i);
  expect(onChange).toHaveBeenLastCalledWith('');
  // Works without opening the calendar again, so clearing the day has left it open; choosing
  // another day closes it.
  press(/^domingo, 1 de marzo/i);
  expect(onChange).toHaveBeenLastCalledWith('2026-03-01');
  expect(screen.queryByRole('dialog')).toBeNull();
});

// Month 0 needs a check of its own, because the Date constructor would roll it back to December
// 2025 without an error.
test.each(['2026-00-05', '2026-03', 'hoy', ''])('%o is no date', (value) => {
  render(<DatePickerButton value={value} onChange={() => {}} />);
  expect(screen.getByRole('button').textContent).toBe('Fecha');
});

test('one calendar is open at a time, and a press elsewhere closes it', () => {
  render(
    <>
      <DatePickerButton value="" onChange={() => {}} buttonLabel="Inicio" />
      <DatePickerButton value="" onChange={() => {}} buttonLabel="Fin" />
    </>,
  );
  press('Inicio');
  press('Fin');
  // `getByRole` throws when it finds two dialogs, so this also proves that the first one has
  // closed. `fireEvent.click` sends no pointerdown, so the press outside is not what closed it.
  expect(screen.getByRole('dialog').getAttribute('aria-label')).toBe('Fin');
  fireEvent.pointerDown(screen.getByRole('dialog'));
  expect(screen.queryByRole('dialog')).not.toBeNull();
  fireEvent.pointerDown(document.body);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('a range is told with its earlier day first, only when it is complete', () => {
  const told = vi.fn();
  render(<RangeHost start="2026-03-10" end="2026-03-12" told={told} />);
  press('10/03/2026 - 12/03/2026');
  press(/^viernes, 20 de marzo/i);
  // With a complete range held, the next day pressed begins a new one, which stays inside the
  // calendar until its second day.
  expect(told).not.toHaveBeenCalled();
  press(/^jueves, 5 de marzo/i);
  expect(told.mock.calls.flat()).toEqual(['desde 2026-03-05', 'hasta 2026-03-20']);
  // The focus returns to the picker's button, which by now bears the new range.
  expect(document.activeElement).toBe(screen.getByRole('button', { name: /05\/03\/2026/ }));
});

test('"Listo" takes a single day as a range; "Limpiar" alone changes nothing', () => {
  const told = vi.fn();
  render(<RangeHost start="2026-03-10" told={told} />);
  press('10/03/2026');
  press('Limpiar');
  fireEvent.pointerDown(document.body);
  // Closing without "Listo" drops the cleared range, so the button still reads 10/03/2026 for the
  // next press.
  expect(told).not.toHaveBeenCalled();
  press('10/03/2026');
  press(/^viernes, 20 de marzo/i);
  press('Listo');
  // A range that starts and ends on the same day is shown as a single date.
  press('20/03/2026');
  press('Limpiar');
  press('Listo');
  expect(told.mock.calls.flat()).toEqual([
    'desde 2026-03-20',
    'hasta 2026-03-20',
    'desde ',
    'hasta ',
  ]);
});

test('Escape closes the range calendar and goes no further', () => {
  const outside = vi.fn();
  // On `document`, above the element that React renders into, so the key arrives here unless the
  // picker stops it.
  document.addEventListener('keydown', outside);
  render(<RangeHost start="2026-03-10" />);
  press('10/03/2026');
  fireEvent.keyDown(document.activeElement ?? document.body, { key: 'Escape' });
  document.removeEventListener('keydown', outside);
  expect(outside).not.toHaveBeenCalled();
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('nothing after the last day can be chosen', () => {
  render(<RangeHost start="2026-03-10" maxDate="2026-03-15" />);
  press('10/03/2026');
  const enabled = (name: RegExp) =>
    !screen.getByRole<HTMLButtonElement>('button', { name }).disabled;
  // The last day itself can still be chosen.
  expect([enabled(/ 15 de marzo/), enabled(/ 16 de marzo/)]).toEqual([true, false]);
  press('Ir al mes siguiente');
  // The press on the next month had no effect, as April lies wholly after the last day.
  expect(screen.getByText(/marzo 2026/i)).toBeTruthy();
});

// An interval of 2 counts as 5, giving 1440 / 5 = 288 times. At 45 there are 32, the last at 31 *
// 45 = 1395 minutes, which is 23:15.
test.each([
  [2, 288, '23:55'],
  [45, 32, '23:15'],
])('times every %i minutes', (intervalMinutes, count, last) => {
  const onChange = vi.fn();
  render(<TimeSelectDropdown value="8:30" onChange={onChange} intervalMinutes={intervalMinutes} />);
  // "8:30" lacks its leading zero and is not taken as a time, so the button shows its default
  // words.
  press('Hora');
  const times = within(screen.getByRole('listbox')).getAllByRole('option');
  expect(times).toHaveLength(count);
  fireEvent.click(screen.getByText(last));
  expect(onChange).toHaveBeenCalledWith(last);
});

test('the pickers work by keyboard, and give the focus back', () => {
  const onChange = vi.fn();
  render(
    <>
      <DatePickerButton value="2026-03-05" onChange={onChange} />
      <TimeSelectDropdown value="08:30" onChange={onChange} />
    </>,
  );
  // Goes to whatever holds the focus, so each key also depends on the picker having moved the
  // focus there.
  const key = (name: string) =>
    fireEvent.keyDown(document.activeElement ?? document.body, { key: name });
  const focused = () => document.activeElement?.textContent;

  press('05/03/2026');
  expect(focused()).toBe('5');
  key('Escape');
  expect([focused(), screen.queryByRole('dialog')]).toEqual(['05/03/2026', null]);

  press('08:30');
  expect(focused()).toBe('08:30');
  key('ArrowDown');
  // A simulated Enter wouldn't click a button as a browser does, hence the click on the focused
  // option.
  fireEvent.click(document.activeElement ?? document.body);
  expect(onChange).toHaveBeenLastCalledWith('08:45');
  expect(document.activeElement).toBe(screen.getByRole('button', { name: '08:30' }));
});
