/*
 * Uploads the files chosen for a ticket or a message to Firebase Storage and returns one record
 * for each file that arrived. Files over the size limit are dropped first, and the rest go up in
 * turn into a folder shared by the whole call. A module-wide map remembers finished uploads by
 * File object, which lets a repeated call return the earlier record.
 */
import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { storage } from '@/core/cloud/fileStorage';
import { requireConnection } from '@/core/cloud/requireConnection';
import { attachmentKindOf, safeAttachmentName } from '@/settings/support/attachmentRules';
import type { SoporteAdjunto, SupportActor } from '@/settings/support/supportRecords';
import { SUPPORT_MAX_FILE_BYTES } from '@/settings/support/supportVocabulary';

export interface SupportUploadRequest {
  ticketId: string;
  files: readonly File[];
  scope: SoporteAdjunto['scope'];
  actor: SupportActor;
}

/** A second press after a failed write doesn't send the megabytes again. */
const uploaded = new WeakMap<File, SoporteAdjunto>();

async function upload(
  file: File,
  folder: string,
  { ticketId, scope, actor }: SupportUploadRequest,
): Promise<SoporteAdjunto> {
  const earlier = uploaded.get(file);
  // A remembered upload counts only for the same ticket. A File sent for ticket A has a path under
  // support/A/, so choosing it again for ticket B uploads it anew.
  if (earlier?.path.startsWith(`support/${ticketId}/`)) return earlier;
  const id = `${Date.now()}-${Math.random().toString(36).slice(2, 8)}`;
  const name = safeAttachmentName(file.name);
  // The id in front of the name keeps two files of the same name apart in one folder.
  const path = `support/${ticketId}/${folder}/${id}-${name}`;
  const contentType = file.type || 'application/octet-stream';
  const place = ref(storage, path);
  await uploadBytes(place, file, { contentType });
  const attachment: SoporteAdjunto = {
    id,
    name,
    url: await getDownloadURL(place),
    path,
    sizeBytes: file.size,
    contentType,
    kind: attachmentKindOf(contentType, name),
    // A list can't hold the server's time.
    uploadedAt: new Date(),
    uploadedById: actor.id,
    uploadedByName: actor.name,
    scope,
  };
  // Reached only after both the upload and the URL request succeeded, so a file that failed at
  // either step is sent again on the next try.
  uploaded.set(file, attachment);
  return attachment;
}

/** One file after another. A file that is too large or fails is left out and stops nothing. */
export async function uploadSupportAttachments(
  request: SupportUploadRequest,
): Promise<SoporteAdjunto[]> {
  requireConnection();
  // Computed once, before the loop, so that all files of one message land in the same folder.
  const folder = request.scope === 'TICKET' ? 'ticket' : `message-${Date.now()}`;
  const attachments: SoporteAdjunto[] = [];
  for (const file of request.files.filter(({ size }) => size <= SUPPORT_MAX_FILE_BYTES)) {
    try {
      attachments.push(await upload(file, folder, request));
    } catch (error) {
      console.warn('[Soporte] upload failed:', error);
    }
  }
  return attachments;
}
