/*
 * Holds the state behind the client editor and hands the components everything they show and call.
 * The form is never stored whole: it is worked out on each render from the client as the host has
 * it now, with the user's edits laid over it, so changes from elsewhere show up in fields that
 * nobody has touched. Edits belong to one client key and are dropped when the key changes. Saving
 * checks for obstacles first, then passes `saveClientForm` a way to read the latest moment,
 * because the form may change while it waits.
 */
import { use, useRef, useState } from 'react';
import type { ClientEditorFormProps } from '@/clients/editor/ClientEditorForm';
import { isMissing, isRequired, positionFields, toClientForm } from '@/clients/editor/clientForm';
import { readDevicePosition } from '@/clients/editor/devicePosition';
import {
  type ClientSave,
  type EditorMoment,
  findObstacle,
  saveClientForm,
} from '@/clients/editor/saveClientForm';
import { AwaitedListsContext, awaitedText } from '@/controls/app/awaitedLists';
import { useAction } from '@/controls/useAction';
import { useIsOpen } from '@/controls/useIsOpen';
import { useLatestRef } from '@/controls/useLatestRef';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { type Cliente, createClientDefaults } from '@/core/records/cliente';
import type { ListaPrecios } from '@/core/records/maestroItem';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { parseMapLinkCoords } from '@/maps/clientMapPosition';

/** What one field of the form needs. */
export interface FieldBinding {
  value: string;
  isRequired: boolean;
  /** The field was blank when somebody tried to save. */
  isInvalid: boolean;
  onChange(value: string): void;
}

/**
 * A client handed over by the host wins. Looking one up by id or code happens only in the admin
 * view; null becomes undefined.
 */
function findClient({ cliente, clientId, clientes, isAdminView }: ClientEditorFormProps) {
  if (cliente || !isAdminView || !clientId) return cliente ?? undefined;
  return clientes?.find(({ id, codigo }) => id === clientId || codigo === clientId);
}

/**
 * What the form shows before any edit: the stored client, bare defaults when there is none to
 * view, or defaults with the initial name for a new one.
 */
function startingForm(
  client: Cliente | undefined,
  isCreating: boolean,
  props: ClientEditorFormProps,
  now: Date,
): Cliente {
  const { initialName = '', formasDePago = [], vendedores = [], listasDePrecios = [] } = props;
  if (client) return toClientForm(client, { formasDePago, vendedores }, now);
  const defaults = createClientDefaults();
  if (!isCreating) return defaults;
  const { lista_precios } = defaults;
  const isPriceList = ({ id, nombre }: ListaPrecios) =>
    id === lista_precios || nombre === lista_precios;
  // With no price lists in hand the default stays. If there are some and none matches by id or
  // name, the field starts blank, and being required in the full form it blocks the save until one
  // is chosen.
  return {
    ...defaults,
    nombre: initialName,
    nombre_negocio: initialName,
    // Orders by a list that doesn't exist would take whichever price stands first.
    ...(listasDePrecios.length && !listasDePrecios.some(isPriceList) && { lista_precios: '' }),
  };
}

/** What the user has changed of one client, over whatever the host says of it now. */
interface Edits {
  clientKey: string;
  fields: Partial<Cliente>;
}

