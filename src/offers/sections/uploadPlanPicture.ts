/*
 * Checks a picture for a plan, uploads it to Firebase Storage and words a failed upload for the
 * user. The three functions don't call each other: a caller is expected to ask `refusePlanPicture`
 * first, since `uploadPlanPicture` checks neither format nor size. Upload errors are thrown on to
 * the caller, which can pass them to `describeUploadFailure`.
 */
import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { waitForAuthReady } from '@/core/cloud/cloudClient';
import { storage } from '@/core/cloud/fileStorage';
import { requireDocumentId } from '@/core/documents/documentIds';
import { isPhoto } from '@/core/files/photoUpload';
import { toStorageFileName } from '@/core/files/storageFileName';

const MOST_BYTES = 10 * 1024 * 1024;
/**
 * A second way in for files that `isPhoto` turns down, such as one with an empty type. The end
 * anchor means that "foto.JPG" passes and "foto.png.txt" doesn't.
 */
const PICTURE_NAME = /\.(?:jpe?g|png|webp|gif|bmp|svg)$/i;

const FAILURES = new Map<unknown, string>([
  ['storage/unauthorized', 'No tienes permiso para subir imagenes.'],
  ['storage/unauthenticated', 'La sesion de Firebase aun no esta lista para subir imagenes.'],
  ['storage/canceled', 'La carga fue cancelada.'],
]);

/** Why the file can't be a plan's picture; null when it can. */
export function refusePlanPicture(file: File): string | null {
  // The format comes first, so a huge PDF is refused for its format and not for its size.
  if (!isPhoto(file) && !PICTURE_NAME.test(file.name))
    return 'Formato no soportado. Debe ser una imagen.';
  return file.size > MOST_BYTES ? 'La imagen es muy pesada (Max 10MB).' : null;
}

/** Gives the picture's address. A plan that isn't stored yet has an empty id. */
export async function uploadPlanPicture(planId: string, file: File): Promise<string> {
  // Comes before the upload so that it doesn't start while the sign-in state is still being
  // restored.
  await waitForAuthReady();
  // The time in front keeps a second "foto.png", uploaded in another millisecond, from replacing
  // the first.
  const name = `${Date.now()}_${toStorageFileName(file.name)}`;
  // Pictures of plans without an id share the folder "temp", and they aren't moved from there by
  // this code.
  const place = ref(storage, `ofertas_img/${requireDocumentId(planId || 'temp')}/${name}`);
  // A file without a type is stored as generic binary data. The wait matters: the address can be
  // had once the file exists.
  await uploadBytes(place, file, { contentType: file.type || 'application/octet-stream' });
  return getDownloadURL(place);
}

export function describeUploadFailure(error: unknown): string {
  if (!(error instanceof Error)) return 'Error al subir.';
  // An error without a `code` looks up `false`, finds nothing and gets the general text. The
  // error's own message is added in each case, so unknown failures can still be told apart.
  return `${FAILURES.get('code' in error && error.code) ?? 'Error al subir.'} ${error.message}`;
}
