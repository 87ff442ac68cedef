import { useState } from 'react';
import { companyIdFromNit } from '@/accounting/services/companyActivation';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { useLiveForm } from '@/controls/useLiveForm';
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
  toObligationPayload,
} from '@/finance/planning/obligationForm';
import { changeObligation, scheduleObligation } from '@/finance/planning/obligationService';
import { saveFailureText } from '@/finance/planning/obligationTexts';

const NO_ACCOUNTS: ObligationAccounts = { gastos: [], pasivos: [] };

export type ObligationFormState = ReturnType<typeof useObligationForm>;

/** What was taken into the form, once. */
const openWith = (payment: PagoProgramado | null) => ({
  blank: newScheduledPaymentForm(),
  payment,
});

/** `payments` is the live list: what is repaid meanwhile counts in the form too. */
export function useObligationForm(
  nit: string,
  userId: string,
  payments: readonly PagoProgramado[],
) {
  const awaitsNit = useIsAwaited('settings');
  const chart = useRead(awaitsNit ? null : nit, () => loadObligationAccounts(nit)).data;
  const accounts = chart ?? NO_ACCOUNTS;
  const [opening, setOpening] = useState(() => openWith(null));
  const edited = payments.find(({ id }) => id === opening.payment?.id) ?? opening.payment;
  const live = useLiveForm(
    edited ? draftOfPayment(edited, accountsFor(edited, accounts)) : opening.blank,
    opening,
  );
  const { form: typed, edit: change } = live;
  const attempt = useAttemptId();
  const { isBusy, run } = useAction();

  const options = accountsFor(typed, accounts);
  // An older record without an account gets none that nobody chose.
  const usual = edited ? '' : fieldsOfKind(typed.tipoObligacion, accounts).codigoCuentaContable;
  const draft = { ...typed, codigoCuentaContable: typed.codigoCuentaContable || usual || '' };
  const account = options.find(({ codigo }) => codigo === draft.codigoCuentaContable);

  const open = (payment: PagoProgramado | null) => {
    setOpening(openWith(payment));
    attempt.settle();
  };
  const send = async (accountName: string) => {
    const pago = toObligationPayload(draft, companyIdFromNit(nit), accountName);
    const requestId = `${userId}-${attempt.take([edited?.id, pago])}`;
    const told = await (edited
      ? changeObligation(edited, pago, requestId)
      : scheduleObligation(pago, requestId));
    open(null);
    showSuccessAlert(told);
  };

  return {
    draft,
    options,
    account,
    editedId: edited?.id,
    /** The account is still to come. */
    isLoading: !chart,
    isBusy,
    change,
    reset: () => open(null),
    changeKind: (kind: ObligationKind) => change(fieldsOfKind(kind, accounts)),
    edit: open,
    save() {
      const fault = findObligationFault(draft, account !== undefined);
      if (fault || !account) showErrorAlert(fault);
      else if (!live.isOvertaken())
        run(
          () => send(account.nombre),
          (error) => showErrorAlert(saveFailureText(error)),
        );
    },
  };
}
