/*
 * Lets the user tick neighbourhoods in a dialog and hands the chosen names over on apply. Ticks go
 * into a draft that is separate from the applied filter, so cancelling simply drops them. The
 * search narrows the visible options without touching the draft, which is why the counts in the
 * subtitle and on the button can include ticked names that are currently hidden.
 */
import { Eraser, Funnel } from 'lucide-react';
import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import { foldText } from '@/core/text/foldText';
import styles from './RouteClientList.module.css';
import { type BarrioOption, containsAllTokens, searchTokens } from './routeListSearch';

interface BarrioFilterDialogProps {
  /**
   * Names serve as React keys and must therefore be distinct.
   */
  options: readonly BarrioOption[];
  applied: readonly string[];
  /**
   * Receives the whole draft, which may be empty. The apply button does not call onClose, so
   * closing after applying is left to the receiver.
   */
  onApply(names: readonly string[]): void;
  onClose(): void;
}

export function BarrioFilterDialog(props: BarrioFilterDialogProps) {
  const { options, applied, onApply, onClose } = props;
  // The applied names are taken over at mount; a later change of that prop does not reach an open
  // dialog.
  const [draft, setDraft] = useState(applied);
  const [search, setSearch] = useState('');
  const tokens = searchTokens(search);
  // Names are folded before the comparison, in step with the other name comparisons here.
  const shown = options.filter(({ name }) => containsAllTokens(tokens, foldText(name)));
  // Names are compared in folded form, so a stored spelling that differs from the option's still
  // counts as the same one. Unticking removes all spellings that fold alike.
  const without = (name: string) => draft.filter((other) => foldText(other) !== foldText(name));
  // A name is drafted when taking it out shortens the draft. With three drafted names of which two
  // fold like this one, one is left, and 1 < 3 shows the box as ticked.
  const isDrafted = (name: string) => without(name).length < draft.length;

  return (
    <Modal
      open
      onClose={onClose}
      maxWidth="520px"
      title={
        <span className={styles.dialogTitle}>
          <Funnel aria-hidden="true" />
          FILTRAR POR BARRIO
        </span>
      }
      subtitle={`${draft.length} ${draft.length === 1 ? 'barrio seleccionado' : 'barrios seleccionados'}`}
      footer={
        <>
          <button className="btn" type="button" onClick={onClose}>
            Cancelar
          </button>
          <button className="btn primary" type="button" onClick={() => onApply(draft)}>
            {draft.length > 0 ? `Aplicar (${draft.length})` : 'Aplicar'}
          </button>
        </>
      }
    >
      <div className="search-bar">
        <input
          placeholder="Buscar"
          aria-label="Buscar barrios"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
        {search && (
          <button
            className="icon-btn"
            type="button"
            aria-label="Limpiar búsqueda"
            onClick={() => setSearch('')}
          >
            ✕
          </button>
        )}
      </div>
      <div className={styles.barrioCount}>
        {shown.length} de {options.length} barrios
        {draft.length > 0 && (
          <button
            className="icon-btn"
            type="button"
            title="Limpiar selección"
            aria-label="Limpiar selección"
            onClick={() => setDraft([])}
          >
            <Eraser aria-hidden="true" />
          </button>
        )}
      </div>
      <div className={styles.barrios}>
        {shown.map(({ name, count }) => (
          <label key={name} className={styles.choice}>
            <input
              type="checkbox"
              checked={isDrafted(name)}
              onChange={() => setDraft(isDrafted(name) ? without(name) : [...draft, name])}
            />
            <span className="cut">{name}</span>
            <span className="badge">{count}</span>
          </label>
        ))}
        {shown.length === 0 && (
          <p className={styles.note}>No se encontraron barrios con esa búsqueda.</p>
        )}
      </div>
    </Modal>
  );
}
