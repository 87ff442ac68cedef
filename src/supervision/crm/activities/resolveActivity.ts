import { getDocFromServer } from 'firebase/firestore';
import { changedFields } from '@/core/documents/changedFields';
import { type CrmActividad, readActivity } from '@/core/records/crmRecords';
import {
  type ActivityFormValues,
  motiveOf,
  type ResolvedActivityForm,
  toActivityForm,
  withLinkedVisit,
} from '@/supervision/crm/activities/activityForm';
import { findLinkedMerchandiserVisit } from '@/supervision/crm/activities/linkedVisit';
import { resolveUserId } from '@/supervision/crm/activities/resolveUserId';
import { ACTIVITIES, crmDocument } from '@/supervision/crm/crmCollections';
import { type CrmWriteContext, findClient } from '@/supervision/crm/crmWriteContext';
import { visitStateOf } from '@/supervision/crm/visitStates';

export interface ActivityEdit {
  /** The activity as the form opened with it; null for a new one. */
  stored: CrmActividad | null;
  isStateChosen: boolean;
}

/** The activity as it is now, and the form with only what was changed in it laid over that. */
async function layOverLatest(
  typed: ActivityFormValues,
  opened: CrmActividad,
  isStateChosen: boolean,
) {
  const snapshot = await getDocFromServer(crmDocument(ACTIVITIES, opened.id));
  if (!snapshot.exists()) throw new Error('La actividad ya no existe.');
  const stored = readActivity({ ...snapshot.data(), id: opened.id });
  const { estado_visita, completada, ...changed } = changedFields(typed, toActivityForm(opened));
  const state = isStateChosen && {
    estado_visita: typed.estado_visita,
    completada: typed.completada,
  };
  return { stored, typed: { ...toActivityForm(stored), ...changed, ...state } };
}

/** Looks up client, owner and visit. Null for a visit to a client who is neither listed nor the stored one. */
export async function resolveActivity(
  { clientes, users }: CrmWriteContext,
  filledIn: ActivityFormValues,
  { stored: opened, isStateChosen }: ActivityEdit,
): Promise<ResolvedActivityForm | null> {
  const { stored, typed } = opened
    ? await layOverLatest(filledIn, opened, isStateChosen)
    : { stored: null, typed: filledIn };
  const isVisit = typed.tipo === 'VISITA';
  const client = findClient(clientes, typed.cliente_id);
  if (isVisit && !client && typed.cliente_id !== stored?.cliente_id) return null;

  let visit = await findLinkedMerchandiserVisit(typed, stored?.id ?? null);
  if (isVisit && stored && !visit)
    visit = await findLinkedMerchandiserVisit(toActivityForm(stored), stored.id);
  const form = visit
    ? withLinkedVisit(typed, visit, { users, isStateChosen: isStateChosen || !stored })
    : { ...typed, visitaId: '', estado_visita: visitStateOf(typed) };
  const ownerId = resolveUserId(users, form.owner_id, form.owner_nombre);
  const owner = users.find(({ id }) => id === ownerId);
  // The visit's own texts may be the merchandiser's report; they give way only to what was typed anew.
  const keepsMotive = visit && form.titulo === stored?.titulo;
  const keepsComment = visit && form.descripcion === stored?.descripcion;

  return {
    ...form,
    cliente: client ?? { codigo: form.cliente_id, nombre: visit?.clienteNombre },
    owner_id: owner?.id ?? form.owner_id.trim(),
    owner_nombre: owner?.nombre ?? form.owner_nombre.trim(),
    motivo: keepsMotive ? (visit?.motivo ?? '') : motiveOf(form.titulo),
    comentario: keepsComment ? (visit?.comentario ?? '') : form.descripcion,
  };
}
