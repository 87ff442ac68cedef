import { callFunction } from '@/core/documents/callables';

/** The reading service runs here, wherever the other functions do. */
const READING_REGION = 'us-central1';

function toBase64(photo: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).replace(/^[^,]*,/, ''));
    reader.onerror = () => reject(new Error('No fue posible leer la imagen.'));
    reader.readAsDataURL(photo);
  });
}

/** Sends the whole photo to a function of the server that reads papers, and gives what it found. */
export async function callPhotoReader<Reading>(name: string, photo: File): Promise<Reading> {
  const payload = { imageBase64: await toBase64(photo), mimeType: photo.type };
  return callFunction(name, payload, { region: READING_REGION });
}
