/*
 * Draws the controls for a card's width, inner columns, chart, font, alignment and colours. It
 * keeps no state: each control shows one field of the form and answers with a partial change
 * holding that field, so the form passed in stays the single source.
 */
import styles from '@/kpi/dashboard/builder/builder.module.css';
import {
  ButtonChoice,
  ColorInput,
  Group,
  SelectField,
} from '@/kpi/dashboard/builder/builderFields';
import type { CardSectionProps } from '@/kpi/dashboard/card-builder/kpiCardForm';
import { KPI_CARD_SIZES, KPI_VISUAL_TYPES } from '@/kpi/dashboard/definitions/kpiLooks';

/**
 * Ids are 1-based positions and stay numbers, because gridSpan and internalGridCols are numeric in
 * the form. In WIDTHS, '1 Col' gets 1 and 'Full' gets 4, so inserting or reordering a label
 * changes what an existing number shows.
 */
const counted = (...labels: string[]) => labels.map((label, place) => ({ id: place + 1, label }));

const WIDTHS = counted('1 Col', '2 Cols', '3 Cols', 'Full');
const INNER_COLUMNS = counted('1 (Pila)', '2 (Lado)', '3 (Mix)');

/**
 * These ids go into the form as they are. 'normal' has to stay among them, since loadKpiCardForm
 * falls back to it when a definition has no font size.
 */
const FONT_SIZES = [
  { id: 'xsmall', label: 'Más Pequeña' },
  { id: 'small', label: 'Pequeña' },
  { id: 'normal', label: 'Normal' },
  { id: 'large', label: 'Grande' },
  { id: 'huge', label: 'Gigante' },
];

const ALIGNMENTS = [
  { id: 'left', label: 'Esq' },
  { id: 'center', label: 'Cen' },
  { id: 'right', label: 'Der' },
];

/**
 * Pairs a form field with its caption. Without "as const" the field names would widen to string
 * and form[field] would no longer type-check as a colour string.
 */
const COLORS = [
  ['cardTextColor', 'Texto'],
  ['cardIconColor', 'Icono'],
  ['targetTextColor', 'Meta'],
  ['cardBgColor', 'Fondo'],
] as const;

export function CardLookSection({ form, change }: CardSectionProps) {
  return (
    <>
      <div className={styles.pair}>
        <SelectField
          label="Ancho"
          choices={WIDTHS}
          value={form.gridSpan}
          onChange={(gridSpan) => change({ gridSpan })}
        />
        <SelectField
          label="Cols. Internas"
          choices={INNER_COLUMNS}
          value={form.internalGridCols}
          onChange={(internalGridCols) => change({ internalGridCols })}
        />
      </div>
      <div className={styles.pair}>
        <SelectField
          label="Tipo Gráfico"
          choices={KPI_VISUAL_TYPES}
          value={form.chartType}
          onChange={(chartType) => change({ chartType })}
        />
        <SelectField
          label="Tamaño Fuente"
          choices={FONT_SIZES}
          value={form.valueFontSize}
          onChange={(valueFontSize) => change({ valueFontSize })}
        />
      </div>
      <div className={styles.pair}>
        <SelectField
          label="Tamaño Gráfico"
          choices={KPI_CARD_SIZES}
          value={form.chartSize}
          onChange={(chartSize) => change({ chartSize })}
        />
        <ButtonChoice
          label="Alineación"
          choices={ALIGNMENTS}
          value={form.textAlign}
          onChange={(textAlign) => change({ textAlign })}
        />
      </div>
      <Group label="Colores">
        <div className={styles.buttons}>
          {COLORS.map(([field, label]) => (
            <div key={field} className="field">
              <ColorInput
                label={label}
                value={form[field]}
                onChange={(color) => change({ [field]: color })}
              />
              <small aria-hidden="true">{label}</small>
            </div>
          ))}
        </div>
      </Group>
    </>
  );
}
