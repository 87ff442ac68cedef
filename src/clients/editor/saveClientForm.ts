import {
  type ClientFormMode,
  clientCode,
  findClientByCode,
  missingLabels,
  toStoredClient,
} from '@/clients/editor/clientForm';
import { geocodeClientAddress } from '@/clients/editor/clientGeocoder';
import { isUsableClientMapLink } from '@/clients/record/clientMapLink';
import { readByCode } from '@/core/history/serverReads';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';

/** The editor at one moment: the client may change elsewhere while a save waits. */
export interface EditorMoment {
  /** The client as it is now, with what the user changed. */
  form: Cliente;
  mode: ClientFormMode;
  isCreating: boolean;
  isDeleted: boolean;
  channelBefore: string | undefined;
  clientes: readonly Cliente[];
  onSave(client: Cliente): unknown;
  takesKnown?(client: Cliente): boolean;
  onClose(): void;
}

/** A save that is under way; cancelled when the user closes the editor meanwhile. */
export interface ClientSave {
  isCancelled: boolean;
}

const codeIsTaken = (code: string) => `Ya existe un cliente con el código ${code.trim()}.`;

/** What keeps the form from being saved, as a sentence. */
export function findObstacle(editor: EditorMoment): string | null {
  const { form, mode, isCreating, clientes } = editor;
  if (editor.isDeleted) return 'Este cliente ya no existe: otro usuario lo eliminó.';
  const missing = missingLabels(form, mode);
  if (missing.length) return `Faltan datos: ${missing.join(', ')}`;
  const holder = isCreating && findClientByCode(clientes, clientCode(form, mode));
  return holder ? codeIsTaken(holder.codigo) : null;
}

/** The exact point of the address, for a client without a usable position. */
async function correctPosition(
  { form, mode }: EditorMoment,
  timeLimit: number,
): Promise<Partial<Cliente>> {
  const { gps_url, direccion, barrio, ciudad } = form;
  if (mode === 'CONTACT' || isUsableClientMapLink(gps_url) || !direccion || !ciudad) return {};
  showWarningAlert('Verificando ubicación exacta con Google...');
  const point = await geocodeClientAddress(direccion, barrio, ciudad, timeLimit);
  if (!point) return {};
  showSuccessAlert('Ubicación Exacta corregida automaticamente.');
  const { lat, lng, link } = point;
  return { lat, lng, gps_lat: lat, gps_lon: lng, gps_url: link };
}

/** Asks the server: the list in hand may still be on its way, and the new client would be written over a stored one. */
async function refuseTakenCode(code: string): Promise<void> {
  const taken = await readByCode('clientes', 'codigo', [code]);
  if (taken.size) throw new Error(codeIsTaken(code));
}

/** Hands the finished record to the host and closes the editor, unless the host refuses. Never rejects. */
export async function saveClientForm(
  readEditor: () => EditorMoment,
  save: ClientSave,
  /** Milliseconds that the search for the address may take. */
  timeLimit: number,
): Promise<void> {
  try {
    const correction = await correctPosition(readEditor(), timeLimit);
    if (save.isCancelled) return;
    const editor = readEditor();
    const client = toStoredClient({ ...editor.form, ...correction }, editor);
    if (editor.isCreating) {
      if (editor.takesKnown?.(client)) {
        editor.onClose();
        return;
      }
      await refuseTakenCode(client.codigo);
    }
    if (save.isCancelled) return;
    const isSaved = (await editor.onSave(client)) !== false;
    if (isSaved && !save.isCancelled) readEditor().onClose();
  } catch (error) {
    const hasText = typeof error === 'string' || (error instanceof Error && error.message);
    showErrorAlert(hasText ? getErrorText(error) : 'No se pudo guardar el cliente.');
  }
}
