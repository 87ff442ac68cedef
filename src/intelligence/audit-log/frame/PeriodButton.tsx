/*
 * Shows the button for the date filter and, while open, a floating calendar rendered into
 * document.body. The chosen period belongs to the parent: presses go out through onChange and come
 * back as the `period` prop, which also tells whether the next press starts or completes a range.
 * Only the month on show is kept here, and it doubles as the open state.
 */
import { CalendarDays } from 'lucide-react';
import { useState } from 'react';
import { createPortal } from 'react-dom';
import { Calendar } from '@/controls/Calendar';
import picker from '@/controls/Picker.module.css';
import { type PanelSituation, placeCalendar, placeRangeCalendar } from '@/controls/panelPlacement';
import { pickerButtonClass } from '@/controls/pickerClasses';
import { readDay } from '@/controls/pickerValues';
import { useFloatingPanel } from '@/controls/useFloatingPanel';
import { todayLocalISODate, toISODateString } from '@/core/calendar/calendarDates';
import { monthAround } from '@/core/calendar/periods';
import type { AuditPeriod } from '@/intelligence/audit-log/auditPeriod';

/**
 * An empty `start` means no date filter. A filled `start` with an empty `end` is a range still
 * waiting for its second press.
 */
interface PeriodButtonProps {
  period: AuditPeriod;
  onChange(period: AuditPeriod): void;
}

/** In the middle of a phone; on a desk with the right edges in line. */
const place = (situation: PanelSituation) =>
  situation.viewport.width <= 768
    ? placeRangeCalendar(situation)
    : placeCalendar(situation, 'right');

/** Each press in the calendar applies at once: the first gives one day, the second the range up to it. */
export function PeriodButton({ period, onChange }: PeriodButtonProps) {
  /** The month on show; null while the panel is closed. */
  const [month, setMonth] = useState<Date | null>(null);
  const isOpen = month !== null;
  const { buttonRef, panelRef } = useFloatingPanel({
    open: isOpen,
    place,
    // Closing undoes nothing, as each choice has already gone to the parent.
    onPressOutside: () => setMonth(null),
    placeAgain: true,
  });
  const { start, end } = period;
  const from = readDay(start);

  const close = () => setMonth(null);

  const chooseDay = (day: string) => {
    // A press starts afresh when there is no start yet or when the range is already complete. The
    // panel stays open for the second day.
    if (!start || end) return onChange({ start: day, end: '' });
    // ISO days sort as text in calendar order, so a plain comparison is enough. With the 10th as
    // start, pressing the 5th gives 5th to 10th, and pressing the 10th again gives a range of that
    // one day.
    onChange(day < start ? { start: day, end: start } : { start, end: day });
    close();
  };

  const chooseThisMonth = () => {
    onChange(monthAround(todayLocalISODate()));
    // Turns the calendar to the month just chosen, which may differ from the one on show. The
    // panel stays open.
    setMonth(new Date());
  };

  return (
    <>
      <button
        ref={buttonRef}
        className={pickerButtonClass('', isOpen || start !== '')}
        type="button"
        title="Filtrar por fecha"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setMonth(isOpen ? null : (from ?? new Date()))}
      >
        <CalendarDays aria-hidden="true" />
        Fecha
      </button>
      {month &&
        createPortal(
          <div
            ref={panelRef}
            className={`${picker.panel} ${picker.bounded}`}
            data-floating-panel=""
            role="dialog"
            aria-label="Filtrar por fecha"
            tabIndex={-1}
          >
            <Calendar
              mode="range"
              month={month}
              onMonthChange={setMonth}
              selected={from && { from, to: readDay(end) }}
              onSelect={(_range, day) => chooseDay(toISODateString(day))}
            />
            <div className={picker.footer}>
              <button
                className="btn small"
                type="button"
                onClick={() => onChange({ start: '', end: '' })}
              >
                Todo
              </button>
              <button className="btn small" type="button" onClick={chooseThisMonth}>
                Mes actual
              </button>
              <button className="btn small primary" type="button" onClick={close}>
                Listo
              </button>
            </div>
          </div>,
          document.body,
        )}
    </>
  );
}
