import type { SoporteAdjunto } from '@/settings/support/supportRecords';
import { SUPPORT_MAX_FILE_BYTES, SUPPORT_MAX_FILES } from '@/settings/support/supportVocabulary';

export const formatAttachmentSize = (bytes: number): string =>
  `${(bytes / 1_048_576).toFixed(2)} MB`;

export function attachmentKindOf(contentType: string, fileName: string): SoporteAdjunto['kind'] {
  const type = contentType.trim().toLowerCase();
  const name = fileName.trim().toLowerCase();
  if (type.startsWith('image/')) return 'image';
  if (type.startsWith('video/')) return 'video';
  if (type === 'application/pdf' || name.endsWith('.pdf')) return 'pdf';
  const isDocument = /word|sheet|excel|text/.test(type) || /\.(?:docx?|xlsx?|csv|txt)$/.test(name);
  return isDocument ? 'document' : 'other';
}

/** The name in the storage path, in the record and in the warning of a failed upload. */
export const safeAttachmentName = (name: string): string =>
  name
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^\w.]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, 120) || 'archivo';

/** Files of one name and size count as the same. */
export const chosenFileKey = ({ name, size }: File): string => `${name}-${size}`;

export function addChosenFiles(chosen: readonly File[], picked: readonly File[]): File[] {
  const files = [...chosen, ...picked];
  const keys = files.map(chosenFileKey);
  return files
    .filter((file, place) => keys.indexOf(chosenFileKey(file)) === place)
    .slice(0, SUPPORT_MAX_FILES);
}

/** Which file is too large, as a sentence; "" when none is. */
export function chosenFileProblem(chosen: readonly File[]): string {
  const large = chosen.find(({ size }) => size > SUPPORT_MAX_FILE_BYTES);
  return large ? `${large.name} supera el límite de 15 MB.` : '';
}

/** Names of the files that are not among the stored attachments. */
export const missingFileNames = (
  files: readonly File[],
  stored: readonly SoporteAdjunto[],
): string[] =>
  files
    .map(({ name, size }) => ({ name: safeAttachmentName(name), size }))
    .filter(
      (file) =>
        !stored.some(({ name, sizeBytes }) => name === file.name && sizeBytes === file.size),
    )
    .map(({ name }) => name);
