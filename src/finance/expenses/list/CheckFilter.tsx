import { ChevronDown } from 'lucide-react';
import { useState } from 'react';
import { createPortal } from 'react-dom';
import { placeList } from '@/controls/panelPlacement';
import { useFloatingPanel } from '@/controls/useFloatingPanel';
import { accountColorStyle } from '@/finance/expenses/accounts/accountColors';
import type { FilterOption } from '@/finance/expenses/list/expenseListing';
import styles from './ExpenseFilterBar.module.css';

export interface CheckFilterProps {
  texts: { heading: string; all: string; several: string; none: string };
  options: readonly FilterOption[];
  chosen: readonly FilterOption[];
  onChange(chosen: FilterOption[]): void;
}

const styleOf = (option: FilterOption | undefined) =>
  option?.color ? accountColorStyle(option.color) : undefined;

/** A button that says what is chosen, and opens a list of tick boxes. */
export function CheckFilter({ texts, options, chosen, onChange }: CheckFilterProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { buttonRef, panelRef } = useFloatingPanel({
    open: isOpen,
    place: placeList,
    onPressOutside: () => setIsOpen(false),
  });

  const only = chosen.length === 1 ? chosen[0] : undefined;
  const summary = chosen.length > 0 ? `${chosen.length} ${texts.several}` : texts.all;
  return (
    <>
      <button
        ref={buttonRef}
        className={`input ${styles.opener}`}
        style={styleOf(only)}
        type="button"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <span className="cut">{only?.label ?? summary}</span>
        {chosen.length > 0 && <span className="badge">{chosen.length}</span>}
        <ChevronDown size={16} aria-hidden="true" />
      </button>
      {isOpen &&
        createPortal(
          <div
            ref={panelRef}
            className={styles.panel}
            role="dialog"
            aria-label={texts.heading}
            tabIndex={-1}
            data-floating-panel
          >
            <header>
              <strong>{texts.heading}</strong>
              {chosen.length > 0 && (
                <button className="btn small" type="button" onClick={() => onChange([])}>
                  Limpiar
                </button>
              )}
            </header>
            {options.map((option) => {
              const others = chosen.filter(({ key }) => key !== option.key);
              const isChosen = others.length < chosen.length;
              return (
                <label
                  key={option.key}
                  className="tick"
                  style={styleOf(isChosen ? option : undefined)}
                >
                  <input
                    type="checkbox"
                    checked={isChosen}
                    onChange={() => onChange(isChosen ? others : [...others, option])}
                  />
                  <span>{option.label}</span>
                  <small className="num">{option.count}</small>
                </label>
              );
            })}
            {options.length === 0 && <p className="muted">{texts.none}</p>}
          </div>,
          document.body,
        )}
    </>
  );
}
