/*
 * Shows one master list as two columns: the existing items on one side, a form to create or edit
 * an item on the other. The title decides the kind and the labels, and the kind picks the extra
 * field group placed under the name. Form values and saving belong to useMasterListForm: inputs
 * send partial changes through `change`, the merged result comes back as `draft`, and the buttons
 * call `edit`, `cancel`, `submit` and `remove`. The component itself keeps just the help toggle
 * and a ref to the name input.
 */
import { Info } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import type { MaestroItem } from '@/core/records/maestroItem';
import { MasterItemRow } from '@/settings/lists/MasterItemRow';
import { masterListKind, masterListLabels } from '@/settings/lists/masterListRules';
import { NoSaleReasonFields } from '@/settings/lists/NoSaleReasonFields';
import { TripCostMasterTable } from '@/settings/lists/TripCostMasterTable';
import { useMasterListForm } from '@/settings/lists/useMasterListForm';
import { VisitReasonFields } from '@/settings/lists/VisitReasonFields';
import { VisitReasonHelp } from '@/settings/lists/VisitReasonHelp';
import { ZoneFields } from '@/settings/lists/ZoneFields';
import styles from './MasterListEditor.module.css';

export interface MasterListEditorProps {
  /** Decides the prefix of new ids and the fields of the form, letter by letter: "Motivos de Visita", "Motivos No Venta", any title with "ZONA". */
  title: string;
  /**
   * Entries without an id may be in here; they are neither shown nor counted in the heading.
   */
  items: MaestroItem[];
  /** Receives the complete new list; the host stores it and reports a failure. */
  onSaveItems?: (items: MaestroItem[]) => void | Promise<void>;
}

/** Edits any master list, price lists included. Give it a `key` per list, so that each opens in a fresh editor. */
export function MasterListEditor({ title, items, onSaveItems }: MasterListEditorProps) {
  // The hook computes `shown` and `draft` anew on each render from the current items, so a list
  // changed by the host reaches both columns without any syncing here.
  const { shown, draft, change, edit, cancel, submit, remove } = useMasterListForm(
    title,
    items,
    onSaveItems,
  );
  // Nothing resets this when the title changes, and the help panel below depends on this flag
  // alone. Without a `key` per list, help opened for visit reasons would stay open in the next
  // list.
  const [helpShown, setHelpShown] = useState(false);
  // Points to an input that stays mounted in both create and edit mode, so focus can be moved to
  // it right from a click handler.
  const nameField = useRef<HTMLInputElement>(null);
  // The zone test ignores case and spaces: "ZONA / RUTAS" becomes "ZONA/RUTAS", which contains
  // "ZONA". The other two special kinds need their exact title, and everything else is plain.
  const kind = masterListKind(title);
  const isZone = kind === 'zone';
  // The list label goes in the heading and the item label on the form and its button: "Canales"
  // gives "Canales" and "Canal".
  const labels = masterListLabels(title);
  // Turns false by itself when the edited item vanishes from the list, because the hook then hands
  // out a null id. The form switches to creating and keeps what was typed.
  const isEditing = draft.editedId !== null;

  // The empty dependency list makes this run after mounting and not on later renders, so typing
  // elsewhere never loses the focus. `focus()` returns undefined, so the short arrow gives React
  // no cleanup function.
  useEffect(() => nameField.current?.focus(), []);

  return (
    <div className={`grid grid-2 ${styles.editor}`}>
      <section className="card">
        <header className="card-header">
          <h2 className="card-title">
            {`${isZone ? 'Zonas Configuradas' : labels.list} (${shown.length})`}
          </h2>
        </header>
        {shown.length === 0 ? (
          <p className={styles.none}>
            {isZone ? 'No hay zonas creadas.' : 'No hay ítems creados.'}
          </p>
        ) : (
          <ul className={`list ${styles.items}`}>
            {shown.map((item, place) => (
              <MasterItemRow
                key={item.id}
                item={item}
                place={place}
                kind={kind}
                isEdited={item.id === draft.editedId}
                onEdit={() => {
                  // `place` is the index among the shown items, not in the full list; the hook
                  // uses it when it looks up the button colour of a no-sale reason.
                  edit(item, place);
                  nameField.current?.focus();
                }}
                onRemove={() => remove(item)}
              />
            ))}
          </ul>
        )}
      </section>
      <div className={`layout-stack-lg ${styles.formColumn}`}>
        <section className="card">
          <header className="card-header">
            <h2 className="card-title">
              {`${isEditing ? 'Editar' : 'Crear Nuevo'} ${labels.item}`}
            </h2>
            {kind === 'visitReason' ? (
              <button
                className="icon-btn"
                type="button"
                aria-label="Mostrar ayuda para configurar motivos de visita"
                title="Cómo configurar los motivos de visita"
                aria-expanded={helpShown}
                onClick={() => setHelpShown(!helpShown)}
              >
                <Info aria-hidden="true" />
              </button>
            ) : null}
          </header>
          <form
            className="card-content layout-stack-lg"
            noValidate
            onSubmit={(event) => {
              // Without this the browser would submit the form itself and load a page, losing the
              // state of the editor.
              event.preventDefault();
              // Handles both the button and Enter in a field. The form has `noValidate`, so the
              // checks for an empty or duplicate name happen in the hook.
              submit();
            }}
          >
            {helpShown ? <VisitReasonHelp /> : null}
            <label className="field">
              <span>{`Nombre del ${labels.item}:`}</span>
              <input
                ref={nameField}
                className={`input ${styles.name}`}
                autoComplete="off"
                placeholder={isZone ? 'Ej: NEIVA - AIPE' : 'NUEVO ITEM'}
                value={draft.name}
                onChange={(event) => change({ name: event.target.value })}
              />
              {isZone ? <small>Para zonas compartidas (Ej: SALDAÑA - PURIFICACION).</small> : null}
            </label>
            {isZone ? (
              <ZoneFields
                name={draft.name}
                manualTolls={draft.manualTolls}
                onManualTollsChange={(manualTolls) => change({ manualTolls })}
              />
            ) : null}
            {kind === 'visitReason' ? (
              <VisitReasonFields
                rule={draft.rule}
                onChange={(part) => change({ rule: { ...draft.rule, ...part } })}
              />
            ) : null}
            {kind === 'noSaleReason' ? (
              <NoSaleReasonFields draft={draft} onChange={change} />
            ) : null}
            <div className={styles.actions}>
              {isEditing ? (
                <button className="btn" type="button" onClick={cancel}>
                  Cancelar
                </button>
              ) : null}
              <button className="btn primary" type="submit">
                {isEditing ? 'Guardar Cambios' : `Crear ${labels.item}`}
              </button>
            </div>
          </form>
        </section>
        {isZone ? <TripCostMasterTable /> : null}
      </div>
    </div>
  );
}
