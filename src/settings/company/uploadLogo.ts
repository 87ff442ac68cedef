import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { storage } from '@/core/cloud/fileStorage';
import { toStorageFileName } from '@/core/files/storageFileName';

/** Gives the download address. Earlier logos stay where they are. */
export async function uploadLogo(picture: File): Promise<string> {
  const place = ref(storage, `logos/${Date.now()}_${toStorageFileName(picture.name)}`);
  await uploadBytes(place, picture, { contentType: picture.type });
  return getDownloadURL(place);
}
