import { useState } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';

/** Keeps the typed text, so that "0.0" can become "0.05". */
export function RateField({ rate, onChange }: { rate: number; onChange(rate: number): void }) {
  const [typed, setTyped] = useState('');
  return (
    <label className="field">
      <span>Interés mensual (%)</span>
      <input
        className="input"
        type="number"
        inputMode="decimal"
        min={0}
        step={0.01}
        value={toFiniteNumber(typed) === rate ? typed : rate || ''}
        onChange={({ target }) => {
          setTyped(target.value);
          onChange(toFiniteNumber(target.value));
        }}
      />
    </label>
  );
}
