import type { ReactNode } from 'react';
import { Modal } from '@/controls/Modal';
import type { ListaPrecios } from '@/core/records/maestroItem';

export interface BulkPriceListDialogProps {
  open: boolean;
  /** Number of selected clients. */
  count: number;
  listasDePrecios: ListaPrecios[];
  /** Chosen list; "" for none. */
  listId: string;
  busy: boolean;
  onChoose(listId: string): void;
  onConfirm(): void;
  onCancel(): void;
}

export function BulkPriceListDialog({
  open,
  count,
  listasDePrecios,
  listId,
  busy,
  onChoose,
  onConfirm,
  onCancel,
}: BulkPriceListDialogProps): ReactNode {
  return (
    <Modal
      open={open}
      onClose={onCancel}
      title="Actualización Masiva de Precios"
      maxWidth="450px"
      mobileFullHeight={false}
      footer={
        <>
          <button className="btn" type="button" disabled={busy} onClick={() => onCancel()}>
            Cancelar
          </button>
          <button
            className="btn primary"
            type="button"
            disabled={busy || !listId}
            onClick={() => onConfirm()}
          >
            {busy ? 'Actualizando...' : 'Confirmar Actualización'}
          </button>
        </>
      }
    >
      <div className="layout-section">
        <p>
          Seleccione la nueva lista de precios para asignar a los {count} clientes seleccionados.
        </p>
        <label className="field">
          <span>Lista de Precios</span>
          <select value={listId} disabled={busy} onChange={({ target }) => onChoose(target.value)}>
            <option value="">-- Seleccionar Lista --</option>
            {listasDePrecios.map(({ id, nombre }) => (
              <option key={id} value={id}>
                {nombre}
              </option>
            ))}
          </select>
        </label>
      </div>
    </Modal>
  );
}
