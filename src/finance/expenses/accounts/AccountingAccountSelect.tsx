/*
 * A select control for expense accounts: a button shows the chosen account, and a floating list
 * offers the accounts in groups. Opening the list renders it into the document body;
 * `useFloatingPanel` then asks for a placement, which is stored in state and gives the list its
 * width, height and direction. A choice is reported through `onChange`, and the parent passes it
 * back as `value`. Choosing, pressing outside, Tab or the button itself closes the list.
 */
import { Check, ChevronDown, ChevronUp } from 'lucide-react';
import { type CSSProperties, type KeyboardEvent, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { moveAmongOptions } from '@/controls/moveAmongOptions';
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
  /**
   * The accounts to choose from. If none has the code in `value`, the button shows "Seleccionar
   * cuenta".
   */
  cuentas: ExpenseAccount[];
  /** Code of the chosen account. */
  value: string;
  onChange(codigo: string): void;
  buttonStyle?: CSSProperties;
  wrapperStyle?: CSSProperties;
  /** "Cuenta contable" when not given. */
  ariaLabel?: string;
}

/** Picks a posting account from a list grouped by the parents. */
export function AccountingAccountSelect(props: AccountingAccountSelectProps) {
  const { cuentas, value, onChange, ariaLabel = 'Cuenta contable' } = props;
  const [isOpen, setIsOpen] = useState(false);
  // Null until the list has been placed for the first time; until then it is rendered without
  // width or height limits.
  const [place, setPlace] = useState<AccountListPlace | null>(null);
  const { buttonRef, panelRef } = useFloatingPanel({
    open: isOpen,
    // The result goes two ways: into state, for the size and direction of the list, and back to
    // the hook that asked for it.
    place(situation) {
      const next = placeAccountList(situation);
      setPlace(next);
      return next;
    },
    onPressOutside: () => setIsOpen(false),
  });

  // A boolean rather than the place itself, so that a new placement while the list is open doesn't
  // run the effect again and scroll the list away from where the user has it.
  const isPlaced = isOpen && place !== null;
  useEffect(() => {
    if (!isPlaced) return;
    // The list has its height only now.
    document.activeElement?.scrollIntoView?.({ block: 'nearest' });
  }, [isPlaced]);

  // Attached to the list, so it handles keys pressed on the options. They have a `tabIndex` of -1
  // and are not Tab stops; moving between them is left to `moveAmongOptions`.
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    moveAmongOptions(event);
    // The default action isn't prevented here, so Tab can still move the focus on while the list
    // closes.
    if (event.key === 'Tab') setIsOpen(false);
  };

  const Chevron = isOpen ? ChevronUp : ChevronDown;
  // The list is a portal in the body, so a scrolling or clipping ancestor of the button can't cut
  // it off. When it is placed above, the shift of -100% moves it up by its own height, whatever
  // that turns out to be.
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
                      // Also called when the account already chosen is picked again, so the parent
                      // must accept an unchanged code.
                      onChange(codigo);
                      setIsOpen(false);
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
