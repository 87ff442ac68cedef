/*
 * Lays out one record as a title, a text and a small foot line beside a single button; it keeps no
 * state, and what the button says and does is left to the caller.
 */
import type { ReactNode } from 'react';
import controls from '@/supervision/supervisor/controls/supervisorControls.module.css';

export interface CrmRecordCardProps {
  title: string;
  text: string;
  noteLabel: string;
  onNote(): void;
  /** The small line at the foot. */
  children: ReactNode;
}

export function CrmRecordCard({ title, text, noteLabel, onNote, children }: CrmRecordCardProps) {
  return (
    <article className={`card card-content ${controls.headline}`}>
      <div>
        <strong>{title}</strong>
        <p>{text}</p>
        <small className="muted">{children}</small>
      </div>
      <button type="button" className="btn small" onClick={onNote}>
        {noteLabel}
      </button>
    </article>
  );
}
