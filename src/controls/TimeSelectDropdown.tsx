/*
 * Lets the user pick a time from a list that floats over the page. The button toggles `open`,
 * which draws the list and tells useFloatingPanel whether to work. Picking a time calls onChange
 * and closes the list, as does a press outside. The chosen time isn't kept here: the button shows
 * `value`, so it changes only when the parent passes the new one back.
 */
import { ChevronDown } from 'lucide-react';
import { type CSSProperties, useState } from 'react';
import { createPortal } from 'react-dom';
import { moveAmongOptions } from './moveAmongOptions';
import styles from './Picker.module.css';
import { placeList } from './panelPlacement';
import { pickerButtonClass } from './pickerClasses';
import { isTimeText, timeOptions } from './pickerValues';
import { useFloatingPanel } from './useFloatingPanel';

export interface TimeSelectDropdownProps {
  /** HH:MM; "" for none. */
  value: string;
  /**
   * Also called when the time that is already chosen is picked again.
   */
  onChange(value: string): void;
  className?: string;
  /**
   * Goes to the button, while className goes to the element around it.
   */
  buttonClassName?: string;
  /**
   * Spread after minWidth, so a minWidth in it wins over the prop.
   */
  buttonStyle?: CSSProperties;
  /** Shown while there is no time; "Hora" when not given. */
  buttonLabel?: string;
  /**
   * Affects only the look of the button; it doesn't open the list.
   */
  active?: boolean;
  /** Pixels; 120 when not given. */
  minWidth?: number;
  /** 15 when not given, at least 5. */
  intervalMinutes?: number;
  disabled?: boolean;
}

export function TimeSelectDropdown({
  value,
  onChange,
  className = '',
  buttonClassName,
  buttonStyle,
  buttonLabel = 'Hora',
  active = false,
  minWidth = 120,
  intervalMinutes = 15,
  disabled = false,
}: TimeSelectDropdownProps) {
  const [open, setOpen] = useState(false);
  // The list is drawn into document.body, outside the button's own element, so the hook needs a
  // ref to each of the two.
  const { buttonRef, panelRef } = useFloatingPanel({
    open,
    place: placeList,
    onPressOutside: () => setOpen(false),
    pressEvent: 'mousedown',
  });

  return (
    <div className={`${styles.picker} ${className}`}>
      <button
        ref={buttonRef}
        type="button"
        className={pickerButtonClass(buttonClassName, active)}
        style={{ minWidth, ...buttonStyle }}
        disabled={disabled}
        aria-haspopup="listbox"
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        {isTimeText(value) ? value : buttonLabel}
        <ChevronDown aria-hidden="true" />
      </button>
      {open
        ? createPortal(
            <div
              ref={panelRef}
              className={`${styles.panel} ${styles.times}`}
              data-floating-panel=""
              role="listbox"
              aria-label={buttonLabel}
              onKeyDown={moveAmongOptions}
            >
              {timeOptions(intervalMinutes).map((time) => (
                <button
                  key={time}
                  type="button"
                  role="option"
                  tabIndex={-1}
                  aria-selected={time === value}
                  onClick={() => {
                    onChange(time);
                    setOpen(false);
                  }}
                >
                  {time}
                </button>
              ))}
            </div>,
            document.body,
          )
        : null}
    </div>
  );
}
