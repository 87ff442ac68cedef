import { useState } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { formatDay } from '@/core/formatting/dateFormats';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { distinctTexts } from '@/core/text/trimmedText';
import { countCycleWorkingDays } from '@/kpi/dashboard/payroll/cycleWorkingDays';
import type { PayrollCycle } from '@/kpi/dashboard/payroll/payCycle';
import { RuleDialogFrame } from '@/kpi/dashboard/payroll/rules/RuleDialogFrame';
import styles from './PayrollRules.module.css';

export interface RuleCalendarDialogProps {
  rule: RemuneracionRule;
  cycle: PayrollCycle | null;
  onSave(fields: Partial<RemuneracionRule>): void;
  onClose(): void;
}

export function RuleCalendarDialog({ rule, cycle, onSave, onClose }: RuleCalendarDialogProps) {
  const [includeSaturdays, setIncludeSaturdays] = useState(rule.includeSaturdays ?? true);
  const [excludedDates, setExcludedDates] = useState(distinctTexts(rule.excludedDates ?? []));
  const [picked, setPicked] = useState('');
  const add = () => {
    setExcludedDates(distinctTexts([...excludedDates, picked]));
    setPicked('');
  };

  return (
    <RuleDialogFrame
      title="Configurar Ciclo Comercial"
      saveLabel="Guardar Configuración"
      onSave={() => onSave({ includeSaturdays, excludedDates })}
      onClose={onClose}
    >
      <div className="field">
        <label className="tick">
          <input
            type="checkbox"
            checked={includeSaturdays}
            onChange={({ target }) => setIncludeSaturdays(target.checked)}
          />
          Incluir Sábados
        </label>
        <small>Si se desmarca, los sábados no contarán como día hábil.</small>
      </div>
      <fieldset className="field">
        <legend>Días de Ausencia / Permisos</legend>
        <div className={styles.line}>
          <DatePickerButton value={picked} onChange={setPicked} />
          <button className="btn small" type="button" disabled={!picked} onClick={add}>
            + Agregar
          </button>
        </div>
        <div className={styles.chips}>
          {excludedDates.map((date) => (
            <button
              key={date}
              className="btn small"
              type="button"
              title="Quitar fecha"
              onClick={() => setExcludedDates(excludedDates.filter((other) => other !== date))}
            >
              {formatDay(date)} ×
            </button>
          ))}
        </div>
        {!excludedDates.length && <small>No hay fechas excluidas.</small>}
      </fieldset>
      <p>
        Con esta configuración, el ciclo actual tendrá:{' '}
        <strong>
          {countCycleWorkingDays(cycle?.start, cycle?.end, includeSaturdays, excludedDates)} días
          hábiles
        </strong>
      </p>
    </RuleDialogFrame>
  );
}
