/*
 * Offers a list of named periods and, for the custom one, two date buttons. It holds no state:
 * each change reaches the parent as a complete new period.
 */
import { ChoiceField } from '@/controls/ChoiceField';
import { DatePickerButton } from '@/controls/DatePickerButton';
import type { PeriodChoice } from '@/finance/profitability/summaryPeriod';
import shared from '@/finance/shared/finance.module.css';

/**
 * The keys are stored as `period.preset`; the texts are what the user reads.
 */
const PRESETS = {
  THIS_MONTH: 'Mes actual',
  LAST_MONTH: 'Mes anterior',
  LAST_3_MONTHS: 'Últimos 3 meses',
  LAST_6_MONTHS: 'Últimos 6 meses',
  LAST_12_MONTHS: 'Último año',
  CUSTOM: 'Personalizado',
};

export interface PeriodSelectorProps {
  label: string;
  period: PeriodChoice;
  onChange(period: PeriodChoice): void;
}

/**
 * Each handler copies the current period and replaces one field. Custom dates thus survive a
 * switch to another preset and are back when 'CUSTOM' is chosen again. The order of the two dates
 * isn't checked here.
 */
export function PeriodSelector({ label, period, onChange }: PeriodSelectorProps) {
  return (
    <div className={shared.tools}>
      <ChoiceField
        label={label}
        isBare
        choices={PRESETS}
        value={period.preset}
        onChange={(preset) => onChange({ ...period, preset })}
      />
      {period.preset === 'CUSTOM' && (
        <div className={shared.tools}>
          <DatePickerButton
            buttonLabel="Inicio"
            value={period.customStart}
            onChange={(customStart) => onChange({ ...period, customStart })}
          />
          -
          <DatePickerButton
            buttonLabel="Final"
            value={period.customEnd}
            onChange={(customEnd) => onChange({ ...period, customEnd })}
          />
        </div>
      )}
    </div>
  );
}
