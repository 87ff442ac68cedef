/*
 * Frames a spreadsheet screen: title, subtitle and a close button above whatever children it is
 * given. It keeps no state of its own, so closing does nothing but call onClose, and the parent
 * has to take the card away.
 */
import { type ReactNode, useId } from 'react';
import styles from './SheetImport.module.css';

interface SheetImportCardProps {
  title: string;
  subtitle: ReactNode;
  onClose(): void;
  children: ReactNode;
}

/** Head of a screen that loads a spreadsheet, with what chooses the file below it. */
export function SheetImportCard({ title, subtitle, onClose, children }: SheetImportCardProps) {
  // Names the section after its heading; generated, so that two cards on a page don't share an id.
  const titleId = useId();
  return (
    <section className="card" aria-labelledby={titleId}>
      <div className={`card-header ${styles.head}`}>
        <div>
          <h1 className="card-title" id={titleId}>
            {title}
          </h1>
          <p className="muted">{subtitle}</p>
        </div>
        <button
          className={`icon-btn ${styles.close}`}
          type="button"
          aria-label="Cerrar"
          title="Cerrar"
          onClick={onClose}
        >
          ×
        </button>
      </div>
      <div className="card-content layout-section">{children}</div>
    </section>
  );
}
