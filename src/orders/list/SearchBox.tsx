/*
 * Holds the typed text locally and hands it to onSearch once typing has paused, so the list isn't
 * searched on every letter.
 */
import { useEffect, useRef, useState } from 'react';
import styles from './PedidosList.module.css';

/** Milliseconds without a further letter after which the list is searched. */
const PAUSE = 100;

export function SearchBox({ value, onSearch }: { value: string; onSearch(text: string): void }) {
  // `value` only seeds the state; a later change of it doesn't alter the typed text.
  const [text, setText] = useState(value);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Cancels a pending search when the box unmounts.
  useEffect(() => () => clearTimeout(timer.current), []);

  return (
    <div className={styles.search}>
      <input
        placeholder="Buscar"
        aria-label="Buscar"
        value={text}
        onChange={({ target }) => {
          setText(target.value);
          clearTimeout(timer.current);
          timer.current = setTimeout(() => onSearch(target.value), PAUSE);
        }}
      />
    </div>
  );
}
