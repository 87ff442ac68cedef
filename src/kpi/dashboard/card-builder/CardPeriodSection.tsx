/*
 * Sets the period a card covers and the days that count as working days within it. The day counts
 * beside the two working weeks are worked out anew on each render from the period, the dates and
 * the exclusions, so both can be compared before choosing. A card on the daily goal key gets a
 * fixed note instead of controls.
 */
import { useId } from 'react';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { workingDaysInPeriod } from '@/core/calendar/workingDays';
import styles from '@/kpi/dashboard/builder/builder.module.css';
import { Group, SelectField, Tick } from '@/kpi/dashboard/builder/builderFields';
import { CustomRangeField } from '@/kpi/dashboard/builder/CustomRangeField';
import { ExcludedDates } from '@/kpi/dashboard/card-builder/ExcludedDates';
import { type CardSectionProps, hasCustomRange } from '@/kpi/dashboard/card-builder/kpiCardForm';

/**
 * MONTH, LAST_MONTH and CUSTOM are also compared by name in the code, so renaming one of these ids
 * means changing those checks too.
 */
const PERIODS = [
  { id: 'DAY', label: 'Hoy' },
  { id: 'WEEK', label: 'Semana Actual' },
  { id: 'MONTH', label: 'Mes Actual' },
  { id: 'LAST_MONTH', label: 'Mes Anterior' },
  { id: 'YEAR', label: 'Año Actual' },
  { id: 'ALL_TIME', label: 'Histórico Global' },
  { id: 'CUSTOM', label: 'Rango Personalizado' },
];

const WORKING_WEEKS = [
  { saturdays: false, label: 'Lunes a Viernes' },
  { saturdays: true, label: 'Lunes a Sabado' },
];

/**
 * Blank strings are how the form writes a missing date.
 */
const NO_RANGE = { customStartDate: '', customEndDate: '' };

export function CardPeriodSection({ form, change }: CardSectionProps) {
  // Both hooks must run before the early return below, since React needs the same hooks in the
  // same order on each render. The id groups the two radios and keeps them apart from those of
  // another mounted section.
  const weekName = useId();
  const today = useWorkingDate();
  if (form.fieldKey === 'meta_diaria') {
    return (
      <Group label="Periodo de Análisis">
        <div className={styles.inset}>
          <b>Métrica sujeta al Ciclo Comercial Global</b>
          <p className={styles.note}>No requiere configuración de periodo manual.</p>
        </div>
      </Group>
    );
  }

  const { period, excludedDates } = form;
  // Dates still in the form count only while the card really has a custom range.
  const { customStartDate, customEndDate } = hasCustomRange(form) ? form : NO_RANGE;
  const daysOf = (saturdays: boolean) =>
    workingDaysInPeriod(period, today, customStartDate, customEndDate, saturdays, excludedDates);
  // Tests the form as it will be after the choice. Going from CUSTOM to MONTH blanks both dates on
  // an ordinary card, while a cycle card keeps them under any period.
  const choosePeriod = (chosen: string) =>
    change({ period: chosen, ...(!hasCustomRange({ ...form, period: chosen }) && NO_RANGE) });

  return (
    <>
      <SelectField
        label="Periodo de Análisis"
        choices={PERIODS}
        value={period}
        onChange={choosePeriod}
      />
      {hasCustomRange(form) && <CustomRangeField form={form} change={change} />}
      {(period === 'MONTH' || period === 'LAST_MONTH') && (
        <Tick
          label='Mostrar progreso "Día X de Y"'
          value={form.showSalesDays}
          onChange={(showSalesDays) => change({ showSalesDays })}
        />
      )}
      <Group label="Jornada Laboral">
        {WORKING_WEEKS.map(({ saturdays, label }) => (
          <label key={label} className={`${styles.choice} ${styles.row}`}>
            <input
              type="radio"
              name={weekName}
              checked={form.includeSaturdays === saturdays}
              onChange={() => change({ includeSaturdays: saturdays })}
            />
            <span className={styles.grows}>{label}</span> <b>{daysOf(saturdays)} dias</b>
          </label>
        ))}
      </Group>
      <ExcludedDates
        label="EXCEPCIONES (FERIADOS/NO LABORALES)"
        dates={excludedDates}
        onChange={(dates) => change({ excludedDates: dates })}
      />
    </>
  );
}
