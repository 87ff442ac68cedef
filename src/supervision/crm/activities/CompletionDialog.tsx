import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import type { CrmActividad } from '@/core/records/crmRecords';

export interface Completion {
  activity: CrmActividad;
  resultado: string;
}

export interface CompletionDialogProps {
  /** With the text of an earlier try, if there was one. */
  opened: Completion;
  onSave(completion: Completion): void;
  onClose(): void;
}

export function CompletionDialog({ opened, onSave, onClose }: CompletionDialogProps) {
  const { activity } = opened;
  const [resultado, setResultado] = useState(opened.resultado);
  return (
    <Modal
      open
      title="Completar Actividad"
      subtitle={activity.titulo}
      maxWidth="500px"
      mobileFullHeight={false}
      onClose={onClose}
      footer={
        <>
          <button className="btn" type="button" onClick={() => onClose()}>
            Cancelar
          </button>
          <button
            className="btn primary"
            type="button"
            disabled={!resultado.trim()}
            onClick={() => onSave({ activity, resultado })}
          >
            Guardar
          </button>
        </>
      }
    >
      <textarea
        rows={4}
        aria-label="Resultado"
        placeholder="Escribe el resultado de la actividad..."
        value={resultado}
        onChange={({ target }) => setResultado(target.value)}
      />
    </Modal>
  );
}
