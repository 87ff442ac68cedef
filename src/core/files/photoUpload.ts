import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { storage } from '@/core/cloud/fileStorage';
import { requireDocumentId } from '@/core/documents/documentIds';
import { toStorageFileName } from '@/core/files/storageFileName';

export const NOT_A_PHOTO = 'Solo se pueden adjuntar imágenes.';

/** A file picker offers other files, too, whatever its filter says. */
export const isPhoto = (file: Blob) => file.type.startsWith('image/');

/** Stores the photo as `folder/ownerId/<moment>_<its name>` and gives its download address. */
export async function uploadPhoto(folder: string, ownerId: string, photo: File): Promise<string> {
  if (!isPhoto(photo)) throw new Error(NOT_A_PHOTO);
  const name = `${Date.now()}_${toStorageFileName(photo.name)}`;
  const place = ref(storage, `${folder}/${requireDocumentId(ownerId)}/${name}`);
  await uploadBytes(place, photo, { contentType: photo.type });
  return getDownloadURL(place);
}
