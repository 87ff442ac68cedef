/*
 * Lets the user pick any number of zones and, when it has clients, the rotation assistant's list
 * as one more entry. All picks sit in a local draft of ids that reaches the caller only through
 * the confirm button. The search narrows the zones on show but not the draft, so picks that are
 * out of sight still count and are confirmed too.
 */
import { MapPinned } from 'lucide-react';
import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { ASSISTANT_LIST_ID } from '@/routes/creator/data/creatorRecords';
import { SheetFrame } from '@/routes/creator/sheets/SheetFrame';
import { SheetOption } from '@/routes/creator/sheets/SheetOption';
import { toggled } from '@/routes/creator/sheets/toggled';
import { SearchField } from '@/routes/creator/view/SearchField';
import styles from './Sheets.module.css';

export interface ZonePickerSheetProps {
  onClose(): void;
  zonas: readonly ZonaDistribucion[];
  /**
   * While true, loading rows stand below the options and the message about an empty result is held
   * back.
   */
  isLoading: boolean;
  /** Zone ids; may hold `ASSISTANT_LIST_ID`. */
  selectedZonas: readonly string[];
  /**
   * Gets the ids in the order of picking, and an empty array when nothing is picked.
   */
  onConfirm(choice: string[]): void;
  /** The rotation assistant's list; `salesListCount` is its number of clients. */
  salesListName: string;
  /**
   * At 0 the assistant's entry isn't shown, though its id stays in a draft that already holds it.
   */
  salesListCount: number;
}

const HEAD = {
  icon: <MapPinned aria-hidden="true" />,
  color: 'var(--success)',
  title: 'Seleccionar Zonas',
  subtitle: 'Elige zonas o usa la lista creada en Asistente de Rotacion',
};

/** It starts from `selectedZonas` each time it is mounted. */
export function ZonePickerSheet(props: ZonePickerSheetProps) {
  const { zonas, selectedZonas, salesListName, salesListCount, onConfirm, onClose } = props;
  // The copy turns the readonly prop into an array of the sheet's own, which is what `onConfirm`
  // hands out.
  const [draft, setDraft] = useState([...selectedZonas]);
  const [search, setSearch] = useState('');
  // Only zones are searched; the assistant's entry stays visible whatever is typed.
  const visible = zonas.filter(({ nombre }) => nombre.toLowerCase().includes(search.toLowerCase()));
  const visibleIds = visible.map(({ id }) => id);
  // `every` is true for an empty array, so without the length check a search with no result would
  // turn the button into "Quitar Todas".
  const hasAll = visible.length > 0 && visibleIds.every((id) => draft.includes(id));

  // Works on the visible zones alone and leaves other picks as they are. With A and X picked and A
  // and B visible, `hasAll` is false and the draft becomes A, X, B, where the `Set` keeps A from
  // appearing twice. A second press removes A and B and leaves X.
  const toggleVisible = () =>
    setDraft(
      hasAll
        ? draft.filter((id) => !visibleIds.includes(id))
        : [...new Set([...draft, ...visibleIds])],
    );
  // Props that the assistant's entry and the zones share. Both use the sheet's own colour as tint;
  // a zone's colour shows only in its dot.
  const picking = (id: string) => ({
    color: HEAD.color,
    isPicked: draft.includes(id),
    // `isSingle` is never passed, so the options are checkboxes and each click adds or removes one
    // id.
    onPick: () => setDraft(toggled(draft, id)),
  });

  return (
    <SheetFrame
      head={HEAD}
      maxWidth="520px"
      confirmLabel={`Confirmar (${draft.length})`}
      onConfirm={() => {
        // The choice goes out before the sheet closes, because closing unmounts it and the draft
        // is lost.
        onConfirm(draft);
        onClose();
      }}
      onClose={onClose}
    >
      <div className="search-bar">
        <SearchField label="Buscar zonas" value={search} onChange={setSearch} />
        <button className="btn small" type="button" onClick={toggleVisible}>
          {hasAll ? 'Quitar Todas' : 'Todas'}
        </button>
      </div>
      <div className={styles.count}>
        <span className={draft.length > 0 ? 'pill ok' : 'pill'}>
          {`${draft.length} seleccionada${draft.length === 1 ? '' : 's'}`}
        </span>
        {draft.length > 0 ? (
          <button className="btn small" type="button" onClick={() => setDraft([])}>
            Limpiar
          </button>
        ) : null}
      </div>
      <div className="layout-stack-sm">
        {salesListCount > 0 ? (
          <SheetOption
            {...picking(ASSISTANT_LIST_ID)}
            name={salesListName.trim() || 'Lista del asistente'}
            note={`${salesListCount} clientes`}
          />
        ) : null}
        {visible.map(({ id, nombre, color, coordenadas }) => (
          <SheetOption
            key={id}
            {...picking(id)}
            name={nombre}
            swatch={color}
            note={coordenadas.length > 0 && `${coordenadas.length} pts`}
          />
        ))}
      </div>
      {props.isLoading ? <LoadingRows /> : null}
      {!props.isLoading && visible.length === 0 && salesListCount === 0 ? (
        <EmptyState list={null} message="No se encontraron zonas" />
      ) : null}
    </SheetFrame>
  );
}
