/*
 * Lets the user pick the data series of a chart and the icon of its card. The category tab only
 * decides which series are listed and belongs to the parent; the form changes when a series is
 * picked or an icon setting is touched.
 */
import shared from '@/kpi/dashboard/builder/builder.module.css';
import { ButtonChoice, Group, Tick } from '@/kpi/dashboard/builder/builderFields';
import { KpiIconGrid } from '@/kpi/dashboard/builder/KpiIconGrid';
import { activeChartColor } from '@/kpi/dashboard/chart-builder/chartColorRules';
import type { ChartSectionProps } from '@/kpi/dashboard/chart-builder/kpiChartForm';
import {
  KPI_CHART_CATEGORIES,
  KpiChartCatalog,
  type KpiChartCategoryId,
  type KpiChartEntry,
} from '@/kpi/dashboard/definitions/kpiChartCatalog';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './chartBuilder.module.css';

interface ChartDataSectionProps extends ChartSectionProps {
  category: KpiChartCategoryId;
  onCategoryChange(category: KpiChartCategoryId): void;
}

const TABS = KPI_CHART_CATEGORIES.map((category) => ({
  ...category,
  icon: kpiUiIcons[category.icon],
}));

export function ChartDataSection({
  form,
  change,
  category,
  onCategoryChange,
}: ChartDataSectionProps) {
  const color = TABS.find(({ id }) => id === category)?.color;
  // A title is filled in just while it is empty, so a second pick keeps the title left by the
  // first. The one series named here also switches the display to a donut; picking another series
  // later leaves the donut in place.
  const pick = ({ k, l }: KpiChartEntry) =>
    change({
      fieldKey: k,
      label: form.label || l,
      ...(k === 'chart_productos_top_mes' && { chartDisplayType: 'DONUT' }),
    });

  // The chosen series may belong to another category, and then no row is marked. Hiding the icon
  // keeps iconKey, so showing it again brings back the same icon.
  return (
    <>
      <ButtonChoice label="Categoría" choices={TABS} value={category} onChange={onCategoryChange} />
      <div className={shared.stack} style={{ '--mark': color }}>
        {KpiChartCatalog[category].map((entry) => (
          <button
            key={entry.k}
            type="button"
            className={`${shared.choice} ${styles.series}`}
            aria-pressed={entry.k === form.fieldKey}
            onClick={() => pick(entry)}
          >
            {kpiUiIcons[entry.icon]}
            <span>
              <b>{entry.l}</b> <small>{entry.desc}</small>
            </span>
            {entry.k === form.fieldKey && kpiUiIcons.CheckCircle}
          </button>
        ))}
      </div>
      <Group label="Icono de la Tarjeta">
        <Tick
          label="Mostrar icono en la tarjeta"
          value={form.showIcon}
          onChange={(showIcon) => change({ showIcon })}
        />
        {form.showIcon && (
          <KpiIconGrid
            selected={form.iconKey}
            color={activeChartColor(form)}
            onPick={(iconKey) => change({ iconKey })}
          />
        )}
      </Group>
    </>
  );
}
