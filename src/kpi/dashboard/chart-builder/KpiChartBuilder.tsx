/*
 * Holds the working form of one chart while it is edited and turns it into a record on saving. The
 * definition is normalized into the form once, the sections receive the form with one shared
 * `change`, and the preview is drawn from the same form. Saving checks the metric and the title,
 * then passes the cleaned record to `onSave` through `useAction`, which also supplies the busy
 * state of the dialog.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { showErrorAlert } from '@/core/messages/alertService';
import { BuilderColumn, BuilderDialog } from '@/kpi/dashboard/builder/BuilderDialog';
import { ChartColorSections } from '@/kpi/dashboard/chart-builder/ChartColorSections';
import { ChartDataSection } from '@/kpi/dashboard/chart-builder/ChartDataSection';
import { ChartPreview } from '@/kpi/dashboard/chart-builder/ChartPreview';
import {
  ChartLineSection,
  ChartPlacesSection,
  ChartScopeSection,
  ChartTypeSection,
} from '@/kpi/dashboard/chart-builder/ChartSettingSections';
import { activeChartColor, cleanChartColors } from '@/kpi/dashboard/chart-builder/chartColorRules';
import {
  type KpiChartForm,
  normalizeChartDefinition,
} from '@/kpi/dashboard/chart-builder/kpiChartForm';
import { guessChartCategory, hasItemsLimit } from '@/kpi/dashboard/definitions/chartCategory';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

export interface KpiChartBuilderProps {
  /** None for a new chart. Read once, when the builder opens. */
  chart?: SysKpiDefinition | null;
  /** Gets the finished record. The builder stays open until its host closes it. */
  onSave(record: SysKpiDefinition): void | Promise<void>;
  onCancel(): void;
}

/**
 * The order of the spreads matters: the cleaned colours must come after the form to replace the
 * raw ones. A missing or empty id gets one made from the current time in milliseconds. The
 * combined display is switched off in the record, whatever the form holds.
 */
const toChartRecord = (form: KpiChartForm): SysKpiDefinition => ({
  ...form,
  ...cleanChartColors(form),
  id: form.id || `chart_${Date.now()}`,
  isChart: true,
  chartUseCombinedDisplay: false,
  chartSecondaryDisplayType: '',
});

/** Dialog for designing a chart. */
export function KpiChartBuilder({ chart, onSave, onCancel }: KpiChartBuilderProps) {
  const [form, setForm] = useState(() => normalizeChartDefinition(chart));
  // Kept outside the form because it is not saved. It is guessed again from the metric key at the
  // next opening; a new chart has no key and starts on VENTAS.
  const [category, setCategory] = useState(guessChartCategory(chart?.fieldKey));
  const action = useAction();
  // Merges into the latest form, so that two changes in one event both survive. The merge is
  // shallow: a list such as `customBarColors` must be passed whole.
  const change = (fields: Partial<KpiChartForm>) => setForm((before) => ({ ...before, ...fields }));
  const section = { form, change };

  const submitKpiChart = () => {
    // Ignores a second press while a save is still running. After that only the first failing
    // check raises an alert, the metric before the title.
    if (action.isRunning()) return;
    if (!form.fieldKey) showErrorAlert('Selecciona una métrica para el chart');
    else if (!form.label) showErrorAlert('Ingresa un título para el chart');
    else void action.run(() => onSave(toChartRecord(form)), 'Error al guardar el chart');
  };

  return (
    <BuilderDialog
      kind="chart"
      isNew={!chart}
      title={chart ? 'Editar Chart' : 'Crear Nuevo Chart'}
      subtitle="Constructor de visualizaciones"
      color={activeChartColor(form)}
      saveLabel="Guardar Chart"
      saving={action.isBusy}
      onSave={submitKpiChart}
      onCancel={onCancel}
    >
      <BuilderColumn step={1} title="Seleccionar Datos">
        <ChartDataSection {...section} category={category} onCategoryChange={setCategory} />
      </BuilderColumn>
      <BuilderColumn step={2} title="Configurar Chart">
        <ChartTypeSection {...section} />
        <ChartColorSections {...section} />
        <ChartLineSection {...section} />
        <ChartScopeSection {...section} listsItems={hasItemsLimit(category)} />
      </BuilderColumn>
      <BuilderColumn step={3} title="Visibilidad">
        <ChartPlacesSection {...section} />
        <ChartPreview form={form} />
      </BuilderColumn>
    </BuilderDialog>
  );
}
