import { collection, getDocsFromServer, query, where } from 'firebase/firestore';
import { useState } from 'react';
import { useRead } from '@/controls/useRead';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { db } from '@/core/cloud/cloudClient';
import { readWhereIn } from '@/core/documents/readWhereIn';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import type { ExpenseInput, GastoGeneral } from '@/core/records/expenseRecord';
import { readStoredExpense } from '@/core/records/storedExpense';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { ExpenseAccount } from '@/finance/expenses/accounts/expenseAccounts';
import { type ExpenseAccess, selectableAccountsOf } from '@/finance/expenses/list/expenseAccess';
import { isShownAtTerminal } from '@/finance/expenses/terminal/dayExpenseRules';

const EXPENSES = 'gastos_generales';
const NONE: GastoGeneral[] = [];

interface Reader {
  userId: string;
  access: ExpenseAccess;
  accounts: ExpenseAccount[];
}

async function readDay(day: string, { userId, access, accounts }: Reader): Promise<GastoGeneral[]> {
  const ofDay = where('fecha', '==', day);
  const codes = selectableAccountsOf(accounts, access).map(({ codigo }) => codigo);
  const names = [...access.allowed].filter((entry) => !/^\d{2,12}$/.test(entry));
  const reads = access.restricted
    ? [
        readWhereIn(EXPENSES, 'codigoCuentaContable', codes, { and: [ofDay], fromServer: true }),
        readWhereIn(EXPENSES, 'cuentaContable', names, { and: [ofDay], fromServer: true }),
      ]
    : [getDocsFromServer(query(collection(db, EXPENSES), ofDay)).then(snapshotRecords)];
  const found = (await Promise.all(reads)).flat().map(readStoredExpense);
  const byId = new Map(found.map((expense) => [expense.id, expense]));
  return sortNewestFirst(
    [...byId.values()].filter((expense) => isShownAtTerminal(expense, access, userId)),
    ({ createdAt }) => readTimestampMillis(createdAt),
  );
}

/** The expenses of one day that the user may see: today's at first, then those of the day that was searched for. */
export function useDayExpenses(reader: Reader, accountsLoaded: boolean) {
  const today = useWorkingDate();
  const [search, setSearch] = useState<{ day: string } | null>(null);
  const day = search?.day ?? today;
  const { data, isLoading, failure, retry, change } = useRead(
    reader.userId && accountsLoaded ? `${reader.userId}|${day}` : null,
    async (signal) => {
      const rows = await readDay(day, reader);
      if (search && rows.length === 0 && !signal.aborted) {
        showWarningAlert(`Sin registros el ${day}`);
      }
      return rows;
    },
    {
      refreshOn: [search, reader.accounts],
      onFailure: () => search && showErrorAlert('Error al buscar.'),
    },
  );
  return {
    day,
    rows: data ?? NONE,
    isLoading: isLoading || !accountsLoaded,
    failure,
    retry,
    search: (wanted: string) => setSearch({ day: wanted }),
    /** Shows an expense that was just saved, without a new read. */
    add(expense: ExpenseInput) {
      const row = { ...expense, id: String(Date.now()), createdAt: new Date() };
      if (data && !isLoading) change((rows) => [row, ...rows]);
      else retry();
    },
  };
}

export type DayExpenses = ReturnType<typeof useDayExpenses>;