export function useClientEditor(props: ClientEditorFormProps) {
  const { formMode: mode = 'FULL', isEditing = false, clientes = [], onSave, onClose } = props;
  const isNarrow = useIsMobile();
  const now = useWorkingMoment();
  const awaited = use(AwaitedListsContext);
  const listed = findClient(props);
  const [known, setKnown] = useState(listed);
  // Remembers the last client found, so that it is still there once the host's list loses it.
  // Setting state during render is allowed because the comparison stops it from repeating.
  if (listed && listed !== known) setKnown(listed);
  const { clientId } = props;
  /** A colleague has deleted the client meanwhile; what was typed stays in sight. */
  const isDeleted = !listed && !!clientId && [known?.id, known?.codigo].includes(clientId);
  // Without the remembered client, a deletion during editing would make `isCreating` true and turn
  // the form into one for a new client.
  const client = isDeleted ? known : listed;
  const isCreating = isEditing && !client;
  const clientKey = isCreating ? 'CREATE_MODE_NEW' : client?.id || 'UNKNOWN';

  const [edits, setEdits] = useState<Edits>({ clientKey, fields: {} });
  const [isLogOpen, setIsLogOpen] = useState(false);
  const [isMapOpen, setIsMapOpen] = useState(false);
  const saving = useAction();
  const locating = useAction();
  const [wasRefused, setWasRefused] = useState(false);
  // Done during render, not in an effect, so one client's edits never appear on screen over
  // another. The new key makes the condition false on the next pass.
  if (edits.clientKey !== clientKey) {
    setEdits({ clientKey, fields: {} });
    setIsLogOpen(false);
    setWasRefused(false);
  }

  const start = startingForm(client, isCreating, props, now);
  const form: Cliente = { ...start, ...edits.fields };
  // `channelBefore` comes from `start`, not `form`: `toStoredClient` needs the channel as it was
  // before the user's edits to tell whether it was changed.
  const moment: EditorMoment = {
    form,
    mode,
    isCreating,
    isDeleted,
    channelBefore: start.canal,
    clientes,
    onSave,
    takesKnown: props.takesKnown,
    onClose,
  };
  const latest = useLatestRef(moment);
  const lastSave = useRef<ClientSave>(null);
  const isOpen = useIsOpen();

  // Builds on the earlier edits rather than those of this render, so two changes made before the
  // next render both count.
  const change = (fields: Partial<Cliente>) =>
    setEdits((earlier) => ({ ...earlier, fields: { ...earlier.fields, ...fields } }));
  const changePosition = (lat: number, lng: number) => change(positionFields(lat, lng));

  return {
    form,
    mode,
    isCreating,
    isEditing,
    isNarrow,
    isSaving: saving.isBusy,
    isLocating: locating.isBusy,
    isMapOpen,
    isLogOpen,
    change,
    changePosition,
    /** Its point counts from then on, or the map would go on showing the earlier one. Half a link moves nobody. */
    changeMapLink(link: string) {
      // For a link that can't be read, the coordinates return to those of `start`. Someone who
      // pastes a good link and then deletes half of it gets the client's earlier point back, not
      // the one of the pasted link.
      const point = parseMapLinkCoords(link);
      const { lat, lng, gps_lat, gps_lon, latitud, longitud } = start;
      const stored = { lat, lng, gps_lat, gps_lon, latitud, longitud };
      // `gps_url` comes last so that the text stays as typed; `positionFields` would put a rebuilt
      // link in its place under the cursor.
      change({ ...(point ? positionFields(point.lat, point.lng) : stored), gps_url: link });
    },

    bind: (field: keyof Cliente): FieldBinding => ({
      value: String(form[field] ?? ''),
      isRequired: isRequired(field, mode),
      isInvalid: wasRefused && isRequired(field, mode) && isMissing(form, field),
      onChange: (value) => change({ [field]: value }),
    }),

    save() {
      // A second press during a save does nothing, or a client could be handed over twice.
      if (saving.isRunning()) return;
      const isNewClient = isCreating && mode === 'FULL';
      // The price lists are asked about only when the form itself has no obstacle, and only for a
      // new client in the full form.
      const obstacle =
        findObstacle(latest.current) ?? (isNewClient ? awaitedText(awaited, 'priceLists') : null);
      // Also clears the marks of an earlier refusal once nothing stands in the way.
      setWasRefused(!!obstacle);
      if (obstacle) {
        showWarningAlert(obstacle);
        return;
      }
      const save: ClientSave = { isCancelled: false };
      lastSave.current = save;
      // Passes a function, not the moment: `saveClientForm` reads again after the address search,
      // so what was typed meanwhile is saved too. The search may take 1.4 seconds on narrow
      // screens and 2.2 on others.
      void saving.run(() => saveClientForm(() => latest.current, save, isNarrow ? 1400 : 2200));
    },

    close() {
      // The save checks this flag after each wait. Before the record is handed over it stops the
      // save; afterwards it only keeps the editor from being closed a second time.
      if (lastSave.current) lastSave.current.isCancelled = true;
      if (!isCreating) setEdits({ clientKey, fields: {} });
      onClose();
    },

    locate() {
      // The map opens only after a successful reading, with the point already among the edits, so
      // the user can check or move it.
      void locating.run(
        async () => {
          const { lat, lng } = await readDevicePosition();
          changePosition(lat, lng);
          setIsMapOpen(true);
        },
        (error) => {
          if (isOpen.current) showErrorAlert(getErrorText(error));
        },
      );
    },

    openMap: () => setIsMapOpen(true),
    closeMap: () => setIsMapOpen(false),
    confirmPosition(lat: number, lng: number) {
      // Keeps NaN and infinite values out of the coordinates and the link; the map stays open for
      // another try.
      if (!Number.isFinite(lat) || !Number.isFinite(lng)) {
        showErrorAlert('Error al actualizar la ubicación GPS');
        return;
      }
      changePosition(lat, lng);
      setIsMapOpen(false);
      showSuccessAlert('Ubicación actualizada. Recuerda GUARDAR cambios.');
    },

    openLog: () => setIsLogOpen(true),
    closeLog: () => setIsLogOpen(false),
  };
}

export type ClientEditor = ReturnType<typeof useClientEditor>;
