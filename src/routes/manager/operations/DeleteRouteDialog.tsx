import { TriangleAlert } from 'lucide-react';
import { Modal } from '@/controls/Modal';
import styles from './dialogs.module.css';

export interface DeleteRouteDialogProps {
  name: string;
  onCancel(): void;
  onConfirm(): void;
}

export function DeleteRouteDialog({ name, onCancel, onConfirm }: DeleteRouteDialogProps) {
  return (
    <Modal
      open
      useSheetMobile
      maxWidth="450px"
      title="Eliminar Ruta"
      onClose={onCancel}
      footer={
        <>
          <button type="button" className="btn" onClick={onCancel}>
            Cancelar
          </button>
          <button type="button" className="btn btn-danger" onClick={onConfirm}>
            Eliminar
          </button>
        </>
      }
    >
      <p>
        ¿Estás seguro de eliminar la ruta "<b>{name}</b>"?
      </p>
      <section className={styles.impact}>
        <TriangleAlert aria-hidden="true" />
        <b>Impacto</b>
        <p>Los clientes serán liberados y esta acción no se puede deshacer.</p>
      </section>
    </Modal>
  );
}
