import { useState } from 'react';
import {
  applyChange,
  type ChartChange,
  findChangeProblem,
  trimChange,
} from '@/accounting/screen/chart/chartChanges';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import {
  createSubaccount,
  updateAccountColor,
  updateAccountName,
} from '@/accounting/services/accountingOperations';
import type { CuentaContable } from '@/accounting/services/accountingRecords';
import { useAction } from '@/controls/useAction';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';

export interface ChartHost {
  cuentas: CuentaContable[];
  companyId: string;
  /** After a change of the live chart; the host reads it again. */
  onCambio?(): void;
  /** Given while the chart isn't installed yet: it stores the whole list, changed from the one that is stored now. */
  onGuardarBorrador?(toChanged: (cuentas: CuentaContable[]) => CuentaContable[]): Promise<void>;
}

const OUTCOMES = {
  subaccount: ['Subcuenta creada correctamente.', 'No fue posible crear la subcuenta.'],
  name: [
    'Nombre de la cuenta actualizado sin cambiar su código.',
    'No fue posible actualizar el nombre.',
  ],
  color: ['Color de la cuenta actualizado.', 'No fue posible actualizar el color.'],
} as const;

function storeChange(change: ChartChange, { companyId, onGuardarBorrador }: ChartHost) {
  if (onGuardarBorrador) {
    return onGuardarBorrador((cuentas) => {
      const problem = findChangeProblem(change, cuentas);
      if (problem) throw new Error(problem);
      return applyChange(change, cuentas, companyId);
    });
  }
  if (change.kind === 'subaccount') return createSubaccount(companyId, change.draft);
  const update = change.kind === 'name' ? updateAccountName : updateAccountColor;
  return update(companyId, change.account.id, change.value);
}

/** The one form that is open above the chart. */
export function useChartForm(host: ChartHost, onCreatedUnder: (parentId: string) => void) {
  const [form, setForm] = useState<ChartChange | null>(null);
  const { isBusy, run } = useAction();

  const submit = () => {
    if (!form) return;
    const change = trimChange(form);
    const problem = findChangeProblem(change, host.cuentas);
    if (problem) return showWarningAlert(problem);
    const [success, failure] = OUTCOMES[change.kind];
    const work = async () => {
      await storeChange(change, host);
      if (change.kind === 'subaccount') onCreatedUnder(change.account.id);
      setForm(null);
      showSuccessAlert(success);
      host.onCambio?.();
    };
    void run(work, (error) => showErrorAlert(failureText(error, failure)));
  };

  return { form, setForm, isBusy, submit };
}
