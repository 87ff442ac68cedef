import { type KeyboardEvent, useEffect, useId, useState } from 'react';
import styles from './Incentives.module.css';

export interface IncentiveSelectProps<Value extends string> {
  /** For assistive technology. */
  label: string;
  value: string | undefined;
  options: readonly { value: Value; label: string }[];
  onChange(value: Value): void;
  placeholder: string;
}

const STEPS: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 };

export function IncentiveSelect<Value extends string>(props: IncentiveSelectProps<Value>) {
  const { label, value, options, onChange, placeholder } = props;
  const id = useId();
  /** Place of the active option, -1 for none; null while the list is closed. */
  const [active, setActive] = useState<number | null>(null);
  const isOpen = active !== null;
  const selected = options.findIndex((option) => option.value === value);

  // Not every browser gives a pressed button the focus, so losing it isn't enough to close the list.
  useEffect(() => {
    if (!isOpen) return;
    const closeFromOutside = ({ target }: PointerEvent) => {
      if (target instanceof Node && !document.getElementById(id)?.contains(target)) setActive(null);
    };
    document.addEventListener('pointerdown', closeFromOutside);
    return () => document.removeEventListener('pointerdown', closeFromOutside);
  }, [isOpen, id]);

  const pick = (picked: Value) => {
    onChange(picked);
    setActive(null);
  };

  const handleKey = (event: KeyboardEvent) => {
    const step = STEPS[event.key];
    const option = options[active ?? -1];
    if (event.key === 'Escape' || event.key === 'Tab') setActive(null);
    else if (step) {
      event.preventDefault();
      const from = option && active !== null ? active : Math.max(0, selected);
      const place = (from + step + options.length) % options.length;
      setActive(place);
      requestAnimationFrame(() =>
        document.getElementById(`${id}-${place}`)?.scrollIntoView({ block: 'nearest' }),
      );
    } else if (event.key === 'Enter' || event.key === ' ') {
      event.preventDefault();
      if (option) pick(option.value);
      else setActive(-1);
    }
  };

  return (
    <div id={id} className={styles.select}>
      <button
        className="input"
        type="button"
        role="combobox"
        aria-label={label}
        aria-expanded={isOpen}
        aria-controls={`${id}-list`}
        aria-activedescendant={isOpen && active >= 0 ? `${id}-${active}` : undefined}
        onClick={() => setActive(isOpen ? null : -1)}
        onKeyDown={handleKey}
        // Some browsers click a button when the space bar comes up, whatever happened when it went down.
        onKeyUp={(event) => event.preventDefault()}
      >
        <span className="cut">{options[selected]?.label ?? placeholder}</span>
        <span aria-hidden="true">⌄</span>
      </button>
      {isOpen && (
        <div
          id={`${id}-list`}
          className="suggestions"
          role="listbox"
          tabIndex={-1}
          aria-label={label}
        >
          {options.map((option, place) => (
            <button
              key={option.value}
              id={`${id}-${place}`}
              type="button"
              role="option"
              tabIndex={-1}
              aria-selected={place === selected}
              data-active={place === active || undefined}
              onMouseDown={(event) => event.preventDefault()}
              onMouseMove={() => setActive(place)}
              onClick={() => pick(option.value)}
            >
              {option.label}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
