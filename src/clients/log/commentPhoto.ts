import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { storage } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { toStorageFileName } from '@/core/files/storageFileName';

export const NOT_A_PHOTO = 'Solo se pueden adjuntar imágenes.';

/** A file picker offers other files, too, whatever its filter says. */
export const isPhoto = (file: Blob) => file.type.startsWith('image/');

/** Stores the photo and gives its download address. */
export async function uploadCommentPhoto(clientCode: string, photo: File): Promise<string> {
  if (!isPhoto(photo)) throw new Error(NOT_A_PHOTO);
  const folder = `clientes_comentarios_images/${requireDocumentId(clientCode)}`;
  const place = ref(storage, `${folder}/${Date.now()}_${toStorageFileName(photo.name)}`);
  await uploadBytes(place, photo, { contentType: photo.type });
  return getDownloadURL(place);
}
