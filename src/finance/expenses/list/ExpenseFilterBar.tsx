import { Download } from 'lucide-react';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { CheckFilter } from '@/finance/expenses/list/CheckFilter';
import { expensePeriodRange } from '@/finance/expenses/list/expensePeriod';
import { exportGeneralExpensesCsv } from '@/finance/expenses/list/expensesCsv';
import type { ExpenseList } from '@/finance/expenses/list/useExpenseList';
import styles from './ExpenseFilterBar.module.css';

const PRESETS = [
  ['THIS_MONTH', 'Este Mes'],
  ['LAST_MONTH', 'Mes Anterior'],
  ['THIS_YEAR', 'Este Año'],
] as const;

const ACCOUNT_TEXTS = {
  heading: 'Cuentas contables',
  all: 'Todas las cuentas',
  several: 'cuentas',
  none: 'No hay cuentas disponibles.',
};

const BENEFICIARY_TEXTS = {
  heading: 'Beneficiarios',
  all: 'Todos los beneficiarios',
  several: 'beneficiarios',
  none: 'No hay beneficiarios disponibles.',
};

export function ExpenseFilterBar({ list }: { list: ExpenseList }) {
  const { period, setPeriod, listing } = list;
  return (
    <div className={styles.bar}>
      <div className={styles.presets}>
        {PRESETS.map(([preset, label]) => (
          <button
            key={preset}
            className="btn small"
            type="button"
            aria-pressed={period.preset === preset}
            onClick={() =>
              setPeriod({ preset, ...expensePeriodRange(preset, todayLocalISODate()) })
            }
          >
            {label}
          </button>
        ))}
      </div>
      <DateRangePickerButton
        className={styles.range}
        start={period.start}
        end={period.end}
        buttonLabel="Fecha inicial - Fecha final"
        onChangeStart={(start) => setPeriod((last) => ({ ...last, preset: 'CUSTOM', start }))}
        onChangeEnd={(end) => setPeriod((last) => ({ ...last, preset: 'CUSTOM', end }))}
      />
      <CheckFilter
        texts={ACCOUNT_TEXTS}
        options={listing.accountOptions}
        chosen={listing.accountOptions.filter(({ key }) => list.accountKeys.includes(key))}
        onChange={(chosen) => list.setAccountKeys(chosen.map(({ key }) => key))}
      />
      <CheckFilter
        texts={BENEFICIARY_TEXTS}
        options={listing.beneficiaryOptions}
        chosen={list.beneficiaries}
        onChange={list.setBeneficiaries}
      />
      <button
        className={`btn small ${styles.export}`}
        type="button"
        title="Exportar CSV"
        disabled={list.isLoading || list.error !== ''}
        onClick={() => exportGeneralExpensesCsv(listing.rows)}
      >
        <Download aria-hidden="true" />
      </button>
    </div>
  );
}
