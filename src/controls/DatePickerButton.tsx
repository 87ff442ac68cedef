/*
 * Shows one day on a button and, in a panel rendered into the document's body, a calendar to
 * change it. The host owns the day: a choice goes out through `onChange` and appears here once it
 * comes back as `value`. The picker itself keeps its id and whether its panel is open. Opening is
 * announced on `window` with that id, so that other mounted pickers of this kind close theirs.
 */
import { CalendarDays } from 'lucide-react';
import { type CSSProperties, type ReactNode, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { toISODateString } from '@/core/calendar/calendarDates';
import { formatDay } from '@/core/formatting/dateFormats';
import { Calendar } from './Calendar';
import { DATEPICKER_OPEN, type DatePickerOpenDetail } from './datePickerEvents';
import styles from './Picker.module.css';
import { placeCalendar } from './panelPlacement';
import { pickerButtonClass } from './pickerClasses';
import { readDay } from './pickerValues';
import { useFloatingPanel } from './useFloatingPanel';

export interface DatePickerButtonProps {
  /** YYYY-MM-DD; "" for no date. */
  value: string;
  /** Receives YYYY-MM-DD, or "" when the date is cleared. */
  onChange(value: string): void;
  className?: string;
  buttonClassName?: string;
  buttonStyle?: CSSProperties;
  /** "auto" when not given. */
  align?: 'auto' | 'left' | 'right';
  /**
   * Drops the minimum width, even one given in `minWidth`.
   */
  fullWidth?: boolean;
  /**
   * Without it `calendarIcon` isn't drawn either.
   */
  showCalendarIcon?: boolean;
  /** Replaces the built-in calendar icon. */
  calendarIcon?: ReactNode;
  /** Shown while there is no date; "Fecha" when not given. */
  buttonLabel?: string;
  /**
   * Only affects the button's classes; it doesn't open the panel.
   */
  active?: boolean;
  /** Pixels; 140 when not given, an icon's own width with `iconOnly`. */
  minWidth?: number;
  disabled?: boolean;
  /**
   * The text moves to the label and tooltip. The icon still needs `showCalendarIcon`, or the
   * button has nothing to show.
   */
  iconOnly?: boolean;
}

/**
 * The fallback writes a random fraction in base 36 and cuts off "0.": 0.5 gives "0.i", and so
 * "dp-i".
 */
function newPickerId(): string {
  // Only secure pages can make UUIDs.
  return `dp-${crypto.randomUUID?.() ?? Math.random().toString(36).slice(2)}`;
}

export function DatePickerButton({
  value,
  onChange,
  className = '',
  buttonClassName,
  buttonStyle,
  align = 'auto',
  fullWidth = false,
  showCalendarIcon = false,
  calendarIcon,
  buttonLabel = 'Fecha',
  active = false,
  minWidth,
  disabled = false,
  iconOnly = false,
}: DatePickerButtonProps) {
  // Passing the function itself keeps one id for as long as the picker is mounted; a new one per
  // render would make the effect below subscribe again each time.
  const [id] = useState(newPickerId);
  const [open, setOpen] = useState(false);
  const { buttonRef, panelRef } = useFloatingPanel({
    open,
    place: (situation) => placeCalendar(situation, align),
    onPressOutside: () => setOpen(false),
    placeAgain: true,
  });

  useEffect(() => {
    const closeForAnother = (event: Event) => {
      const detail: DatePickerOpenDetail | undefined =
        event instanceof CustomEvent ? event.detail : undefined;
      // The picker's own announcement reaches this listener too and is told apart by its id. An
      // event without a detail has no id to match, so it closes the panel as well.
      if (detail?.id !== id) setOpen(false);
    };
    window.addEventListener(DATEPICKER_OPEN, closeForAnother);
    return () => window.removeEventListener(DATEPICKER_OPEN, closeForAnother);
  }, [id]);

  const toggle = () => {
    if (!open) {
      const detail: DatePickerOpenDetail = { id };
      window.dispatchEvent(new CustomEvent(DATEPICKER_OPEN, { detail }));
    }
    setOpen(!open);
  };

  const day = readDay(value);
  const text = day ? formatDay(day) : buttonLabel;
  // An icon alone is as wide as its button, unless a width is asked for.
  const width = minWidth ?? (iconOnly ? undefined : 140);
  // `buttonStyle` is spread after the width, so a `minWidth` in it wins, also with `fullWidth`.
  return (
    <div className={`${styles.picker} ${fullWidth ? styles.full : ''} ${className}`}>
      <button
        ref={buttonRef}
        type="button"
        className={pickerButtonClass(buttonClassName, active)}
        style={{ minWidth: fullWidth ? undefined : width, ...buttonStyle }}
        disabled={disabled}
        aria-haspopup="dialog"
        aria-expanded={open}
        aria-label={iconOnly ? text : undefined}
        title={iconOnly ? text : undefined}
        onClick={toggle}
      >
        {showCalendarIcon ? (calendarIcon ?? <CalendarDays aria-hidden="true" />) : null}
        {iconOnly ? null : text}
      </button>
      {open
        ? createPortal(
            <div
              ref={panelRef}
              className={styles.panel}
              data-floating-panel=""
              role="dialog"
              aria-label={buttonLabel}
            >
              <Calendar
                mode="single"
                defaultMonth={day}
                selected={day}
                onSelect={(chosen) => {
                  // The calendar may report no day. The host hears of that too, but the panel then
                  // stays open for another choice, as it does after "Limpiar". "Listo" just
                  // closes, since the host already has the value.
                  onChange(toISODateString(chosen));
                  if (chosen) setOpen(false);
                }}
              />
              <div className={styles.footer}>
                <button className="btn small" type="button" onClick={() => onChange('')}>
                  Limpiar
                </button>
                <button className="btn small primary" type="button" onClick={() => setOpen(false)}>
                  Listo
                </button>
              </div>
            </div>,
            document.body,
          )
        : null}
    </div>
  );
}
