import styles from './Settings.module.css';

interface RowButtonsProps {
  canEdit: boolean;
  canRemove: boolean;
  onEdit(): void;
  onRemove(): void;
}

export function RowButtons({ canEdit, canRemove, onEdit, onRemove }: RowButtonsProps) {
  return (
    <div className={styles.inline}>
      <button className="btn small" type="button" disabled={!canEdit} onClick={onEdit}>
        Editar
      </button>
      <button
        className="btn small btn-danger"
        type="button"
        disabled={!canRemove}
        onClick={onRemove}
      >
        Eliminar
      </button>
    </div>
  );
}
