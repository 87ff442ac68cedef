/*
 * Edits the company's logo and the details that identify it. All entries go into one draft, and
 * submitting the form saves it, after a question if the change would part the company from its
 * active books. Uploading a logo runs through the action that comes with the draft, and while that
 * is busy the whole form is locked.
 */
import { Upload } from 'lucide-react';
import { useRef, useState } from 'react';
import { getAccountingCompany } from '@/accounting/services/accountingReads';
import { companyIdOrNone } from '@/accounting/services/companyActivation';
import { alertAndLog } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { isPhoto } from '@/core/files/photoUpload';
import { confirmAction, showErrorAlert } from '@/core/messages/alertService';
import { uploadLogo } from '@/settings/company/uploadLogo';
import { type SettingsEditorProps, useSettingsDraft } from '@/settings/company/useSettingsDraft';
import { SettingsCard } from '@/settings/SettingsCard';
import { SettingsForm } from '@/settings/SettingsForm';
import { TextField } from '@/settings/TextField';
import styles from './Company.module.css';

/**
 * The first item is the field of the draft, so `as const` is needed: with plain strings,
 * draft[field] and change(field, text) would lose their types.
 */
const FIELDS = [
  ['companyName', 'Nombre de la Empresa', 'Tu Empresa S.A.S'],
  ['companyNit', 'NIT / ID Fiscal', '123.456.789-0'],
  ['companyAddress', 'Dirección de la Empresa', 'Calle Falsa 123'],
  ['companyPhone', 'Teléfono de Contacto', '300 123 4567'],
] as const;

export function CompanyDataView(props: SettingsEditorProps) {
  const { draft, change, save, action } = useSettingsDraft(props, 'Datos guardados.');
  const { companyNit } = props.settings;
  // Comes from the stored NIT, not from the draft, so typing neither moves the comparison nor
  // starts another read.
  const companyId = companyIdOrNone(companyNit);
  const { data: hasBooks } = useRead(
    companyId || null,
    async () => !!(await getAccountingCompany(companyId))?.configuracionContable,
  );
  // Holds the address that failed, not a flag. A newly uploaded logo has another address and so is
  // tried at once.
  const [brokenLogo, setBrokenLogo] = useState('');
  const picker = useRef<HTMLInputElement>(null);

  // The books belong to the digits of the NIT. Whoever only leaves out the check digit would switch them off.
  const askAndSave = () => {
    // Without a company id in the stored settings there are no books to lose, and any new NIT is
    // saved without a question.
    const isOther = !!companyId && companyIdOrNone(draft.companyNit) !== companyId;
    // Only a definite false skips the question. While the read hasn't answered, hasBooks is
    // undefined and the user is asked, since the books may exist.
    if (!isOther || hasBooks === false) return save();
    confirmAction(
      `La contabilidad está activa con el NIT ${companyNit}. Con otros dígitos deja de verse y de recibir movimientos. ¿Cambiar el NIT de todos modos?`,
      async () => void (await save()),
    );
  };

  // Nothing happens without a file, as when the choice is cancelled. The type is checked here too,
  // because `accept` merely guides the file dialog.
  const upload = (file: File | undefined) => {
    if (!file) return;
    if (!isPhoto(file)) return showErrorAlert('El archivo debe ser una imagen.');
    // The address enters the draft only after the upload has succeeded; a failure leaves the
    // former logo there.
    action.run(
      async () => change('logoUrl', await uploadLogo(file)),
      alertAndLog('Error al subir el logo. Verifica tu conexión.', 'Error uploading logo:'),
    );
  };

  return (
    <SettingsForm className={`grid ${styles.identity}`} busy={action.isBusy} onSubmit={askAndSave}>
      <SettingsCard title="Identidad Visual">
        <p className="muted">Sube una imagen (PNG, JPG) para usar como logo en las facturas.</p>
        {draft.logoUrl && draft.logoUrl !== brokenLogo ? (
          <img
            className={styles.logo}
            src={draft.logoUrl}
            alt="Vista previa del logo"
            onError={() => setBrokenLogo(draft.logoUrl)}
          />
        ) : null}
        <input
          ref={picker}
          type="file"
          accept="image/*"
          hidden
          onChange={({ target }) => {
            upload(target.files?.[0]);
            // Choosing the same file again fires no change event unless the picker is emptied, so
            // a failed upload couldn't be repeated with it. The file has already been taken out by
            // the line before.
            target.value = '';
          }}
        />
        <button
          className={`btn ${styles.waiting}`}
          type="button"
          onClick={() => picker.current?.click()}
        >
          <Upload aria-hidden="true" />
          {action.isBusy ? 'Subiendo...' : 'Subir Imagen'}
        </button>
      </SettingsCard>
      <SettingsCard title="Datos de la Empresa">
        {FIELDS.map(([field, label, placeholder]) => (
          <TextField
            key={field}
            label={label}
            placeholder={placeholder}
            value={draft[field] ?? ''}
            onChange={(text) => change(field, text)}
          />
        ))}
        <button className="btn primary" type="submit">
          {action.isBusy ? 'Guardando...' : 'Guardar Cambios'}
        </button>
      </SettingsCard>
    </SettingsForm>
  );
}
