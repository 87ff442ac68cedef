/*
 * Shows the map link of the client, the buttons that read the device's position or open the map,
 * and, for an administrator's view of an existing client, the tick for active clients. A typed
 * link, a device reading and a point picked on the map all end in the editor's edits, under the
 * same position fields. The map can be opened even when the form is only being viewed.
 */
import { LoaderCircle, LocateFixed, MapPinned } from 'lucide-react';
import type { ClientEditor } from '@/clients/editor/useClientEditor';
import { buildClientMapLink } from '@/clients/record/clientMapLink';
import styles from './ClientEditorForm.module.css';

/**
 * Only a placeholder, never stored. Built by the same function as the real links, so that the
 * example has their form.
 */
const EXAMPLE_LINK = buildClientMapLink(4.4389, -75.2322);

/** Where the client is: a map link, read from the device or chosen on the map. */
export function PositionFields({
  editor,
  isAdminView,
}: {
  editor: ClientEditor;
  isAdminView: boolean;
}) {
  // The link goes through `changeMapLink`, not `change`: the coordinates have to follow the text.
  // `activo` is compared with false further down, so a record that lacks the field counts as
  // active.
  const { form, change, changeMapLink, isCreating, isEditing, isLocating, locate, openMap } =
    editor;
  return (
    <div className={styles.position}>
      <label className="field">
        <span>Ubicación GPS (URL)</span>
        <input
          className="input"
          inputMode="url"
          placeholder={EXAMPLE_LINK}
          autoComplete="off"
          readOnly={!isEditing}
          value={form.gps_url ?? ''}
          onChange={(event) => changeMapLink(event.target.value)}
        />
      </label>
      <div className={styles.positionTools}>
        <button
          className={`btn small ${styles.tool}`}
          type="button"
          disabled={!isEditing || isLocating}
          aria-busy={isLocating}
          onClick={locate}
        >
          {isLocating ? (
            <LoaderCircle className="spin" aria-hidden="true" />
          ) : (
            <LocateFixed aria-hidden="true" />
          )}
          GPS
        </button>
        <button className={`btn small ${styles.tool}`} type="button" onClick={openMap}>
          <MapPinned aria-hidden="true" />
          Abrir Maps
        </button>
      </div>
      {isAdminView && !isCreating && (
        <label className="tick">
          <input
            type="checkbox"
            disabled={!isEditing}
            checked={form.activo !== false}
            onChange={(event) => change({ activo: event.target.checked })}
          />
          {form.activo === false ? 'Cliente Inactivo' : 'Cliente Activo'}
        </label>
      )}
    </div>
  );
}
