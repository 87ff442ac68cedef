/*
 * Edits the list of secondary metrics on a card. The list belongs to the form, and adding,
 * renaming or removing sends a whole new array through change. Local state holds just the
 * catalogue key that waits to be added.
 */
import { useState } from 'react';
import styles from '@/kpi/dashboard/builder/builder.module.css';
import { Group } from '@/kpi/dashboard/builder/builderFields';
import type { CardSectionProps } from '@/kpi/dashboard/card-builder/kpiCardForm';
import { MetricOptions } from '@/kpi/dashboard/card-builder/MetricOptions';
import { metricEntryByKey } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

export function CardSubMetrics({ form: { subMetrics }, change }: CardSectionProps) {
  // Empty means nothing is picked: it matches the first option and keeps the add button disabled.
  const [picked, setPicked] = useState('');
  // Copies label, key and type out of the catalogue, so a later rename touches the card's copy
  // alone. Clearing the pick afterwards returns the select to its first option.
  const add = () => {
    const entry = metricEntryByKey(picked);
    if (!entry) return;
    // The id is the time of adding in milliseconds. Renaming and removing go by it and not by
    // fieldKey, so one metric can stand in the list twice under different names.
    const added = { id: String(Date.now()), label: entry.l, fieldKey: entry.k, type: entry.t };
    change({ subMetrics: [...subMetrics, added] });
    setPicked('');
  };
  const rename = (id: string, label: string) =>
    change({ subMetrics: subMetrics.map((one) => (one.id === id ? { ...one, label } : one)) });

  return (
    <Group label="Métricas Secundarias">
      <div className={styles.row}>
        <select
          aria-label="Métrica secundaria"
          value={picked}
          onChange={({ target }) => setPicked(target.value)}
        >
          <option value="">+ Agregar métrica</option>
          <MetricOptions />
        </select>
        <button
          type="button"
          className="btn small"
          aria-label="Agregar métrica"
          disabled={!picked}
          onClick={add}
        >
          {kpiUiIcons.Plus}
        </button>
      </div>
      {subMetrics.map(({ id, label }, place) => (
        <div key={id} className={styles.row}>
          <b>{place + 1}</b>
          <input
            className="input"
            placeholder="Nombre Métrica"
            value={label}
            onChange={({ target }) => rename(id, target.value)}
          />
          <button
            type="button"
            className="icon-btn"
            title="Eliminar"
            onClick={() => change({ subMetrics: subMetrics.filter((one) => one.id !== id) })}
          >
            {kpiUiIcons.Trash}
          </button>
        </div>
      ))}
      {!subMetrics.length && <p className={styles.note}>Sin métricas extra</p>}
    </Group>
  );
}
