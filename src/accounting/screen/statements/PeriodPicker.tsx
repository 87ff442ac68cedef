/*
 * A select for the accounting period that keeps no state: the parent passes the period shown and
 * receives the chosen id.
 */
import type { PeriodoContable } from '@/accounting/services/accountingRecords';

export interface PeriodPickerProps {
  periods: PeriodoContable[];
  shown: PeriodoContable | undefined;
  onChoose(id: string): void;
  /**
   * Adds the status after the id, with its first underscore turned into a space.
   */
  withStatus?: boolean;
}

export function PeriodPicker({ periods, shown, onChoose, withStatus }: PeriodPickerProps) {
  return (
    <select
      aria-label="Período contable"
      value={shown?.id ?? ''}
      onChange={({ target }) => onChoose(target.value)}
    >
      {periods.length === 0 && <option value="">Todos los períodos</option>}
      {periods.map(({ id, status }) => (
        <option key={id} value={id}>
          {withStatus ? `${id} · ${status.replace('_', ' ')}` : id}
        </option>
      ))}
    </select>
  );
}
