/*
 * Lists the day states with their label, button colour and badge tone, and finds the badge tone
 * for a state as it was stored.
 */
import { toTrimmedText } from '@/core/text/trimmedText';
import { TONES, type Tone } from '@/supervision/reports/tones';

export type DayState = 'CONTROLADO' | 'ENFOQUE COMERCIAL' | 'ALERTA' | 'CRITICO';

export interface DayStateOption {
  value: DayState;
  label: string;
  /** Colour of the chosen button. */
  tone: string;
  badge: Tone;
}

/** State of a supervisor's day, stored as `estadoAnimo` of the daily summary. */
export const DAY_STATES: readonly DayStateOption[] = [
  { value: 'CONTROLADO', label: 'Controlado', tone: '#22c55e', badge: TONES.green },
  { value: 'ENFOQUE COMERCIAL', label: 'Enfoque Comercial', tone: '#3b82f6', badge: TONES.blue },
  { value: 'ALERTA', label: 'Alerta', tone: '#f59e0b', badge: TONES.amber },
  { value: 'CRITICO', label: 'Crítico', tone: '#ef4444', badge: TONES.red },
];

/**
 * Trims and upper-cases before comparing, so " alerta " gets the amber tone. A text that matches
 * no state gets the grey tone with its text colour replaced.
 */
export function dayStateTone(stored: string | undefined): Tone {
  const value = toTrimmedText(stored).toUpperCase();
  return (
    DAY_STATES.find((state) => state.value === value)?.badge ?? { ...TONES.grey, text: '#334155' }
  );
}
