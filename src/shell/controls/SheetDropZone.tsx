import { FileSpreadsheet, LoaderCircle } from 'lucide-react';
import { type DragEvent, useState } from 'react';
import styles from './SheetDropZone.module.css';

interface SheetDropZoneProps {
  label: string;
  isDisabled?: boolean;
  isReading?: boolean;
  onFile(file: File): void;
}

/** Takes a spreadsheet that is dropped on it or chosen; of several files the first. */
export function SheetDropZone({ label, isDisabled, isReading, onFile }: SheetDropZoneProps) {
  const [isOver, setIsOver] = useState(false);
  const take = (files: FileList | null) => {
    const file = files?.item(0);
    if (file) onFile(file);
  };
  const drop = (event: DragEvent) => {
    event.preventDefault();
    setIsOver(false);
    if (!isDisabled) take(event.dataTransfer.files);
  };
  return (
    <label
      className={`${styles.zone} ${isOver ? styles.over : ''}`}
      onDragOver={(event) => {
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
  );
}
