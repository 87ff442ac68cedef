/*
 * Lets the user gather files over several picks and remove them one by one. The parent owns the
 * list: picking and removing both report a new array through onChange, and the field draws
 * whatever comes back. A visible button opens the hidden file input.
 */
import { Paperclip } from 'lucide-react';
import { useRef } from 'react';
import {
  addChosenFiles,
  chosenFileKey,
  chosenFileProblem,
  formatAttachmentSize,
} from '@/settings/support/attachmentRules';
import styles from './Support.module.css';

interface ChosenFilesFieldProps {
  label: string;
  files: File[];
  onChange(files: File[]): void;
  help?: string;
}

/** File picker with the list of the chosen files. */
export function ChosenFilesField({ label, files, onChange, help }: ChosenFilesFieldProps) {
  const picker = useRef<HTMLInputElement>(null);
  // Worked out on every render, so the warning goes once the oversized file is removed. It doesn't
  // block anything here: the file stays in the list.
  const problem = chosenFileProblem(files);
  return (
    <div className="field whole">
      <span>{label}</span>
      <input
        ref={picker}
        type="file"
        multiple
        hidden
        aria-label={label}
        onChange={({ target }) => {
          // New picks go after the files already chosen, so duplicates and those beyond the
          // maximum number are dropped from the new ones first. A cancelled pick can leave no
          // files, which adds nothing.
          onChange(addChosenFiles(files, [...(target.files ?? [])]));
          // So that the same file can be picked again.
          target.value = '';
        }}
      />
      <div>
        <button className="btn small" type="button" onClick={() => picker.current?.click()}>
          <Paperclip aria-hidden="true" />
          Elegir archivos
        </button>
      </div>
      {help ? <small>{help}</small> : null}
      {problem ? (
        <p className={styles.problem} role="alert">
          {problem}
        </p>
      ) : null}
      {files.map((file) => (
        <div key={chosenFileKey(file)} className={styles.file}>
          <div>
            {file.name}
            <small className={styles.note}>{formatAttachmentSize(file.size)}</small>
          </div>
          <button
            className="btn small"
            type="button"
            aria-label={`Quitar ${file.name}`}
            onClick={() => onChange(files.filter((other) => other !== file))}
          >
            Quitar
          </button>
        </div>
      ))}
    </div>
  );
}
