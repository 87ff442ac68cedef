/*
 * Shows the messages of a ticket in the order given, each with its chips, author, time and
 * attachments. At the desk, a further chip tells internal messages from visible ones. The list
 * scrolls to its end when the last message changes.
 */
import { useEffect, useRef } from 'react';
import { Chip } from '@/settings/support/Chip';
import { SupportAttachmentList } from '@/settings/support/SupportAttachmentList';
import type { SoporteMensaje } from '@/settings/support/supportRecords';
import { formatSupportDateTime } from '@/settings/support/supportRules';
import { SUPPORT_TONES } from '@/settings/support/supportVocabulary';
import styles from './Support.module.css';

interface MessageThreadProps {
  /**
   * Nothing is filtered here: an internal message passed in is drawn for either audience, so the
   * caller decides which ones to hand over.
   */
  messages: readonly SoporteMensaje[];
  /** The desk sees internal messages too, in a list that scrolls. */
  isAtDesk?: boolean;
}

export function MessageThread({ messages, isAtDesk = false }: MessageThreadProps) {
  const list = useRef<HTMLOListElement>(null);
  // Undefined for an empty thread, which leaves the scroll position alone.
  const newestId = messages.at(-1)?.id;
  // Depends on the last id and not on the array, so a new array with the same last message doesn't
  // pull a reader back down from older ones.
  useEffect(() => {
    if (newestId && list.current) list.current.scrollTop = list.current.scrollHeight;
  }, [newestId]);

  return (
    <ol ref={list} className={isAtDesk ? styles.scrollingRows : styles.rows}>
      {messages.map(({ id, kind, text, isInternal, attachments, createdAt, createdByName }) => (
        <li key={id} className={styles.box} data-internal={isInternal}>
          <div className={styles.line}>
            {isAtDesk ? (
              <Chip
                label={isInternal ? 'Interno' : 'Visible'}
                {...SUPPORT_TONES[isInternal ? 'amber' : 'green']}
              />
            ) : null}
            <Chip label={kind || 'COMMENT'} />
            <small className={styles.note}>
              {`${createdByName || 'Sistema'} ${isAtDesk ? '•' : '·'} ${formatSupportDateTime(createdAt)}`}
            </small>
          </div>
          <p className={styles.typed}>{text || 'Sin contenido'}</p>
          <SupportAttachmentList attachments={attachments} />
        </li>
      ))}
    </ol>
  );
}
