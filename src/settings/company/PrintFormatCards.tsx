/*
 * Draws the settings of one print format, receipt or letter, as two cards: switches for what is
 * printed, and selects for fonts and alignment. Both formats share the same tables of fields, and
 * a small record per format supplies the titles and the labels that differ. The component keeps no
 * state: values come from format, and the controls report to onChange under a dotted name.
 */
import type { FormatoImpresion } from '@/core/records/settingsRecord';
import { SettingSelect, SettingSwitchRow } from '@/settings/company/printControls';
import type { ChangeSetting } from '@/settings/company/useSettingsDraft';
import { SettingsCard } from '@/settings/SettingsCard';

/**
 * The keys are the codes, the values the words that go with them; the alignments below are built
 * alike.
 */
const SIZES = { small: 'Pequeño', medium: 'Mediano', large: 'Grande' };
const ALIGNMENTS = { left: 'Izquierda', center: 'Centro', right: 'Derecha' };

/**
 * The order here is the order on the card. A field added to this table appears for both formats,
 * so both need a value for it. `as const` keeps the names literal, which lets format[field] be
 * typed as that field's own value.
 */
const SWITCHES = [
  ['showLogo', 'Mostrar Logo'],
  ['showCompanyName', 'Mostrar Nombre Empresa'],
  ['showCompanyNit', 'Mostrar NIT Empresa'],
  ['showCompanyAddress', 'Mostrar Dirección Empresa'],
  ['showCompanyPhone', 'Mostrar Teléfono Empresa'],
  ['showOrderId', 'Mostrar # de Pedido'],
  ['showDateTime', 'Mostrar Fecha y Hora'],
  ['showClientName', 'Mostrar Nombre Cliente'],
  ['showClientId', 'Mostrar ID Cliente'],
  ['showClientAddress', 'Mostrar Dirección Cliente'],
  ['showClientPhone', 'Mostrar Teléfono Cliente'],
  ['showSku', 'Mostrar SKU de Producto'],
  ['showPresentation', 'Mostrar Presentación'],
  ['showEmpaque', 'Mostrar Empaque'],
  ['showUnitPrice', 'Mostrar Precio Unit. (P.U.)'],
  ['showTags', 'Mostrar Etiquetas (Oferta, etc.)'],
] as const;

/**
 * The third item is the set of options that suits the field: sizes for the three fonts, alignments
 * for the two others.
 */
const STYLES = [
  ['fontHeader', 'Fuente: Encabezado', SIZES],
  ['fontBody', 'Fuente: Cuerpo', SIZES],
  ['fontFooter', 'Fuente: Pie de página', SIZES],
  ['alignHeader', 'Alineación: Encabezado', ALIGNMENTS],
  ['alignFooter', 'Alineación: Pie de página', ALIGNMENTS],
] as const;

interface FormatTexts {
  title: string;
  stylesTitle: string;
  /** Labels that differ from those of the tables. */
  labels: Partial<Record<keyof FormatoImpresion, string>>;
}

/**
 * The keys are more than labels: they become part of each setting's name, so renaming one changes
 * where its settings are looked for.
 */
const TEXTS: Record<'receipt' | 'letter', FormatTexts> = {
  receipt: { title: 'Formato Tirilla (80mm)', stylesTitle: 'Estilos Tirilla', labels: {} },
  letter: {
    title: 'Formato Carta',
    stylesTitle: 'Estilos Carta',
    labels: {
      showUnitPrice: 'Mostrar Precio Unitario',
      fontHeader: 'Fuente: Encabezado/Títulos',
      fontBody: 'Fuente: Cuerpo/Tablas',
      alignHeader: 'Alineación: Título Principal',
    },
  },
};

interface PrintFormatCardsProps {
  /**
   * Must belong to the same format as the values passed in `format`; the types can't tell a
   * receipt's values from a letter's.
   */
  kind: keyof typeof TEXTS;
  format: FormatoImpresion;
  onChange: ChangeSetting;
}

export function PrintFormatCards({ kind, format, onChange }: PrintFormatCardsProps) {
  // A label of the format's own wins over the table's. For showUnitPrice a letter says 'Mostrar
  // Precio Unitario', while a receipt, whose labels are empty, falls back to 'Mostrar Precio Unit.
  // (P.U.)'. The control's name is put together from kind and field: letter and showSku give
  // 'printSettings.letter.showSku'.
  const { title, stylesTitle, labels } = TEXTS[kind];
  return (
    <div className="layout-section">
      <SettingsCard title={title}>
        <div>
          {SWITCHES.map(([field, label]) => (
            <SettingSwitchRow
              key={field}
              label={labels[field] ?? label}
              name={`printSettings.${kind}.${field}`}
              checked={format[field]}
              onChange={onChange}
            />
          ))}
        </div>
      </SettingsCard>
      <SettingsCard title={stylesTitle}>
        {STYLES.map(([field, label, options]) => (
          <SettingSelect
            key={field}
            label={labels[field] ?? label}
            name={`printSettings.${kind}.${field}`}
            value={format[field]}
            options={options}
            onChange={onChange}
          />
        ))}
      </SettingsCard>
    </div>
  );
}
