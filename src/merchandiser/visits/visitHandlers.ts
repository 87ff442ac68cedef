/*
 * Turns closing and booking a visit into handlers that check their input, call the service that
 * writes, bring the client list in memory up to date and show an alert. They answer true or false,
 * so a form can tell whether to keep its draft. The list is touched only after the write has
 * succeeded. When booking, photos go up first because the visit stores their addresses, and a
 * failed upload changes the final alert but not the answer.
 */
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import type { SaveVisit } from '@/controls/app/handlerTypes';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { uploadPhoto } from '@/core/files/photoUpload';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';
import { completeVisit } from '@/merchandiser/visits/completeVisit';
import { scheduleMerchandiserVisit } from '@/routes/services/merchandiserVisits';

/**
 * Closes a visit with its report: visit, client, client log and CRM activity in one write.
 * False after a failure was shown; never rejects.
 */
export type CompleteVisit = (
  visitId: string,
  report: string,
  clientCode: string,
  clientName: string,
  /** Download address of the evidence photo. */
  imageUrl?: string | null,
) => Promise<boolean>;

export interface MerchandiserVisitHandlers {
  onCompleteVisit: CompleteVisit;
  onSaveVisit: SaveVisit;
}

/** One after another: a camera gives all its photos one name, and only the moment tells them apart. */
async function uploadPhotos(clientCode: string, photos: readonly File[]) {
  const photoUrls: string[] = [];
  let photoError = '';
  for (const photo of photos) {
    try {
      photoUrls.push(await uploadPhoto('visitas_images', clientCode, photo));
    } catch (error) {
      // The loop goes on after a failure. If the second of three photos fails, two addresses come
      // back with one error text; of several failures the last text is kept.
      photoError = getErrorText(error);
    }
  }
  return { photoUrls, photoError };
}

export function useMerchandiserVisitHandlers(app: AppHandlerContext): MerchandiserVisitHandlers {
  // Calls no hook, so the compiler has to be told to keep the handlers' identity.
  'use memo';
  const { sesion, categoriaRol, clientes, establecerClientes, currentActor, resolveActorName } =
    app;

  const findClient = (code: string) => clientes.find(({ codigo }) => codigo === code);
  // Works on the list as it is at the time of the update, not the one from the last render, so a
  // change made during the awaited write isn't lost. Clients with another code keep their object.
  const changeClient = (code: string, change: Partial<Cliente>) =>
    establecerClientes((held) =>
      held.map((client) => (client.codigo === code ? { ...client, ...change } : client)),
    );

  return {
    async onCompleteVisit(visitId, report, clientCode, clientName, imageUrl) {
      if (!visitId || !report || !clientCode || !sesion) {
        showErrorAlert('GENERIC_ERROR_GUARDAR', ['Faltan datos']);
        return false;
      }
      try {
        // Rejects, among other cases, when a colleague has closed the visit with another report.
        // The message is then shown and the list in memory stays as it was.
        await completeVisit({
          visitId,
          report: report.trim(),
          // Older clients lie under another id than their code.
          clientId: findClient(clientCode)?.id || clientCode,
          clientCode,
          clientName,
          photo: imageUrl ?? '',
          actor: currentActor(),
        });
      } catch (error) {
        showErrorAlert('GENERIC_ERROR_GUARDAR', [getErrorText(error)]);
        return false;
      }
      // Repeats in memory the day that the transaction has stored, so the list is current without
      // being loaded again.
      changeClient(clientCode, { ultimo_visita: todayLocalISODate() });
      showSuccessAlert('GENERIC_SUCCESS_GUARDAR', ['Visita completada.']);
      return true;
    },

    async onSaveVisit(merchandiserId, clientCode, fecha, hora, motivo, comentario, photos) {
      // The hour and the comment may be empty; they aren't tested here.
      if (!merchandiserId || !clientCode || !fecha || !motivo) {
        showErrorAlert('GENERIC_ERROR_GUARDAR', ['Mercaderista, fecha y motivo requeridos']);
        return false;
      }
      // Scheduling takes the whole client record, so a code alone can't stand in for it as it does
      // when a visit is closed.
      const cliente = findClient(clientCode);
      if (!cliente) {
        showErrorAlert('CLIENTE_GUARDAR_ERROR_CRITICO', [`No existe el cliente ${clientCode}.`]);
        return false;
      }
      const { actorId, actorName } = currentActor();
      const role = categoriaRol ?? '';
      // Wrapping and flattening accepts all three forms: undefined gives an empty list, one file a
      // list of one, and a list stays as it is.
      const { photoUrls, photoError } = await uploadPhotos(clientCode, [photos ?? []].flat());
      try {
        // The source follows from the role: "admin" becomes "ADMIN", "vendedor" stays as it is,
        // and an empty role gives "VENDEDOR". If no photo went up, the first address is undefined
        // and the list is empty.
        await scheduleMerchandiserVisit({
          cliente,
          fecha,
          hora,
          motivo,
          comentario,
          mercaderistaId: merchandiserId,
          mercaderistaNombre: resolveActorName(merchandiserId, merchandiserId),
          actorId,
          actorName,
          actorRole: role,
          assignmentSource: role === 'admin' ? 'ADMIN' : role || 'VENDEDOR',
          visitStatus: 'Pendiente',
          imageUrlAsignacion: photoUrls[0],
          photoUrls,
          clearClientScheduleFields: true,
        });
      } catch (error) {
        showErrorAlert('GENERIC_ERROR_GUARDAR', [getErrorText(error)]);
        return false;
      }
      // Does in memory what clearClientScheduleFields asks the service to do with the stored
      // client, so the client no longer shows a wish for a visit.
      changeClient(clientCode, {
        mercaderista_visita_fecha: '',
        mercaderista_visita_horario: '',
        mercaderista_visita_motivo: '',
      });
      // There is one dialog: after the good news nobody would read that the photo is missing.
      if (photoError) showWarningAlert('VISITA_IMAGEN_SUBIDA_ERROR', [photoError]);
      else {
        showSuccessAlert('GENERIC_SUCCESS_GUARDAR', [
          'Visita registrada y actividad de CRM creada.',
        ]);
      }
      return true;
    },
  };
}
