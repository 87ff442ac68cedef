/*
 * Draws one entry of the log from finished texts: author, time, invoice, comment and photo. Parts
 * without content are left out, and so is the delete button when no handler is given. The photo is
 * a component of its own, because it has to remember whether its address failed to load.
 */
import { Trash2 } from 'lucide-react';
import { useState } from 'react';
import { formatDay, formatMoment } from '@/core/formatting/dateFormats';
import { safeExternalHref } from '@/core/links/safeExternalHref';
import styles from './ClienteComentarios.module.css';

export interface LogEntryProps {
  author: string;
  /** ISO date-time; older orders have a day only. */
  moment: string | undefined;
  invoiceNumber: string;
  text: string;
  photo?: string | null;
  /** Without it there is no delete button. */
  onDelete?(): void;
}

/**
 * A missing moment counts as an empty text. Where formatDay returns an empty text, that is the
 * whole result.
 */
function momentText(moment = ''): string {
  const day = formatDay(moment, 'device');
  // "2026-06-01" is a day alone and gets no clock time, which would be made up.
  // "2026-06-01T10:00:00.000Z" doesn't fit the pattern, so its time is added.
  const hasTime = day && !/^\d{4}-\d{2}-\d{2}$/.test(moment);
  return hasTime ? `${day} • ${formatMoment(moment, 'deviceClock')}` : day;
}

export function LogEntry(entry: LogEntryProps) {
  const { author, moment, invoiceNumber, text, photo, onDelete } = entry;
  return (
    <li className={styles.entry}>
      <span className={styles.initial} aria-hidden="true">
        {author.charAt(0).toUpperCase()}
      </span>
      <div className={styles.who}>
        <strong>{author}</strong>
        <small>{momentText(moment)}</small>
        {invoiceNumber ? <small>Factura: {invoiceNumber}</small> : null}
      </div>
      {onDelete ? (
        <button
          className="icon-btn danger"
          type="button"
          aria-label="Eliminar registro"
          title="Eliminar registro"
          onClick={() => onDelete()}
        >
          <Trash2 aria-hidden="true" />
        </button>
      ) : null}
      {text ? <p>{text}</p> : null}
      {photo ? <Photo key={photo} address={photo} /> : null}
    </li>
  );
}

function Photo({ address }: { address: string }) {
  // After a failed load the photo stays hidden for as long as this component is mounted. LogEntry
  // uses the address as key, so another address gets a new attempt.
  const [isMissing, setIsMissing] = useState(false);
  if (isMissing) return null;
  const picture = (
    <img
      src={address}
      alt="Foto del comentario"
      loading="lazy"
      onError={() => {
        console.error('Error cargando imagen:', address);
        setIsMissing(true);
      }}
    />
  );
  // An address that yields no link is still shown as a picture, only without the anchor.
  const href = safeExternalHref(address);
  if (!href) return <span className={styles.photo}>{picture}</span>;
  return (
    <a className={styles.photo} href={href} target="_blank" rel="noopener noreferrer">
      {picture}
    </a>
  );
}
