/*
 * Picks the metric a card shows, its title and its goal. The domain tab decides which catalogue
 * entries the select offers, and the type of the chosen entry decides the sign and placeholder of
 * the goal field.
 */
import { ButtonChoice, SelectField, TextField } from '@/kpi/dashboard/builder/builderFields';
import {
  type CardSectionProps,
  isCycleCard,
  isTotalSalesCard,
} from '@/kpi/dashboard/card-builder/kpiCardForm';
import { TargetField } from '@/kpi/dashboard/card-builder/TargetField';
import { KPI_METRIC_DOMAINS, KpiMetricCatalog } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

const DOMAIN_TABS = KPI_METRIC_DOMAINS.map((domain) => ({
  ...domain,
  icon: kpiUiIcons[domain.icon],
}));

/**
 * Also serves as the fallback for a type that has no entry in TARGET_LOOKS.
 */
const UNITLESS_TARGET = { sign: '', placeholder: 'Ej: 1500' };

const TARGET_LOOKS = new Map([
  ['CURRENCY', { sign: '$', placeholder: 'Ej: 35.000.000' }],
  ['PERCENTAGE', { sign: '%', placeholder: 'Ej: 95' }],
  ['NUMBER', { ...UNITLESS_TARGET, sign: '#' }],
]);

export function CardMetricSection({ form, change }: CardSectionProps) {
  const { fieldKey } = form;
  const entries = KpiMetricCatalog.get(form.metricDomain) ?? [];
  // A saved key that the open domain does not list gets an option of its own, so the select can
  // still show it. An empty key counts as listed because the placeholder option already has the id
  // ''.
  const isListed = !fieldKey || entries.some(({ k }) => k === fieldKey);
  const metrics = [
    { id: '', label: '-- Seleccionar Métrica --' },
    ...(isListed ? [] : [{ id: fieldKey, label: `${form.label || fieldKey} (métrica guardada)` }]),
    ...entries.map(({ k, l }) => ({ id: k, label: l })),
  ];
  // The placeholder and the saved-metric option match no entry, so picking them changes nothing.
  // Switching the domain empties fieldKey but leaves label and type as they were until a new entry
  // is picked here.
  const chooseMetric = (key: string) => {
    const entry = entries.find(({ k }) => k === key);
    if (entry) change({ fieldKey: key, label: entry.l, type: entry.t });
  };

  return (
    <>
      <ButtonChoice
        label="Categoria de Datos"
        choices={DOMAIN_TABS}
        value={form.metricDomain}
        onChange={(metricDomain) => change({ metricDomain, fieldKey: '' })}
      />
      <SelectField
        label="Métrica Principal"
        choices={metrics}
        value={fieldKey}
        onChange={chooseMetric}
      />
      <TextField
        label="Título de la Tarjeta"
        placeholder="Ej: Ventas Totales"
        value={form.label}
        onChange={(label) => change({ label })}
      />
      {!isCycleCard(form) && (
        <TargetField
          label="Meta / Objetivo"
          {...(TARGET_LOOKS.get(form.type) ?? UNITLESS_TARGET)}
          text={form.targetText}
          disabled={isTotalSalesCard(form)}
          onChange={(targetText) => change({ targetText })}
        />
      )}
    </>
  );
}
