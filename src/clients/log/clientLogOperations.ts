import { doc, getDoc, serverTimestamp } from 'firebase/firestore';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { db } from '@/core/cloud/cloudClient';
import { underAttemptId } from '@/core/documents/attemptIds';
import { requireDocumentId } from '@/core/documents/documentIds';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { uploadPhoto } from '@/core/files/photoUpload';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { Actor } from '@/core/users/actors';

/** A comment as the log hands it over; author and times are set by the operation. */
export interface NewClientComment {
  clienteCodigo: string;
  clienteNombre: string;
  comentario: string;
  /** Taken when nobody is signed in. */
  usuario?: string;
}

/** Tells the user about its outcome, and rejects on a failure. */
export type AddClientComment = (comment: NewClientComment, image?: File | null) => Promise<void>;

/** Tells the user about its outcome, and rejects on a failure. */
export type DeleteClientComment = (commentId: string) => Promise<void>;

export interface ClientLogOperations {
  onAddComentario: AddClientComment;
  onDeleteComentario: DeleteClientComment;
}

const LOG = 'clientes_comentarios';

/** The stored comment; its time is the device's until the server's arrives. */
async function storeComment(
  { clienteCodigo, clienteNombre, comentario, usuario }: NewClientComment,
  image: File | null | undefined,
  { actorId, actorName }: Actor,
): Promise<ClienteComentario> {
  const entry = {
    clienteCodigo,
    clienteNombre,
    usuario: (!actorId && usuario?.trim()) || actorName,
    usuarioId: actorId || null,
    comentario: comentario.trim(),
    imageUrl: image ? await uploadPhoto('clientes_comentarios_images', clienteCodigo, image) : null,
  };
  const times = { createdAt: serverTimestamp(), updatedAt: serverTimestamp() };
  const id = await underAttemptId([clienteCodigo, actorId, entry.comentario], async (id) => {
    const document = doc(db, LOG, id);
    await writeAtomically([{ action: 'create', document, fields: { ...entry, ...times } }]);
    return id;
  });
  const now = new Date();
  return { ...entry, id, createdAt: now, fecha: now.toISOString() };
}

async function deleteComment(id: string): Promise<void> {
  const document = doc(db, LOG, requireDocumentId(id));
  if (!(await getDoc(document)).exists()) throw new Error('No encontrado');
  await writeAtomically([{ action: 'delete', document }]);
}

/** The operations that the App hands to every screen with a client log. */
export function useClientLogOperations(app: AppHandlerContext): ClientLogOperations {
  // Calls no hook, so the compiler has to be told to keep the operations' identity.
  'use memo';
  const { comentarios, registrarCambioLocal, currentActor } = app;
  const { upsertComentarioLocal, eliminarComentarioLocal } = comentarios;

  return {
    async onAddComentario(comment, image) {
      const name = comment.clienteNombre || comment.clienteCodigo;
      try {
        const stored = await storeComment(comment, image, currentActor());
        registrarCambioLocal('comentarios', upsertComentarioLocal(stored).length);
        showSuccessAlert('COMENTARIO_NUEVO_EXITO', [name]);
      } catch (error) {
        showErrorAlert('COMENTARIO_NUEVO_ERROR', [getErrorText(error)]);
        throw error;
      }
    },

    async onDeleteComentario(commentId) {
      try {
        await deleteComment(commentId);
        registrarCambioLocal('comentarios', eliminarComentarioLocal(commentId).length);
        showSuccessAlert('COMENTARIO_ELIMINADO_EXITO');
      } catch (error) {
        showErrorAlert('COMENTARIO_ELIMINADO_ERROR', [getErrorText(error)]);
        throw error;
      }
    },
  };
}
