import { useState } from 'react';
import { useCombobox } from '@/controls/useCombobox';
import type { Cliente } from '@/core/records/cliente';
import styles from './InteligenciaClientes.module.css';

export interface ClientSearchProps {
  clientes: readonly Cliente[];
  onPick(clientCode: string): void;
  /** The text was emptied by hand. */
  onClear(): void;
}

const MAX_RESULTS = 8;

function findClients(clientes: readonly Cliente[], text: string): Cliente[] {
  const found: Cliente[] = [];
  const wanted = text.toLowerCase();
  if (!wanted) return found;
  for (const client of clientes) {
    const { nombre, codigo, nit, nombre_negocio } = client;
    const matches = [nombre, codigo, nit, nombre_negocio].some((value) =>
      String(value ?? '')
        .toLowerCase()
        .includes(wanted),
    );
    if (matches && found.push(client) === MAX_RESULTS) break;
  }
  return found;
}

/** Finds the client to look at. */
export function ClientSearch({ clientes, onPick, onClear }: ClientSearchProps) {
  const [text, setText] = useState('');
  const found = findClients(clientes, text);
  const search = useCombobox({
    findOptions: () => (found.length ? found : null),
    onType(next) {
      setText(next);
      if (!next) onClear();
    },
    onChoose({ codigo }: Cliente) {
      setText('');
      onPick(codigo);
    },
    startsAtFirst: true,
    staysOpen: true,
  });

  return (
    <div className={styles.search} {...search.fieldProps}>
      <input
        className="input"
        type="search"
        placeholder="Buscar"
        aria-label="Buscar cliente"
        value={text}
        {...search.inputProps}
      />
      {search.isOpen ? (
        <div
          className={`suggestions ${styles.results}`}
          {...search.listProps}
          role="listbox"
          aria-label="Clientes"
        >
          {found.map((client, place) => (
            <button
              key={client.id || client.codigo}
              className="search-suggestion-item"
              type="button"
              {...search.optionProps(client, place)}
            >
              <span>
                <strong>{client.nombre}</strong>
                <small>{client.nombre_negocio || client.direccion}</small>
              </span>
              <span>
                <small>{client.codigo}</small>
                <small>{client.canal || client.ruta}</small>
              </span>
            </button>
          ))}
        </div>
      ) : null}
    </div>
  );
}
