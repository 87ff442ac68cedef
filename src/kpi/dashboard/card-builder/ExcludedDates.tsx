/*
 * Edits a list of days that are left out of a count. The caller owns the list; the date in the
 * picker stays local until it is added.
 */
import { useState } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { formatDay } from '@/core/formatting/dateFormats';
import styles from '@/kpi/dashboard/builder/builder.module.css';
import { Group } from '@/kpi/dashboard/builder/builderFields';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

export interface ExcludedDatesProps {
  label: string;
  /** YYYY-MM-DD, in the order in which they were added. */
  dates: readonly string[];
  /**
   * Receives the complete new list, not the date that was added or removed.
   */
  onChange(dates: string[]): void;
}

export function ExcludedDates({ label, dates, onChange }: ExcludedDatesProps) {
  const [picked, setPicked] = useState('');
  // An empty pick or a date already in the list sends nothing, but the picker is cleared either
  // way.
  const add = () => {
    if (picked && !dates.includes(picked)) onChange([...dates, picked]);
    setPicked('');
  };
  // A list that arrives with duplicates is shown once per date, which keeps the keys unique, and
  // removing a date drops all its copies.
  return (
    <Group label={label}>
      <div className={styles.row}>
        <DatePickerButton className={styles.grows} fullWidth value={picked} onChange={setPicked} />
        <button type="button" className="btn small" aria-label="Agregar fecha" onClick={add}>
          {kpiUiIcons.Plus}
        </button>
      </div>
      {dates.length > 0 && (
        <div className={styles.chips}>
          {[...new Set(dates)].map((date) => (
            <button
              key={date}
              type="button"
              className={styles.choice}
              title="Quitar fecha"
              onClick={() => onChange(dates.filter((other) => other !== date))}
            >
              {formatDay(date)} ×
            </button>
          ))}
        </div>
      )}
    </Group>
  );
}
