/*
 * Keeps the text and photo of a new comment and passes both to the caller's onAddComentario.
 * Saving goes through useAction, whose busy flag turns canSave off in the meantime. The fields are
 * cleared only once the caller's promise has resolved, so after a failure the person can try again
 * with the same content.
 */
import { useEffect, useState } from 'react';
import type { AddClientComment } from '@/clients/log/clientLogOperations';
import { useAction } from '@/controls/useAction';
import { isPhoto, NOT_A_PHOTO } from '@/core/files/photoUpload';
import { showWarningAlert } from '@/core/messages/alertService';

interface CommentFormInput {
  clientCode: string;
  clientName: string;
  author: string;
  onAddComentario: AddClientComment;
}

/** The address under which the page shows a file that isn't stored yet. */
function usePreview(file: File | null): string {
  const [preview, setPreview] = useState('');
  // An object address keeps its file in memory until it is revoked. The cleanup runs when another
  // photo is chosen, when it is removed and when the form goes away.
  useEffect(() => {
    if (!file) return;
    const address = URL.createObjectURL(file);
    setPreview(address);
    return () => {
      URL.revokeObjectURL(address);
      setPreview('');
    };
  }, [file]);
  return preview;
}

export interface CommentForm {
  text: string;
  setText(text: string): void;
  hasPhoto: boolean;
  /** "" without a photo. */
  preview: string;
  choosePhoto(file: File | null): void;
  isSaving: boolean;
  canSave: boolean;
  save(): Promise<void>;
}

/** A comment being written; text and photo stay until they are stored. */
export function useCommentForm(input: CommentFormInput): CommentForm {
  const { clientCode, clientName, author, onAddComentario } = input;
  const [text, setText] = useState('');
  const [photo, setPhoto] = useState<File | null>(null);
  const { isBusy: isSaving, run } = useAction();
  const hasContent = Boolean(text.trim() || photo);

  return {
    text,
    setText,
    hasPhoto: photo !== null,
    preview: usePreview(photo),
    // A file that isn't an image leaves the earlier choice in place; null removes the photo.
    choosePhoto(file) {
      if (file && !isPhoto(file)) showWarningAlert(NOT_A_PHOTO);
      else setPhoto(file);
    },
    isSaving,
    canSave: hasContent && !isSaving,
    async save() {
      // A photo alone is enough, in which case the comment is sent with an empty text.
      if (!hasContent) return;
      const comment = {
        clienteCodigo: clientCode,
        clienteNombre: clientName || 'Cliente',
        comentario: text.trim(),
        usuario: author,
      };
      await run(
        async () => {
          // Must be awaited before the fields are cleared: a rejection skips both resets and goes
          // to the error handler.
          await onAddComentario(comment, photo);
          setText('');
          setPhoto(null);
        },
        // The host has told the person.
        (error) => console.error('Error al añadir comentario:', error),
      );
    },
  };
}
