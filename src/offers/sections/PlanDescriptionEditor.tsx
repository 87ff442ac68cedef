import { Image, Upload } from 'lucide-react';
import { useRef, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { safePictureSource } from '@/core/links/safePictureSource';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { NO_CONNECTION } from '@/core/messages/errorText';
import styles from './PlanDialogs.module.css';
import { TextField } from './PlanFields';
import { PlanSectionModal, SectionButtons } from './PlanSectionModal';
import type { PlanSectionEditorProps } from './sectionEditorProps';
import { describeUploadFailure, refusePlanPicture, uploadPlanPicture } from './uploadPlanPicture';

/** Description and promotional image; an uploaded image is stored at once. */
export function PlanDescriptionEditor({
  currentOferta: plan,
  setCurrentOferta,
  onClose,
}: PlanSectionEditorProps) {
  const [text, setText] = useState(plan.descripcion ?? '');
  const [address, setAddress] = useState(plan.url_imagen ?? '');
  const picker = useRef<HTMLInputElement>(null);
  const { isBusy, run } = useAction();
  const source = safePictureSource(address);

  const upload = (field: HTMLInputElement) => {
    const file = field.files?.[0];
    // Or the same file couldn't be chosen again.
    field.value = '';
    if (!file) return;
    const refusal = refusePlanPicture(file);
    if (refusal) return showErrorAlert(refusal);
    if (!navigator.onLine) return showWarningAlert(NO_CONNECTION);
    const store = async () => {
      setAddress(await uploadPlanPicture(plan.id, file));
      showSuccessAlert('Imagen subida correctamente.');
    };
    run(store, (error) => showErrorAlert(describeUploadFailure(error)));
  };
  const save = () =>
    setCurrentOferta({ ...plan, descripcion: text.trim(), url_imagen: address.trim() });

  return (
    <PlanSectionModal
      title="Descripcion e imagen"
      subtitle={plan.nombre || 'Nueva Oferta'}
      icon={<Image aria-hidden="true" />}
      onClose={onClose}
      footer={<SectionButtons onClose={onClose} onSave={save} />}
    >
      <p className="muted">
        Describe el objetivo, alcance y condiciones de esta oferta para que el vendedor las tenga
        claras.
      </p>
      <TextField
        label="Descripcion detallada"
        rows={4}
        placeholder="Ej: oferta exclusiva para clientes de la zona norte..."
        value={text}
        onChange={setText}
      />
      <small className="muted num">{text.length} caracteres</small>
      <div className={styles.fields}>
        <TextField
          label="Imagen promocional"
          placeholder="URL de la imagen o sube un archivo"
          value={address}
          onChange={setAddress}
        />
        <button
          className="btn small"
          type="button"
          disabled={isBusy}
          onClick={() => picker.current?.click()}
        >
          <Upload aria-hidden="true" />
          {isBusy ? 'Subiendo...' : 'Subir'}
        </button>
        <input
          ref={picker}
          type="file"
          accept="image/*"
          hidden
          onChange={(event) => upload(event.target)}
        />
      </div>
      {source && (
        <div className={styles.picture}>
          <img src={source} alt="Preview" />
        </div>
      )}
    </PlanSectionModal>
  );
}
