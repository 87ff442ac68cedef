import { isPhoto } from '@/core/files/photoUpload';

const LARGEST_ORIGINAL = 10 * 1024 * 1024;
const LARGEST_PREPARED = 2_500_000;
/** Pixels. */
const LONGEST_SIDE = 1600;
const QUALITY = 0.82;

async function toJpeg(file: File): Promise<Blob> {
  const picture = await createImageBitmap(file, { imageOrientation: 'from-image' }).catch(() => {
    throw new Error('El formato de la imagen no es compatible.');
  });
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(picture.width * scale));
  canvas.height = Math.max(1, Math.round(picture.height * scale));
  const surface = canvas.getContext('2d');
  if (!surface) throw new Error('No fue posible preparar la imagen.');
  // What is transparent would turn black.
  surface.fillStyle = 'white';
  surface.fillRect(0, 0, canvas.width, canvas.height);
  surface.imageSmoothingQuality = 'high';
  surface.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  const jpeg = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, 'image/jpeg', QUALITY),
  );
  if (!jpeg) throw new Error('No fue posible comprimir la imagen.');
  return jpeg;
}

/** A JPEG small enough to send from the street, or the warning why this file won't do. */
export async function prepareReceiptPhoto(file: File): Promise<File | string> {
  if (!isPhoto(file)) return 'Selecciona una imagen valida.';
  if (file.size > LARGEST_ORIGINAL) return 'La imagen original no puede superar 10 MB.';
  const jpeg = await toJpeg(file);
  if (jpeg.size > LARGEST_PREPARED) {
    return 'La imagen sigue siendo demasiado pesada. Toma una foto mas cercana al comprobante.';
  }
  const name = file.name.replace(/\.[^.]*$/, '') || 'comprobante';
  return new File([jpeg], `${name}.jpg`, { type: 'image/jpeg' });
}
