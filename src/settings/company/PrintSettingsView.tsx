/*
 * Renders the form for a company's print settings, with one block of shared fields and two format
 * blocks, receipt and letter. Each control reads its value from the draft and reports an edit as a
 * dotted path with a new value; the draft is then rebuilt and the form drawn again. Nothing is
 * stored until the form is submitted, which hands the draft to the caller's save function and then
 * leaves the view.
 */
import { PrintFormatCards } from '@/settings/company/PrintFormatCards';
import { SettingSelect, SettingSwitchRow } from '@/settings/company/printControls';
import { type SettingsEditorProps, useSettingsDraft } from '@/settings/company/useSettingsDraft';
import { SettingsCard } from '@/settings/SettingsCard';
import { SettingsForm } from '@/settings/SettingsForm';
import { TextField } from '@/settings/TextField';
import styles from './Company.module.css';

/**
 * The keys are what defaultPrintFormat stores, the texts are just labels. Renaming a key would
 * leave records that hold the old one without a matching option.
 */
const FORMATS = { '80mm': 'Tirilla 80mm', carta: 'Tamaño Carta' };

export function PrintSettingsView(props: SettingsEditorProps) {
  const { draft, change, save, action } = useSettingsDraft(
    props,
    'Ajustes de impresión guardados.',
  );
  // Taken from the draft, not from props.settings, so an edit shows at once. The title and footer
  // may be missing; their fields then get an empty text and stay controlled inputs.
  const { title, footerText, showSeller, showComments, receipt, letter } = draft.printSettings;
  return (
    <SettingsForm className={`grid ${styles.printing}`} busy={action.isBusy} onSubmit={save}>
      <SettingsCard title="Configuración de Impresión">
        <TextField
          label="Título del Documento"
          placeholder="Ej: Factura de Venta"
          value={title ?? ''}
          onChange={(text) => change('printSettings.title', text)}
        />
        <SettingSelect
          label="Formato de Impresión por Defecto"
          name="defaultPrintFormat"
          value={draft.defaultPrintFormat}
          options={FORMATS}
          onChange={change}
        />
        <div>
          <SettingSwitchRow
            label="Mostrar Vendedor/Rol"
            name="printSettings.showSeller"
            checked={showSeller}
            onChange={change}
          />
          <SettingSwitchRow
            label="Mostrar Comentarios del Pedido"
            name="printSettings.showComments"
            checked={showComments}
            onChange={change}
          />
        </div>
        <label className="field">
          <span>Pie de Página (Común)</span>
          <textarea
            rows={3}
            placeholder="¡Gracias por su compra!"
            value={footerText ?? ''}
            onChange={(event) => change('printSettings.footerText', event.target.value)}
          />
        </label>
        <button className="btn primary" type="submit">
          {action.isBusy ? 'Guardando...' : 'Guardar Cambios'}
        </button>
      </SettingsCard>
      <PrintFormatCards kind="receipt" format={receipt} onChange={change} />
      <PrintFormatCards kind="letter" format={letter} onChange={change} />
    </SettingsForm>
  );
}
