import { type Ref, useEffect, useRef, useState } from 'react';

const COMMIT_MS = 80;

interface RouteSearchInputProps {
  ref: Ref<HTMLInputElement>;
  initialText: string;
  /** Something was typed that has not been committed yet. */
  onPending(): void;
  onCommit(text: string): void;
  onSubmit(): void;
}

/** Keeps its own text, so that a key draws the field alone. */
export function RouteSearchInput(props: RouteSearchInputProps) {
  const { ref, initialText, onPending, onCommit, onSubmit } = props;
  const [text, setText] = useState(initialText);
  const wait = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(wait.current), []);

  const commit = (typed: string) => {
    if (wait.current === undefined) return;
    clearTimeout(wait.current);
    wait.current = undefined;
    onCommit(typed);
  };

  return (
    <input
      ref={ref}
      placeholder="Buscar"
      aria-label="Buscar clientes"
      autoComplete="off"
      enterKeyHint="search"
      value={text}
      onChange={({ target: { value } }) => {
        setText(value);
        if (wait.current === undefined) onPending();
        clearTimeout(wait.current);
        wait.current = setTimeout(() => commit(value), COMMIT_MS);
      }}
      onBlur={() => commit(text)}
      onKeyDown={(event) => {
        if (event.key !== 'Enter') return;
        event.currentTarget.blur();
        onSubmit();
      }}
    />
  );
}
