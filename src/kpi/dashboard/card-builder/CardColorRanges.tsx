import styles from '@/kpi/dashboard/builder/builder.module.css';
import {
  ColorInput,
  Group,
  SelectField,
  ThresholdField,
} from '@/kpi/dashboard/builder/builderFields';
import type { CardSectionProps } from '@/kpi/dashboard/card-builder/kpiCardForm';
import { normalizeColorRanges } from '@/kpi/dashboard/card-builder/normalizeColorRanges';
import { KPI_COLOR_MODES } from '@/kpi/dashboard/definitions/kpiLooks';
import type { KpiColorRange } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

interface CardColorRangesProps extends CardSectionProps {
  /** Of a range that is added. */
  newColor: string;
}

export function CardColorRanges({ form, change, newColor }: CardColorRangesProps) {
  const ranges = form.dynamicColorRanges;
  const setRanges = (dynamicColorRanges: KpiColorRange[]) => change({ dynamicColorRanges });
  const edit = (id: string, fields: Partial<KpiColorRange>) =>
    setRanges(ranges.map((range) => (range.id === id ? { ...range, ...fields } : range)));
  const add = () => {
    const min = Math.max(0, ...ranges.map((range) => range.min)) + 1;
    setRanges([...ranges, { id: `r-${Date.now()}`, min, color: newColor }]);
  };

  return (
    <>
      <SelectField
        label="Color Dinámico"
        choices={KPI_COLOR_MODES}
        value={form.dynamicColorMode}
        onChange={(mode) =>
          change({ dynamicColorMode: mode, dynamicColorRanges: normalizeColorRanges(ranges, mode) })
        }
      />
      {form.dynamicColorMode !== 'FIXED' && (
        <Group label="Rangos de Color">
          {ranges.map(({ id, min, color }) => (
            <div key={id} className={styles.row}>
              <ThresholdField
                label="Desde"
                value={min}
                onChange={(value) => edit(id, { min: value })}
              />
              <ColorInput
                label="Color del rango"
                value={color}
                onChange={(value) => edit(id, { color: value })}
              />
              <button
                type="button"
                className="icon-btn"
                title="Eliminar rango"
                aria-label="Eliminar rango"
                disabled={ranges.length === 1}
                onClick={() => setRanges(ranges.filter((range) => range.id !== id))}
              >
                ×
              </button>
            </div>
          ))}
          <button type="button" className="btn small" onClick={add}>
            {kpiUiIcons.Plus} Agregar rango
          </button>
          <p className={styles.note}>
            El color aplicado será el del rango más alto que cumpla el valor.
          </p>
        </Group>
      )}
    </>
  );
}
