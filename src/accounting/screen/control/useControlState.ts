import { useState } from 'react';
import {
  type ControlFilters,
  type ControlState,
  changeFilters,
} from '@/accounting/screen/control/controlState';
import { useControlExpenses } from '@/accounting/screen/control/useControlExpenses';
import { usePeriodChanges } from '@/accounting/screen/control/usePeriodChanges';
import { useReconciliation } from '@/accounting/screen/control/useReconciliation';
import { useReprocessing } from '@/accounting/screen/control/useReprocessing';
import type { AccountingScreenBase } from '@/accounting/screen/shell/accountingScreen';
import { currentYearStart } from '@/accounting/screen/shell/accountingTexts';
import { useRead } from '@/controls/useRead';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { toTrimmedText } from '@/core/text/trimmedText';
import { listManifestsCached } from '@/dispatch/manifests/manifestServices';

const NO_NUMBERS: ReadonlyMap<string, string> = new Map();

const thisYearsFilters = (): ControlFilters => ({
  tab: 'PERIODOS',
  search: '',
  start: currentYearStart(new Date()),
  end: todayBogotaISODate(),
  page: 1,
  selectedIds: [],
});

/** Read once for the opened screen; after a failure, when the section opens again. */
function useManifestNumbers(isWanted: boolean): ReadonlyMap<string, string> {
  const [numbers, setNumbers] = useState(NO_NUMBERS);
  useRead(isWanted && numbers === NO_NUMBERS ? 'manifests' : null, async () => {
    const manifests = await listManifestsCached();
    setNumbers(
      new Map(
        manifests.map(({ id = '', numeroManifiesto }) => [id, toTrimmedText(numeroManifiesto)]),
      ),
    );
  });
  return numbers;
}

/** Called by the accounting screen alone, so that it outlasts a visit to another section. */
export function useControlState(base: AccountingScreenBase): ControlState {
  const isOpen =
    base.activeSection === 'CONTROL' &&
    base.capabilities.sections.CONTROL &&
    base.status === 'ACTIVA';
  const [filters, setFilters] = useState(thisYearsFilters);
  const expenses = useControlExpenses(base, isOpen);
  const manifestNumbers = useManifestNumbers(isOpen);
  const reprocessing = useReprocessing(base, filters, expenses.expenses, (done) =>
    setFilters((last) => ({
      ...last,
      selectedIds: last.selectedIds.filter((id) => !done.includes(id)),
    })),
  );
  const periodChanges = usePeriodChanges(base);
  const reconciliation = useReconciliation(base);

  return {
    ...filters,
    ...expenses,
    ...reprocessing,
    ...periodChanges,
    ...reconciliation,
    manifestNumbers,
    set: (patch) => setFilters((last) => changeFilters(last, patch)),
  };
}
