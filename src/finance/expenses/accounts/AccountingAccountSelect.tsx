import { Check, ChevronDown, ChevronUp } from 'lucide-react';
import { type CSSProperties, type KeyboardEvent, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { useFloatingPanel } from '@/controls/useFloatingPanel';
import { accountColorStyle } from '@/finance/expenses/accounts/accountColors';
import {
  type AccountListPlace,
  placeAccountList,
} from '@/finance/expenses/accounts/accountListPlacement';
import {
  type ExpenseAccount,
  groupExpenseAccounts,
} from '@/finance/expenses/accounts/expenseAccounts';
import styles from './AccountingAccountSelect.module.css';

export interface AccountingAccountSelectProps {
  cuentas: ExpenseAccount[];
  /** Code of the chosen account. */
  value: string;
  onChange(codigo: string): void;
  buttonStyle?: CSSProperties;
  wrapperStyle?: CSSProperties;
  /** "Cuenta contable" when not given. */
  ariaLabel?: string;
}

/** Where a key takes the focus, from a place among the options. */
const MOVES: Readonly<Record<string, (place: number) => number>> = {
  ArrowDown: (place) => place + 1,
  ArrowUp: (place) => Math.max(0, place - 1),
  Home: () => 0,
  End: () => -1,
};

const optionsIn = (list: HTMLElement | null) => [...(list?.querySelectorAll('button') ?? [])];

/** Picks a posting account from a list grouped by the parents. */
export function AccountingAccountSelect(props: AccountingAccountSelectProps) {
  const { cuentas, value, onChange, ariaLabel = 'Cuenta contable' } = props;
  const [isOpen, setIsOpen] = useState(false);
  const [place, setPlace] = useState<AccountListPlace | null>(null);
  const { buttonRef, panelRef } = useFloatingPanel({
    open: isOpen,
    place(situation) {
      const next = placeAccountList(situation);
      setPlace(next);
      return next;
    },
    onPressOutside: () => setIsOpen(false),
  });

  const isPlaced = isOpen && place !== null;
  useEffect(() => {
    if (!isPlaced) return;
    const options = optionsIn(panelRef.current);
    (options.find(({ ariaSelected }) => ariaSelected === 'true') ?? options[0])?.focus();
  }, [isPlaced, panelRef]);

  const close = () => {
    setIsOpen(false);
    buttonRef.current?.focus();
  };

  const onKeyDown = (event: KeyboardEvent) => {
    if (!isOpen) return;
    const move = MOVES[event.key];
    if (move) {
      event.preventDefault();
      const options = optionsIn(panelRef.current);
      options.at(move(options.findIndex((option) => option.matches(':focus'))))?.focus();
    } else if (event.key === 'Escape' || event.key === 'Tab') {
      event.stopPropagation();
      close();
    }
  };

  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <div className={styles.frame} style={props.wrapperStyle}>
      <button
        ref={buttonRef}
        className={`input ${styles.button}`}
        style={props.buttonStyle}
        type="button"
        aria-label={ariaLabel}
        aria-haspopup="listbox"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
        onKeyDown={onKeyDown}
      >
        <span className="cut">
          {cuentas.find(({ codigo }) => codigo === value)?.nombre ?? 'Seleccionar cuenta'}
        </span>
        <Chevron size={16} aria-hidden="true" />
      </button>
      {isOpen &&
        createPortal(
          <div
            ref={panelRef}
            className={styles.list}
            style={{
              width: place?.width,
              maxHeight: place?.maxHeight,
              translate: place?.isAbove ? '0 -100%' : undefined,
            }}
            role="listbox"
            aria-label={ariaLabel}
            data-floating-panel
            onKeyDown={onKeyDown}
          >
            {groupExpenseAccounts(cuentas).map((group) => (
              <fieldset key={group.id}>
                <legend>{group.etiqueta}</legend>
                {group.cuentas.map(({ codigo, nombre, color }) => (
                  <button
                    key={codigo}
                    className={styles.option}
                    style={
                      codigo === value
                        ? { ...accountColorStyle(color), '--mark': color }
                        : undefined
                    }
                    type="button"
                    role="option"
                    tabIndex={-1}
                    aria-selected={codigo === value}
                    onClick={() => {
                      onChange(codigo);
                      close();
                    }}
                  >
                    <Check className={styles.mark} aria-hidden="true" />
                    {nombre}
                  </button>
                ))}
              </fieldset>
            ))}
          </div>,
          document.body,
        )}
    </div>
  );
}
