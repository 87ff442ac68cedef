import { UserPlus, X } from 'lucide-react';
import { type KeyboardEvent, useDeferredValue, useEffect, useId, useRef, useState } from 'react';
import type { Cliente } from '@/clients/record/cliente';
import { clientCity, clientLabel, findClientOptions } from '@/orders/admin-editor/orderClients';
import styles from './ClientPicker.module.css';

export interface ClientPickerProps {
  clientes: Cliente[];
  client: Cliente;
  disabled: boolean;
  onChoose(client: Cliente): void;
  onCreate(): void;
}

/** Shows the chosen client, and finds another one. */
export function ClientPicker({
  clientes,
  client,
  disabled,
  onChoose,
  onCreate,
}: ClientPickerProps) {
  const id = useId();
  const field = useRef<HTMLDivElement>(null);
  const input = useRef<HTMLInputElement>(null);
  /** What was typed since the list opened; null while it is closed. */
  const [typed, setTyped] = useState<string | null>(null);
  /** Place of the option that the arrow keys have reached; -1 for none. */
  const [reached, setReached] = useState(-1);
  const isOpen = typed !== null && !disabled;
  const label = clientLabel(client);
  const wanted = useDeferredValue(typed === label ? '' : (typed ?? ''));
  const options = isOpen ? findClientOptions(clientes, wanted) : [];

  const show = (text: string | null) => {
    setTyped(text);
    setReached(-1);
  };

  useEffect(() => {
    if (!isOpen) return;
    const closeForPressOutside = ({ target }: PointerEvent) => {
      if (!(target instanceof Node && field.current?.contains(target))) setTyped(null);
    };
    document.addEventListener('pointerdown', closeForPressOutside, true);
    return () => document.removeEventListener('pointerdown', closeForPressOutside, true);
  }, [isOpen]);

  const choose = (chosen: Cliente) => {
    show(null);
    input.current?.blur();
    onChoose(chosen);
  };

  const handleKey = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step) {
      event.preventDefault();
      setTyped(typed ?? label);
      setReached(Math.max(-1, Math.min(options.length - 1, reached + step)));
    } else if (event.key === 'Enter') {
      event.preventDefault();
      const option = options[reached] ?? (options.length === 1 ? options[0] : undefined);
      if (option) choose(option);
    } else if (event.key === 'Escape') {
      event.preventDefault();
      show(null);
    }
  };

  return (
    <div className={`field ${styles.picker}`} ref={field}>
      <label htmlFor={id}>Cliente</label>
      <div className={styles.row}>
        <input
          ref={input}
          id={id}
          className="input"
          autoComplete="off"
          placeholder="Buscar cliente"
          disabled={disabled}
          role="combobox"
          aria-expanded={isOpen}
          aria-controls={`${id}-options`}
          aria-activedescendant={reached < 0 ? undefined : `${id}-${reached}`}
          value={typed ?? label}
          onFocus={({ target }) => {
            if (typed === null) show(label);
            target.select();
          }}
          onChange={({ target }) => show(target.value)}
          onKeyDown={handleKey}
        />
        {!disabled && (
          <button
            className={`icon-btn reach ${styles.clear}`}
            type="button"
            aria-label="Limpiar búsqueda de cliente"
            onClick={() => {
              input.current?.focus();
              show('');
            }}
          >
            <X aria-hidden="true" />
          </button>
        )}
        <button
          className={`btn secondary ${styles.create}`}
          type="button"
          title="Crear Nuevo Cliente"
          aria-label="Crear Nuevo Cliente"
          disabled={disabled}
          onClick={() => {
            show(null);
            onCreate();
          }}
        >
          <UserPlus aria-hidden="true" />
        </button>
      </div>
      {isOpen && (
        <div className={styles.options} id={`${id}-options`} role="listbox" aria-label="Clientes">
          {options.map((option, place) => (
            <button
              key={option.id || option.codigo}
              id={`${id}-${place}`}
              className={`search-suggestion-item ${styles.option}`}
              type="button"
              role="option"
              tabIndex={-1}
              aria-selected={place === reached || option.codigo === client.codigo}
              // The keyboard stays in the field.
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => choose(option)}
            >
              <strong>
                {option.nombre} ({option.nombre_negocio || 'N/A'})
              </strong>
              <small>
                {[option.codigo, clientCity(option), option.nit].filter(Boolean).join(' | ')}
              </small>
            </button>
          ))}
          {!options.length && <p className={styles.nothing}>No se encontraron clientes.</p>}
        </div>
      )}
    </div>
  );
}
