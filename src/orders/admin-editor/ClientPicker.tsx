/*
 * Combines a text field, a clear button, a create button and a list of suggestions into a client
 * search. The typed text is the only state kept here: null means that the field shows the label of
 * the chosen client, and a string, even an empty one, replaces it. The text passes through a
 * deferred copy to findClientOptions, while useCombobox runs the list and reports typing, choosing
 * and closing back to this component.
 */
import { UserPlus, X } from 'lucide-react';
import { useDeferredValue, useRef, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useCombobox } from '@/controls/useCombobox';
import type { Cliente } from '@/core/records/cliente';
import { clientCity, clientLabel, findClientOptions } from '@/orders/admin-editor/orderClients';
import styles from './ClientPicker.module.css';

export interface ClientPickerProps {
  clientes: Cliente[];
  /**
   * Gives the field its label and marks its own entry in the list, which is matched by codigo.
   */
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
  const isAwaited = useIsAwaited('clients');
  const input = useRef<HTMLInputElement>(null);
  /** What was typed since the list opened; null while the chosen client is shown. */
  const [typed, setTyped] = useState<string | null>(null);

  const label = clientLabel(client);
  // Text equal to the chosen client's label counts as no search, so the list isn't narrowed to the
  // client that is already there. Deferring the value lets React show each keystroke before it
  // renders a long list again.
  const wanted = useDeferredValue(typed === label ? '' : (typed ?? ''));

  const choose = (chosen: Cliente) => {
    // Gives up the focus, because the list opens on focus: a field that stayed focused would get
    // no new focus event at the next click.
    input.current?.blur();
    onChoose(chosen);
  };
  const search = useCombobox({
    // A locked order yields null rather than an empty list, which would stand for a search without
    // results.
    findOptions: () => (disabled ? null : findClientOptions(clientes, wanted)),
    onType: setTyped,
    onChoose: choose,
    // Drops the typed text, so that leaving without a choice brings back the current client's
    // label.
    onClose: () => setTyped(null),
    takesOnlyOption: true,
    holdsEnter: true,
  });

  return (
    <div className={`field ${styles.picker}`} {...search.fieldProps}>
      <label htmlFor={search.inputProps.id}>Cliente</label>
      <div className={styles.row}>
        <input
          ref={input}
          {...search.inputProps}
          className="input"
          placeholder="Buscar cliente"
          disabled={disabled}
          value={typed ?? label}
          onFocus={({ target }) => {
            search.open();
            // With the label selected, the first key typed replaces it instead of being added to
            // it.
            target.select();
          }}
        />
        {!disabled && (
          <button
            className={`icon-btn reach ${styles.clear}`}
            type="button"
            aria-label="Limpiar búsqueda de cliente"
            onClick={() => {
              input.current?.focus();
              // Needed besides the focus call, which triggers no focus event when the field has
              // the focus already.
              search.open();
              // An empty string, not null: null would put the client's label back into the field.
              setTyped('');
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
            search.close();
            onCreate();
          }}
        >
          <UserPlus aria-hidden="true" />
        </button>
      </div>
      {search.isOpen && (
        <div
          className={`suggestions ${styles.options}`}
          {...search.listProps}
          role="listbox"
          aria-label="Clientes"
        >
          {search.options.map((option, place) => (
            <button
              key={option.id || option.codigo}
              className="search-suggestion-item two-lines"
              type="button"
              {...search.optionProps(option, place, option.codigo === client.codigo)}
            >
              <strong>
                {option.nombre} ({option.nombre_negocio || 'N/A'})
              </strong>
              <small>
                {[option.codigo, clientCity(option), option.nit].filter(Boolean).join(' | ')}
              </small>
            </button>
          ))}
          {!search.options.length && (
            <p>{isAwaited ? 'Cargando clientes...' : 'No se encontraron clientes.'}</p>
          )}
        </div>
      )}
    </div>
  );
}
