import { type KeyboardEvent, type ReactNode, useEffect, useId, useRef, useState } from 'react';
import type { LoadingOption } from '@/orders/loading/loadingList';
import styles from './CargueDiario.module.css';

interface OptionFilterProps {
  label: string;
  placeholder: string;
  search: string;
  onSearch(text: string): void;
  options: readonly LoadingOption[];
  isChosen(option: LoadingOption): boolean;
  onChoose(option: LoadingOption): void;
  /** Several may be chosen: the list stays open, with a tick box for each. */
  isMultiple?: boolean;
  /** Above the options. */
  children(close: () => void): ReactNode;
}

/** A field to type in, with the list of what can be chosen below it while it is in use. */
export function OptionFilter(props: OptionFilterProps) {
  const { label, search, options, isMultiple = false } = props;
  const [isOpen, setIsOpen] = useState(false);
  const field = useRef<HTMLDivElement>(null);
  const inputId = useId();
  const close = () => setIsOpen(false);

  useEffect(() => {
    if (!isOpen) return;
    const closeForPressOutside = ({ target }: PointerEvent) => {
      if (!(target instanceof Node && field.current?.contains(target))) setIsOpen(false);
    };
    document.addEventListener('pointerdown', closeForPressOutside, true);
    return () => document.removeEventListener('pointerdown', closeForPressOutside, true);
  }, [isOpen]);

  const closeByEscape = (event: KeyboardEvent) => {
    if (event.key === 'Escape') close();
  };
  const wanted = search.toLowerCase();
  const found = options.filter(({ valor }) => valor.toLowerCase().includes(wanted));
  const choose = (option: LoadingOption) => {
    props.onChoose(option);
    if (!isMultiple) close();
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the field and of its list
    <div
      ref={field}
      className={`field ${styles.filter}`}
      onKeyDown={closeByEscape}
      onBlur={({ currentTarget, relatedTarget }) => {
        if (relatedTarget && !currentTarget.contains(relatedTarget)) close();
      }}
    >
      <label htmlFor={inputId}>{label}</label>
      <input
        id={inputId}
        className="input"
        placeholder={props.placeholder}
        autoComplete="off"
        value={search}
        onFocus={() => setIsOpen(true)}
        onClick={() => setIsOpen(true)}
        onChange={(event) => {
          props.onSearch(event.target.value);
          setIsOpen(true);
        }}
      />
      {isOpen && (
        <div className={`suggestions ${styles.options}`}>
          {props.children(close)}
          {found.map((option) => (
            <button
              key={option.valor}
              className={styles.option}
              type="button"
              aria-pressed={props.isChosen(option)}
              onClick={() => choose(option)}
            >
              {isMultiple && <span className={styles.box} aria-hidden="true" />}
              <span>
                <b>{option.valor}</b>
                <small>
                  {option.cantidadPedidos} pedidos • {option.totalUnidades} und
                </small>
              </span>
              <span className="badge">{option.cantidadPedidos}</span>
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
