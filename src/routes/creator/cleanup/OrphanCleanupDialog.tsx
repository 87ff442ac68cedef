/*
 * Asks for confirmation before clients are released from routes that no longer exist. It holds no
 * state and does no work itself: the caller controls `open`, and both closing the modal and the
 * cancel button end in `onCancel`, while `onConfirm` leaves it to the caller to close the dialog.
 */
import { Modal } from '@/controls/Modal';

export interface OrphanCleanupDialogProps {
  open: boolean;
  /**
   * Shown as the count of all clients in the system, not of those about to be released.
   */
  totalClients: number;
  onCancel(): void;
  onConfirm(): void;
}

export function OrphanCleanupDialog(props: OrphanCleanupDialogProps) {
  const { open, totalClients, onCancel, onConfirm } = props;
  return (
    <Modal
      open={open}
      onClose={onCancel}
      title={<span style={{ color: 'var(--danger)' }}>Limpiar Clientes Huérfanos</span>}
      maxWidth="500px"
      useSheetMobile
      ignoresBackdrop
      footer={
        <>
          <button className="btn" type="button" onClick={onCancel}>
            Cancelar
          </button>
          <button className="btn btn-danger" type="button" onClick={onConfirm}>
            Confirmar Limpieza
          </button>
        </>
      }
    >
      <div className="layout-section">
        <p>
          Esta acción liberará <strong>todos los clientes</strong> que tienen asignada una ruta que
          ya no existe en el sistema.
        </p>
        <p>
          Los clientes liberados volverán a aparecer en el listado con{' '}
          <code>ruta = "Sin Ruta"</code>
        </p>
        <p>
          Total de clientes en sistema: <strong>{totalClients}</strong>
        </p>
      </div>
    </Modal>
  );
}
