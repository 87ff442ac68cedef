/*
 * Draws the colour controls of the chart builder and reports each choice through change, as a
 * patch of the form's fields; it keeps no state of its own. The upper section sets the chart's
 * colour, the lower one how the bars are coloured. The two meet in customBarColor, which a choice
 * in either section may set.
 */
import { showErrorAlert } from '@/core/messages/alertService';
import shared from '@/kpi/dashboard/builder/builder.module.css';
import {
  ButtonChoice,
  ColorInput,
  Group,
  ThresholdField,
} from '@/kpi/dashboard/builder/builderFields';
import { activeChartColor } from '@/kpi/dashboard/chart-builder/chartColorRules';
import type { ChartSectionProps } from '@/kpi/dashboard/chart-builder/kpiChartForm';
import {
  KPI_CHART_COLOR_MODES,
  KPI_CHART_PALETTES,
  KPI_CHART_SWATCHES,
} from '@/kpi/dashboard/definitions/kpiLooks';
import type { KpiBarColorThreshold } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { chartContrastText, mixColors } from '@/kpi/engine/chart/chartColors';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './chartBuilder.module.css';

const FIXED_PALETTES = KPI_CHART_PALETTES.filter(({ id }) => id !== 'custom');

/** The builder's two colour sections: the chart's colour and the colours of its bars. */
export function ChartColorSections(section: ChartSectionProps) {
  const { form, change } = section;
  const active = activeChartColor(form);
  // The bars take the new chart colour too, so a bar colour picked earlier in single mode is
  // replaced. Picking a bar colour afterwards leaves the chart's colour alone.
  const choose = (chartColorPreset: string, color: string) =>
    change({ chartColorPreset, customChartColor: color, customBarColor: color });

  // The colour input accepts nothing but #rrggbb, so the active colour goes through mixColors with
  // itself, which leaves the colour as it is. Its click already chooses the custom preset with the
  // active colour, because closing the picker without a new colour fires no change. Switching the
  // bar mode keeps the single colour and the thresholds in the form.
  return (
    <>
      <Group label="Color del Chart">
        <div className={styles.swatches}>
          {FIXED_PALETTES.map(({ id, label, color }) => (
            <Swatch
              key={id}
              label={label}
              color={color}
              isChosen={id === form.chartColorPreset}
              onChoose={() => choose(id, color)}
            />
          ))}
          <label
            className={styles.swatch}
            title="Personalizado"
            data-chosen={form.chartColorPreset === 'custom'}
            style={{ backgroundColor: active, color: chartContrastText(active) }}
          >
            +
            <input
              type="color"
              aria-label="Personalizado"
              value={mixColors(active, active, 0)}
              onClick={() => choose('custom', active)}
              onChange={({ target }) => choose('custom', target.value)}
            />
          </label>
        </div>
      </Group>
      <ButtonChoice
        label="Color del Grafico"
        choices={KPI_CHART_COLOR_MODES}
        value={form.barColorMode}
        onChange={(barColorMode) => change({ barColorMode })}
      />
      {form.barColorMode === 'single' && (
        <Group label="Selecciona el color:">
          <div className={styles.swatches}>
            {KPI_CHART_SWATCHES.map(({ id, label }) => (
              <Swatch
                key={id}
                label={label}
                color={id}
                isChosen={id === form.customBarColor}
                onChoose={() => change({ customBarColor: id })}
              />
            ))}
          </div>
        </Group>
      )}
      {form.barColorMode === 'custom' && <Thresholds {...section} />}
    </>
  );
}

function Swatch(props: { label: string; color: string; isChosen: boolean; onChoose(): void }) {
  return (
    <button
      type="button"
      className={styles.swatch}
      title={props.label}
      aria-pressed={props.isChosen}
      style={{ backgroundColor: props.color }}
      onClick={props.onChoose}
    />
  );
}

function Thresholds({
  form: { customBarColors: bands, customBarColor },
  change,
}: ChartSectionProps) {
  // Both with and toSpliced return new arrays, so the form's own list is never altered in place.
  const edit = (place: number, band: KpiBarColorThreshold) =>
    change({ customBarColors: bands.with(place, band) });
  const remove = (place: number) => {
    // The last threshold can't be removed, so the list doesn't become empty from here. With three
    // of them, removing place 1 leaves the first and the third.
    if (bands.length === 1) showErrorAlert('Debe haber al menos un umbral de color');
    else change({ customBarColors: bands.toSpliced(place, 1) });
  };
  return (
    <Group label="Umbrales dinámicos:">
      {bands.map((band, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: thresholds have no ids, and two may be equal
        <div key={place} className={shared.row}>
          <b>≥</b>
          <ThresholdField
            label="Umbral"
            value={Number(band.threshold) || 0}
            onChange={(threshold) => edit(place, { ...band, threshold })}
          />
          <ColorInput
            label="Color del umbral"
            value={band.color || customBarColor}
            onChange={(color) => edit(place, { ...band, color })}
          />
          <code className={shared.note}>{band.color}</code>
          <button
            type="button"
            className="icon-btn"
            title="Eliminar umbral"
            onClick={() => remove(place)}
          >
            {kpiUiIcons.Trash}
          </button>
        </div>
      ))}
      <button
        type="button"
        className="btn small"
        onClick={() => change({ customBarColors: [...bands, { threshold: 0, color: '#000000' }] })}
      >
        {kpiUiIcons.Plus} Agregar Nuevo Umbral
      </button>
    </Group>
  );
}
