/*
 * Lets a person choose a first and a last day in one calendar, and hands both to the host
 * together. Opening copies the host's range into a draft; clicks in the calendar change that draft
 * and the host hears nothing until it is committed. The second click of a choice commits, and so
 * does "Listo". A press outside or on the button itself drops the draft, which leaves the host's
 * range as it was.
 */
import { type CSSProperties, type ReactNode, useId, useState } from 'react';
import { createPortal } from 'react-dom';
import { toISODateString } from '@/core/calendar/calendarDates';
import { formatDay } from '@/core/formatting/dateFormats';
import { Calendar } from './Calendar';
import styles from './Picker.module.css';
import { placeRangeCalendar } from './panelPlacement';
import { pickerButtonClass } from './pickerClasses';
import { readDay } from './pickerValues';
import { useFloatingPanel } from './useFloatingPanel';

export interface DateRangePickerButtonProps {
  /** YYYY-MM-DD; "" for none. */
  start: string;
  /**
   * Counts only together with a start: without one the button shows its label and the draft opens
   * empty.
   */
  end: string;
  /** A finished choice calls `onChangeStart` and right after it `onChangeEnd`, in the same turn; "" clears. */
  onChangeStart(value: string): void;
  onChangeEnd(value: string): void;
  className?: string;
  buttonClassName?: string;
  buttonStyle?: CSSProperties;
  /** Shown while there is no range; "Fecha inicio - Fecha final" when not given. */
  buttonLabel?: string;
  /** Replaces the text of the button. */
  buttonContent?: ReactNode;
  active?: boolean;
  /** Pixels; 140 when not given. */
  minWidth?: number;
  /**
   * Names the panel too, in place of `buttonLabel`.
   */
  ariaLabel?: string;
  /** Last day that can be chosen, YYYY-MM-DD. */
  maxDate?: string;
}

/**
 * The choice under way, which only this component knows. A draft without dates is still an open
 * panel; closed is null.
 */
interface Draft {
  from?: Date;
  /**
   * Missing while the end is awaited.
   */
  to?: Date;
  /** A start was clicked, its end is awaited. */
  awaitingEnd: boolean;
}

export function DateRangePickerButton({
  start,
  end,
  onChangeStart,
  onChangeEnd,
  className = '',
  buttonClassName,
  buttonStyle,
  buttonLabel = 'Fecha inicio - Fecha final',
  buttonContent,
  active = false,
  minWidth = 140,
  ariaLabel,
  maxDate = '',
}: DateRangePickerButtonProps) {
  const panelId = useId();
  /** Only there while the panel is open. */
  const [draft, setDraft] = useState<Draft | null>(null);
  // Derived from the draft rather than stored, so the two can't disagree.
  const open = draft !== null;
  const { buttonRef, panelRef } = useFloatingPanel({
    open,
    place: placeRangeCalendar,
    onPressOutside: () => setDraft(null),
    placeAgain: true,
  });

  // These come from the host, not from the draft: the button goes on showing the old range while a
  // new one is being chosen.
  const from = readDay(start);
  const to = readDay(end);
  const lastDay = readDay(maxDate);

  // A draft with a start alone becomes a range of one day: 5 March and then "Listo" gives 5 March
  // twice. After "Limpiar" both dates are missing, and committing that clears the host's range.
  const commit = (range: Pick<Draft, 'from' | 'to'>) => {
    onChangeStart(toISODateString(range.from));
    onChangeEnd(toISODateString(range.to ?? range.from));
    setDraft(null);
  };

  // Decides by the clicked day and ignores the range that the calendar works out. With 3 to 9
  // shown, a click on 12 begins a new range instead of stretching the old one.
  const chooseDay = (day: Date) => {
    if (!draft?.awaitingEnd || !draft.from) {
      setDraft({ from: day, awaitingEnd: true });
      return;
    }
    // The days may be clicked in either order: 12 and then 7 gives 7 to 12. The same day twice
    // gives a range of one day.
    commit(day < draft.from ? { from: day, to: draft.from } : { from: draft.from, to: day });
  };

  // The draft opens with no end awaited, so the first click sets a new start even if the host has
  // only a start.
  return (
    <div className={`${styles.picker} ${className}`}>
      <button
        ref={buttonRef}
        type="button"
        className={pickerButtonClass(buttonClassName, active)}
        style={{ minWidth, ...buttonStyle }}
        aria-label={ariaLabel}
        aria-haspopup="dialog"
        aria-expanded={open}
        aria-controls={open ? panelId : undefined}
        onClick={() =>
          open ? setDraft(null) : setDraft({ from, to: from && to, awaitingEnd: false })
        }
      >
        {buttonContent ?? rangeText(from, to, buttonLabel)}
      </button>
      {draft
        ? createPortal(
            <div
              ref={panelRef}
              id={panelId}
              className={`${styles.panel} ${styles.bounded}`}
              data-floating-panel=""
              role="dialog"
              aria-label={ariaLabel ?? buttonLabel}
              tabIndex={-1}
            >
              <Calendar
                mode="range"
                defaultMonth={from}
                endMonth={lastDay}
                disabled={lastDay && { after: lastDay }}
                selected={draft.from && { from: draft.from, to: draft.to }}
                onSelect={(_range, day) => chooseDay(day)}
              />
              <div className={styles.footer}>
                <button
                  className="btn small"
                  type="button"
                  onClick={() => setDraft({ awaitingEnd: false })}
                >
                  Limpiar
                </button>
                <button className="btn small primary" type="button" onClick={() => commit(draft)}>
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

/**
 * Compares the written days, because two `Date` objects for the same day aren't equal by `===`. A
 * range from 5 to 5 March thus shows one date, as does a start without an end.
 */
function rangeText(from: Date | undefined, to: Date | undefined, label: string): string {
  if (!from) return label;
  const first = formatDay(from);
  const last = to ? formatDay(to) : first;
  return last === first ? first : `${first} - ${last}`;
}
