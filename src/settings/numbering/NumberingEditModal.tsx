/*
 * Edits one numbering range in a modal window. The form starts from the entry's current values,
 * and on submit only the typed fields are laid over the entry by `withTyped`, checked, and handed
 * to `onSave`. The parent stores the range and closes the window through `onClose`.
 */
import { Modal } from '@/controls/Modal';
import { useAction } from '@/controls/useAction';
import { useLiveForm } from '@/controls/useLiveForm';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Numeracion } from '@/core/records/numeracion';
import { alertAfter } from '@/settings/alertAfter';
import {
  INVALID_RANGE,
  isValidRange,
  toRangeDraft,
  withTyped,
} from '@/settings/numbering/numberingRules';
import { RangeFields } from '@/settings/numbering/RangeFields';
import { SettingsForm } from '@/settings/SettingsForm';
import styles from '../Settings.module.css';

interface NumberingEditModalProps {
  /** The entry as it is now: its next number may move on while the window is open. */
  numeracion: Numeracion;
  mostrarResolucion: boolean;
  onClose(): void;
  onSave(edited: Numeracion): Promise<void>;
}

export function NumberingEditModal(props: NumberingEditModalProps) {
  const { numeracion, mostrarResolucion, onClose, onSave } = props;
  const { form, edits, edit, isOvertaken } = useLiveForm(toRangeDraft(numeracion));
  const { isBusy, run } = useAction();

  const save = () => {
    // Fields missing from `edits` come from the entry as it is at submit. If only the prefix was
    // typed and the next number moved from 40 to 43 meanwhile, 43 is what gets saved.
    const edited = withTyped(numeracion, edits);
    if (!isValidRange(edited)) return showErrorAlert(INVALID_RANGE);
    // A warning only, with no return: with a range of 1 to 1000, a next number of 1001 shows the
    // alert and the save still goes on.
    if (edited.siguienteNum < edited.numInicial || edited.siguienteNum > edited.numFinal) {
      showErrorAlert("Advertencia: El 'Siguiente N°' está fuera del rango.");
    }
    if (isOvertaken()) return;
    run(async () => {
      // Closing waits for the save. If `onSave` rejects, the two lines after it are skipped and
      // the window stays open with what was typed.
      await onSave(edited);
      onClose();
      showSuccessAlert('Numeración actualizada.');
    }, alertAfter('Error al guardar'));
  };

  return (
    <Modal
      open
      title={`Editando Numeración: ${numeracion.prefijo ?? ''}`}
      mobileFullHeight={false}
      onClose={() => isBusy || onClose()}
    >
      <SettingsForm busy={isBusy} onSubmit={save}>
        <RangeFields
          draft={form}
          samplePrefix="FE-"
          hasResolution={mostrarResolucion}
          hasNextNumber
          onChange={edit}
        />
        <div className={styles.actions}>
          <button className="btn" type="button" onClick={onClose}>
            Cancelar
          </button>
          <button className="btn primary" type="submit">
            {isBusy ? 'Guardando...' : 'Guardar Cambios'}
          </button>
        </div>
      </SettingsForm>
    </Modal>
  );
}
