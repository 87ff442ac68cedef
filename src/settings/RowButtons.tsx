import { Pencil, Trash2 } from 'lucide-react';
import styles from './Settings.module.css';

interface RowButtonsProps {
  /** What the row holds, for those who only hear the buttons. */
  name?: string;
  canEdit: boolean;
  canRemove: boolean;
  onEdit(): void;
  onRemove(): void;
}

/** The pencil and the bin at the end of a settings list's row. */
export function RowButtons({ name = '', canEdit, canRemove, onEdit, onRemove }: RowButtonsProps) {
  return (
    <div className={styles.inline}>
      <button
        className="icon-btn"
        type="button"
        aria-label={`Editar ${name}`.trim()}
        title="Editar"
        disabled={!canEdit}
        onClick={onEdit}
      >
        <Pencil aria-hidden="true" />
      </button>
      <button
        className="icon-btn danger"
        type="button"
        aria-label={`Eliminar ${name}`.trim()}
        title="Eliminar"
        disabled={!canRemove}
        onClick={onRemove}
      >
        <Trash2 aria-hidden="true" />
      </button>
    </div>
  );
}
