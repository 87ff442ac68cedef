import { useState } from 'react';
import { companyIdFromNit } from '@/accounting/services/companyActivation';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { useRead } from '@/controls/useRead';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { ObligationKind, PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import { loadObligationAccounts } from '@/finance/planning/obligationAccounts';
import {
  accountsFor,
  draftOfPayment,
  fieldsOfKind,
  findObligationFault,
  newScheduledPaymentForm,
  type ObligationAccounts,
  type ObligationDraft,
  toObligationPayload,
} from '@/finance/planning/obligationForm';
import { changeObligation, scheduleObligation } from '@/finance/planning/obligationService';
import { saveFailureText } from '@/finance/planning/obligationTexts';

const NO_ACCOUNTS: ObligationAccounts = { gastos: [], pasivos: [] };

export type ObligationFormState = ReturnType<typeof useObligationForm>;

export function useObligationForm(nit: string, userId: string) {
  const accounts = useRead(nit, () => loadObligationAccounts(nit)).data ?? NO_ACCOUNTS;
  const [typed, setTyped] = useState(() => newScheduledPaymentForm());
  const [edited, setEdited] = useState<PagoProgramado | null>(null);
  const attempt = useAttemptId();
  const { isBusy, run } = useAction();

  const options = accountsFor(typed, accounts);
  // An older record without an account gets none that nobody chose.
  const usual = edited ? '' : fieldsOfKind(typed.tipoObligacion, accounts).codigoCuentaContable;
  const draft = { ...typed, codigoCuentaContable: typed.codigoCuentaContable || usual || '' };
  const account = options.find(({ codigo }) => codigo === draft.codigoCuentaContable);

  const change = (fields: Partial<ObligationDraft>) => setTyped((last) => ({ ...last, ...fields }));
  const reset = () => {
    setTyped(newScheduledPaymentForm());
    setEdited(null);
    attempt.settle();
  };
  const send = async (accountName: string) => {
    const pago = toObligationPayload(draft, companyIdFromNit(nit), accountName);
    const requestId = `${userId}-${attempt.take([edited?.id, pago])}`;
    const told = await (edited
      ? changeObligation(edited, pago, requestId)
      : scheduleObligation(pago, requestId));
    reset();
    showSuccessAlert(told);
  };

  return {
    draft,
    options,
    account,
    editedId: edited?.id,
    isBusy,
    change,
    reset,
    changeKind: (kind: ObligationKind) => change(fieldsOfKind(kind, accounts)),
    edit(payment: PagoProgramado) {
      setTyped(draftOfPayment(payment, accountsFor(payment, accounts)));
      setEdited(payment);
      attempt.settle();
    },
    save() {
      const fault = findObligationFault(draft, account !== undefined);
      if (fault || !account) showErrorAlert(fault);
      else
        run(
          () => send(account.nombre),
          (error) => showErrorAlert(saveFailureText(error)),
        );
    },
  };
}
