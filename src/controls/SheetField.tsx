/*
 * Takes one spreadsheet from the user, by a drop or through the hidden file input, and offers the
 * template to fill in. Both ways end in `take`, which hands the first file to onFile; reading it
 * is the parent's work. The only state here is whether a drag hovers over the zone.
 */
import { FileSpreadsheet, LoaderCircle } from 'lucide-react';
import { type DragEvent, useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import styles from './SheetImport.module.css';

interface SheetFieldProps {
  label: string;
  isDisabled?: boolean;
  /**
   * Changes only what the zone shows; isDisabled is what keeps files out.
   */
  isReading?: boolean;
  onFile(file: File): void;
  downloadTemplate(): Promise<void>;
  templateNote?: string;
}

/** A spreadsheet to be dropped or chosen, of several the first, and the template for it. */
export function SheetField(props: SheetFieldProps) {
  const { label, isDisabled, isReading, onFile } = props;
  const [isOver, setIsOver] = useState(false);
  const take = (files: FileList | null) => {
    const file = files?.item(0);
    // A selection that was emptied has no first file and is passed over.
    if (file) onFile(file);
  };
  const drop = (event: DragEvent) => {
    // Without this the browser would open the dropped file itself, also while the field is
    // disabled.
    event.preventDefault();
    setIsOver(false);
    // A disabled input doesn't stop drops on the label around it, so they are refused here.
    if (!isDisabled) take(event.dataTransfer.files);
  };
  const download = () =>
    props.downloadTemplate().catch((error: unknown) => showErrorAlert(getErrorText(error)));
  return (
    <>
      <div className={styles.template}>
        <button className="btn small" type="button" onClick={download}>
          📥 Descargar Plantilla
        </button>
        {props.templateNote ? <span className="muted">{props.templateNote}</span> : null}
      </div>
      <label
        className={`${styles.zone} ${isOver ? styles.over : ''}`}
        onDragOver={(event) => {
          // The browser lets a file be dropped only where dragover is cancelled.
          event.preventDefault();
          setIsOver(true);
        }}
        onDragLeave={() => setIsOver(false)}
        onDrop={drop}
      >
        <input
          className="visually-hidden"
          type="file"
          accept=".xlsx, .xls, .csv"
          disabled={isDisabled}
          onChange={({ target }) => {
            take(target.files);
            // The same file can be chosen again after it was corrected.
            target.value = '';
          }}
        />
        {isReading ? (
          <span className="loading">
            <LoaderCircle className="spin" aria-hidden="true" />
            Cargando...
          </span>
        ) : (
          <>
            <FileSpreadsheet aria-hidden="true" />
            {label}
          </>
        )}
      </label>
    </>
  );
}
