/*
 * Lists attachments with their size and a way to open each. Every row hands its address to Opener,
 * which chooses between a link in a new tab, a dialog with the picture, or no button at all.
 */
import { Paperclip } from 'lucide-react';
import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import { safeExternalHref } from '@/core/links/safeExternalHref';
import { safePictureSource } from '@/core/links/safePictureSource';
import { formatAttachmentSize } from '@/settings/support/attachmentRules';
import type { SoporteAdjunto } from '@/settings/support/supportRecords';
import { formatSupportDateTime } from '@/settings/support/supportRules';
import styles from './Support.module.css';

interface SupportAttachmentListProps {
  attachments: readonly SoporteAdjunto[];
  /**
   * Adds the upload time after the size, or after "Archivo" when the size is missing or zero.
   */
  showUploadTime?: boolean;
}

export function SupportAttachmentList({ attachments, showUploadTime }: SupportAttachmentListProps) {
  return attachments.map(({ id, name, url, sizeBytes, uploadedAt }) => (
    <div key={`${id} ${name}`} className={styles.file}>
      <Paperclip className="muted" size={16} aria-hidden="true" />
      <div>
        {name || 'Adjunto'}
        <small className={styles.note}>
          {sizeBytes ? formatAttachmentSize(sizeBytes) : 'Archivo'}
          {showUploadTime ? ` · ${formatSupportDateTime(uploadedAt)}` : ''}
        </small>
      </div>
      <Opener name={name || 'Adjunto'} url={url} />
    </div>
  ));
}

/** Browsers open no tab for a picture that lies in its own address; it shows in a dialog. Other addresses open nothing. */
function Opener({ name, url }: Pick<SoporteAdjunto, 'name' | 'url'>) {
  // Each row has its own state, so opening one picture leaves the dialogs of the others closed.
  const [isOpen, setIsOpen] = useState(false);
  // Tried first: an address accepted as external becomes a link even if it points to a picture.
  const href = safeExternalHref(url);
  if (href) {
    return (
      <a className="btn small" href={href} target="_blank" rel="noopener noreferrer">
        Abrir
      </a>
    );
  }
  // Reached only by addresses that were refused as links. The dialog shows the value returned by
  // the check, not the raw address.
  const picture = safePictureSource(url);
  if (!picture) return null;
  return (
    <>
      <button className="btn small" type="button" onClick={() => setIsOpen(true)}>
        Abrir
      </button>
      <Modal open={isOpen} title={name} onClose={() => setIsOpen(false)}>
        <img className={styles.picture} src={picture} alt={name} />
      </Modal>
    </>
  );
}
