import { type KeyboardEvent, useId, useState } from 'react';
import type { Cliente } from '@/clients/record/cliente';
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
  const id = useId();
  const [text, setText] = useState('');
  /** Place of the result that the arrow keys have reached. */
  const [reached, setReached] = useState(0);
  const found = findClients(clientes, text);

  const type = (next: string) => {
    setText(next);
    setReached(0);
    if (!next) onClear();
  };
  const pick = ({ codigo }: Cliente) => {
    setText('');
    setReached(0);
    onPick(codigo);
  };
  const handleKey = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    const client = found[reached];
    if (step && found.length) {
      event.preventDefault();
      setReached((reached + step + found.length) % found.length);
    } else if (event.key === 'Enter' && client) {
      pick(client);
    }
  };

  return (
    <div className={styles.search}>
      <input
        className="input"
        type="search"
        placeholder="Buscar"
        aria-label="Buscar cliente"
        autoComplete="off"
        role="combobox"
        aria-expanded={found.length > 0}
        aria-controls={`${id}-results`}
        aria-activedescendant={found.length ? `${id}-${reached}` : undefined}
        value={text}
        onChange={(event) => type(event.target.value)}
        onKeyDown={handleKey}
      />
      {found.length ? (
        <div id={`${id}-results`} className={styles.results} role="listbox" aria-label="Clientes">
          {found.map((client, place) => (
            <button
              key={client.id || client.codigo}
              id={`${id}-${place}`}
              className="search-suggestion-item"
              type="button"
              role="option"
              aria-selected={place === reached}
              tabIndex={-1}
              onClick={() => pick(client)}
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
