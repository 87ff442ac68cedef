import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { subscribeGeneralExpensesByDateRange } from '@/core/live/financeLiveLists';
import { useLiveSource } from '@/core/live/useLiveSource';
import { showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { useExpenseAccounts } from '@/finance/expenses/accounts/useExpenseAccounts';
import { subscribeExpensesOfAccounts } from '@/finance/expenses/record/expensesOfAccounts';
import { loadBudgets, recallBudgets, saveBudgetChanges } from '@/finance/planning/budgetService';
import {
  getAccountMonthlyBudget,
  getMonthDateRange,
  isAccountCode,
  parseBudgetAmount,
} from '@/finance/planning/monthlyBudget';

export interface BudgetRow {
  codigo: string;
  nombre: string;
  /** Pesos: what is typed, else what is saved. */
  budget: number;
  /** Undefined until the month's expenses have come. */
  spent: number | undefined;
}

/** Pesos by account code; of all accounts without `codes`. Undefined until the month's expenses have come. */
function useMonthSpend(
  month: string,
  codes: readonly string[] | undefined,
): Map<string, number> | undefined {
  const live = useLiveSource<GastoGeneral[]>(`${month}|${codes ?? 'all'}`, (onData, onError) => {
    const range = getMonthDateRange(month);
    const fail = (error: unknown) => {
      console.warn('[Presupuesto] No fue posible calcular el consumo mensual.', error);
      onError(error);
    };
    if (!range) return () => {};
    return codes
      ? subscribeExpensesOfAccounts(codes, range, onData, fail)
      : subscribeGeneralExpensesByDateRange(range.start, range.end, onData, fail);
  });
  if (!live.isCurrent || !live.data) return undefined;
  const spent = new Map<string, number>();
  for (const { codigoCuentaContable, monto } of live.data) {
    const code = toTrimmedText(codigoCuentaContable);
    spent.set(code, (spent.get(code) ?? 0) + parseBudgetAmount(monto));
  }
  return spent;
}

export function useMonthlyBudget(nit: string) {
  const {
    has,
    canViewAllExpenseAccounts: seesAll,
    allowedExpenseAccounts: allowed,
  } = usePermissions();
  const { accounts, isLoaded: hasAccounts } = useExpenseAccounts(nit);
  const [month, setMonth] = useState(() => todayLocalISODate().slice(0, 7));
  const [localCopy] = useState(recallBudgets);
  const [saved, setSaved] = useState<typeof localCopy | null>(null);
  const read = useRead(nit, loadBudgets, {
    onFailure: (error) =>
      console.error('[Presupuesto] No fue posible cargar los presupuestos guardados.', error),
  });
  const [typed, setTyped] = useState<Record<string, number>>({});
  const [isEditing, setIsEditing] = useState(false);
  const { isBusy, run } = useAction();

  const budgets = saved ?? read.data ?? localCopy;
  const savedAmountOf = (code: string) => getAccountMonthlyBudget(budgets, month, code).monto;
  const known = accounts.filter(
    ({ codigo, nombre }) => seesAll || allowed.has(codigo) || allowed.has(nombre),
  );
  const unknown = Object.keys(budgets[month] ?? {})
    .filter(
      (code) =>
        isAccountCode(code) &&
        (seesAll || allowed.has(code)) &&
        !known.some(({ codigo }) => codigo === code),
    )
    .map((codigo) => ({ codigo, nombre: 'Cuenta pendiente de cargar' }));
  const shown = [...known, ...unknown];
  const spent = useMonthSpend(month, seesAll ? undefined : shown.map(({ codigo }) => codigo));
  const rows = shown.map(
    ({ codigo, nombre }): BudgetRow => ({
      codigo,
      nombre,
      budget: typed[codigo] ?? savedAmountOf(codigo),
      spent: spent && (spent.get(codigo) ?? 0),
    }),
  );

  const mayEdit = has('gastos:gestionar_presupuesto');
  const isLoaded = hasAccounts && !read.isLoading;
  const canSave = mayEdit && isLoaded && isEditing && !isBusy;
  const store = async () => {
    const changes = Object.entries(typed).filter(
      ([code, amount]) => amount !== savedAmountOf(code),
    );
    setSaved(await saveBudgetChanges(month, Object.fromEntries(changes)));
    setTyped({});
    setIsEditing(false);
    showSuccessAlert('Presupuesto guardado.');
  };

  return {
    month,
    rows,
    isLoaded,
    isEditing,
    isBusy,
    canSave,
    type: (code: string, amount: number) => setTyped((last) => ({ ...last, [code]: amount })),
    showMonthOf(day: string) {
      if (!day || day.startsWith(month)) return;
      setMonth(day.slice(0, 7));
      setTyped({});
    },
    edit: () =>
      mayEdit
        ? setIsEditing(true)
        : showWarningAlert('No tienes permiso para editar presupuestos.'),
    save() {
      if (canSave) run(store, 'No se pudo guardar el presupuesto.');
    },
  };
}
