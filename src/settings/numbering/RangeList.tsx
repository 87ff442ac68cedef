/*
 * Lists the ranges of one kind of document and lets the user create, edit and delete them. Each of
 * the three builds a complete new list from `ranges` and passes it to `saveRanges`; nothing is
 * changed in place, and the rows change when the parent hands down new `ranges`. Creating and
 * editing go through `putRange`, which also switches the other ranges off when the saved one is
 * active.
 */
import { useState } from 'react';
import type { SaveShared } from '@/controls/app/handlerTypes';
import { useAction } from '@/controls/useAction';
import { useLatestRef } from '@/controls/useLatestRef';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Numeracion } from '@/core/records/numeracion';
import { alertAfter } from '@/settings/alertAfter';
import { NumberingEditModal } from '@/settings/numbering/NumberingEditModal';
import {
  BLANK_RANGE,
  firstNumberOf,
  INVALID_RANGE,
  isValidRange,
  newRange,
  putRange,
  type RangeDraft,
} from '@/settings/numbering/numberingRules';
import { RangeFields } from '@/settings/numbering/RangeFields';
import { RowButtons } from '@/settings/RowButtons';
import { SettingsCard } from '@/settings/SettingsCard';
import { SettingsForm } from '@/settings/SettingsForm';
import styles from '../Settings.module.css';

interface RangeListProps {
  ranges: Numeracion[];
  /**
   * Takes the whole list, not one range, so what is passed must include the ranges that didn't
   * change.
   */
  saveRanges: SaveShared<Numeracion[]>;
  /**
   * Manifests show and edit a resolution, and suggest another prefix.
   */
  forManifests: boolean;
  /**
   * Owned by the parent, so what was typed outlives this component.
   */
  draft: RangeDraft;
  setDraft(draft: RangeDraft): void;
}

/** The ranges of one kind of document, beside the form for a new one. */
export function RangeList({ ranges, saveRanges, forManifests, draft, setDraft }: RangeListProps) {
  // Only the id is kept, and the range is looked up on each render. The edit window thus gets the
  // entry with its latest next number, and goes away if the range leaves the list.
  const [editedId, setEditedId] = useState<string | null>(null);
  const { isBusy, run } = useAction();
  const edited = ranges.find(({ id }) => id === editedId);
  // Numbers are handed out while a question waits for its answer.
  const latest = useLatestRef({ ranges, saveRanges });

  const create = () => {
    // Text that isn't a number becomes 0, so an empty last number gives a range such as 1 to 0,
    // which `isValidRange` refuses. It also refuses an empty prefix and a range whose two ends are
    // equal, such as 5 to 5.
    const range = newRange(draft);
    if (!isValidRange(range)) return showErrorAlert(INVALID_RANGE);
    run(async () => {
      // The new id isn't in the list, so `putRange` adds the range at the end.
      await saveRanges(putRange(ranges, range));
      // Runs only once the save has succeeded; after a failure the draft is still there to try
      // again.
      setDraft(BLANK_RANGE);
      showSuccessAlert('Numeración creada correctamente.');
    }, alertAfter('Error al crear'));
  };

  const remove = (removedId: string) =>
    confirmAction('¿Seguro que quieres eliminar esta numeración?', async () => {
      // Read after the user confirms, not when the question opens. If a next number went from 40
      // to 43 in between, filtering the older `ranges` would write 40 back and those numbers could
      // be handed out twice.
      const now = latest.current;
      await run(async () => {
        // The save function comes from the same snapshot as the list, so the two belong together.
        await now.saveRanges(now.ranges.filter(({ id }) => id !== removedId));
        showSuccessAlert('Numeración eliminada.');
      }, alertAfter('Error al eliminar'));
    });

  return (
    <div className={`grid grid-2 ${styles.columns}`}>
      <SettingsCard title={`Numeraciones Existentes (${ranges.length})`} holdsList>
        {ranges.length ? null : <p className={styles.note}>No hay numeraciones creadas.</p>}
        <ul>
          {ranges.map((range) => (
            <li key={range.id} className={styles.row}>
              <div className={styles.words}>
                <div className={styles.inline}>
                  <strong>{range.prefijo}</strong>
                  {range.activa ? <span className="pill ok">Activa</span> : null}
                </div>
                {forManifests ? <small>{range.resolucion || <i>(Sin resolución)</i>}</small> : null}
                <small>
                  Rango: {firstNumberOf(range)} - {range.numFinal} | Siguiente: {range.siguienteNum}
                </small>
              </div>
              <RowButtons
                canEdit={!isBusy}
                canRemove={!isBusy}
                onEdit={() => setEditedId(range.id)}
                onRemove={() => remove(range.id)}
              />
            </li>
          ))}
        </ul>
      </SettingsCard>
      <SettingsCard title="Crear Nueva Numeración">
        <SettingsForm busy={isBusy} onSubmit={create}>
          <RangeFields
            draft={draft}
            samplePrefix={forManifests ? 'MAN-' : 'REM-'}
            hasResolution={forManifests}
            onChange={(typed) => setDraft({ ...draft, ...typed })}
          />
          <button className="btn primary" type="submit">
            {isBusy ? 'Creando...' : 'Crear Numeración'}
          </button>
        </SettingsForm>
      </SettingsCard>
      {edited ? (
        <NumberingEditModal
          numeracion={edited}
          mostrarResolucion={forManifests}
          onClose={() => setEditedId(null)}
          onSave={(range) => saveRanges(putRange(ranges, range))}
        />
      ) : null}
    </div>
  );
}
