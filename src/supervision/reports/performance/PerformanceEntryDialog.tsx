/*
 * A dialog for writing one performance entry. It edits its own copy of the draft and joins it with
 * the people concerned only on saving. After a successful save the parent is told first to take
 * note of it and then to close; after a failure the dialog stays open with the text still in it.
 */
import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import { alertAndLog, useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { SelectField } from '@/supervision/crm/controls/SelectField';
import { TextField } from '@/supervision/crm/controls/TextField';
import type { DesempenoLog, PerformanceDraft, PerformanceLogType } from '../performanceLogRecord';
import styles from './Performance.module.css';
import { savePerformanceEntry } from './performanceLog';

export interface PerformanceEntryDialogProps {
  firstDraft: PerformanceDraft;
  /**
   * Who the entry is about and who writes it; the dialog doesn't let the user change either.
   */
  people: Pick<DesempenoLog, 'userId' | 'adminId' | 'adminName'>;
  onSaved(): void;
  onClose(): void;
}

/**
 * ACTIVIDAD_INTERNA is left out on purpose of the choice: an entry has that type only if
 * firstDraft brings it, and the dialog then offers the categories below, so neither kind can be
 * turned into the other.
 */
const ENTRY_TYPES: { id: PerformanceLogType; label: string }[] = [
  { id: 'OBSERVACION', label: 'Observación General' },
  { id: 'RECONOCIMIENTO', label: 'Reconocimiento / Logro' },
  { id: 'MEJORA', label: 'Oportunidad de Mejora' },
  { id: 'ADVERTENCIA', label: 'Advertencia / Llamado de Atención' },
  { id: 'SEGUIMIENTO', label: 'Seguimiento de Tarea' },
];

const INTERNAL_CATEGORIES = [
  { id: 'INVENTARIO', label: 'Inventario / Bodega' },
  { id: 'ASEO', label: 'Aseo y Organización' },
  { id: 'CAPACITACION', label: 'Capacitación / Formación' },
  { id: 'ADMINISTRATIVO', label: 'Trámite Administrativo' },
  { id: 'REUNION_INTERNA', label: 'Reunión de Equipo' },
  { id: 'OTRO', label: 'Otra Actividad' },
];

export function PerformanceEntryDialog({
  firstDraft,
  people,
  onSaved,
  onClose,
}: PerformanceEntryDialogProps) {
  // Read only when the dialog mounts. A later change of firstDraft has no effect until the dialog
  // is mounted anew.
  const [draft, setDraft] = useState(firstDraft);
  const saving = useAction();
  const attempt = useAttemptId();
  // Builds on the draft of the current render, so two calls in the same handler would keep only
  // the second change; fields that change together belong in one call.
  const change = (part: Partial<PerformanceDraft>) => setDraft({ ...draft, ...part });
  // Serves both the Cancel button and the modal's own closing, which the disabled button doesn't
  // cover, so a running save can't be closed away.
  const close = () => {
    if (!saving.isRunning()) onClose();
  };
  const save = () =>
    saving.run(
      async () => {
        // Text of nothing but spaces is refused, yet the draft is passed on as typed, outer spaces
        // included.
        if (!draft.content.trim()) return showErrorAlert('El comentario no puede estar vacío.');
        await savePerformanceEntry({ id: attempt.take(), ...people, ...draft });
        showSuccessAlert('Registro guardado correctamente.');
        onSaved();
        onClose();
      },
      alertAndLog('Error al guardar la observación.', 'Error guardando la observación:'),
    );

  return (
    <Modal
      open
      title="Registrar en Bitácora"
      maxWidth="520px"
      onClose={close}
      footer={
        <>
          <button type="button" className="btn secondary" disabled={saving.isBusy} onClick={close}>
            Cancelar
          </button>
          <button type="button" className="btn primary" disabled={saving.isBusy} onClick={save}>
            Guardar Registro
          </button>
        </>
      }
    >
      <div className="form-grid">
        {draft.relatedTitle && (
          <p className={`whole ${styles.reference}`}>
            <strong>Referencia:</strong> {draft.relatedTitle}
          </p>
        )}
        {draft.type === 'ACTIVIDAD_INTERNA' ? (
          <SelectField
            label="Tipo de Actividad Interna"
            options={INTERNAL_CATEGORIES}
            value={draft.internalCategory ?? ''}
            onChange={(internalCategory) => change({ internalCategory })}
          />
        ) : (
          <SelectField
            label="Tipo de Registro"
            options={ENTRY_TYPES}
            value={draft.type}
            onChange={(type) => change({ type })}
          />
        )}
        <TextField
          kind="lines"
          label="Comentario / Detalle"
          placeholder="Escribe aquí los detalles..."
          value={draft.content}
          onChange={(content) => change({ content })}
        />
      </div>
    </Modal>
  );
}
