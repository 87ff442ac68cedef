/*
 * Lets the user pick one name or several from a list and hands the result back as a single string.
 * The string in `choice` is split into a local draft, clicks change only that draft, and
 * confirming joins it again for the caller. Closing without confirming therefore drops the
 * changes. The single or multiple mode decides whether a click replaces the draft or toggles one
 * entry in it.
 */
import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { joinFilterChoice, splitFilterChoice } from '@/routes/creator/data/filterChoice';
import { SheetFrame, type SheetHead } from '@/routes/creator/sheets/SheetFrame';
import { SheetOption } from '@/routes/creator/sheets/SheetOption';
import { toggled } from '@/routes/creator/sheets/toggled';
import { SearchField } from '@/routes/creator/view/SearchField';
import styles from './Sheets.module.css';

export interface FilterSheetProps {
  /** 'TODOS', one name, or names joined by ','. */
  choice: string;
  /**
   * Gets the joined string, in the same form as `choice`, and is followed at once by `onClose`.
   */
  onConfirm(choice: string): void;
  onClose(): void;
}

interface ChoiceSheetProps extends FilterSheetProps {
  head: SheetHead;
  singleLabel: string;
  options: readonly { name: string; color: string; swatch?: string }[];
  /** With it the options can be searched. */
  nothingFound?: string;
}

/** Picks one name or several. It starts from `choice` each time it is mounted. */
export function ChoiceSheet(props: ChoiceSheetProps) {
  const { choice, options, nothingFound, onConfirm, onClose } = props;
  // Read from `choice` on the first render only; a later change of the prop doesn't reach an open
  // sheet.
  const [draft, setDraft] = useState(() => splitFilterChoice(choice));
  // With no name or one name the sheet opens in single mode, with two or more in multiple mode, so
  // that an earlier choice of several stays whole.
  const [isSingle, setIsSingle] = useState(draft.length <= 1);
  const [search, setSearch] = useState('');
  // Without `nothingFound` there is no search field, `search` stays empty and every option passes.
  // Names picked earlier stay in the draft while the search hides them.
  const found = options.filter(({ name }) => name.toLowerCase().includes(search.toLowerCase()));

  const confirm = (names: readonly string[]) => {
    onConfirm(joinFilterChoice(names));
    onClose();
  };
  const setMode = (single: boolean) => {
    setIsSingle(single);
    // Single mode can hold one name only: a draft of A, B, C shrinks to A, the first one picked.
    // Going back to multiple mode doesn't restore the others.
    if (single) setDraft(draft.slice(0, 1));
  };

  return (
    <SheetFrame
      head={props.head}
      maxWidth="480px"
      shortcut={
        <button className={`btn ${styles.shortcut}`} type="button" onClick={() => confirm([])}>
          Ver Todos
        </button>
      }
      confirmLabel="Aplicar"
      onConfirm={() => confirm(draft)}
      onClose={onClose}
    >
      <div className={`seg-nav ${styles.modes}`}>
        {[true, false].map((single) => (
          <button
            key={String(single)}
            className={single === isSingle ? 'seg-nav-btn active' : 'seg-nav-btn'}
            type="button"
            aria-pressed={single === isSingle}
            onClick={() => setMode(single)}
          >
            {single ? props.singleLabel : 'Múltiples'}
          </button>
        ))}
      </div>
      {nothingFound ? (
        <div className="search-bar">
          <SearchField label="Buscar" value={search} onChange={setSearch} />
        </div>
      ) : null}
      <div className="layout-stack-sm">
        {found.map((option) => (
          <SheetOption
            key={option.name}
            {...option}
            isSingle={isSingle}
            isPicked={draft.includes(option.name)}
            onPick={() => setDraft(isSingle ? [option.name] : toggled(draft, option.name))}
          />
        ))}
      </div>
      {nothingFound && found.length === 0 ? (
        <EmptyState list="clients" message={nothingFound} />
      ) : null}
    </SheetFrame>
  );
}
