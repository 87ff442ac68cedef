import { useState } from 'react';
import type { CompanyConfigurationState } from '@/accounting/screen/configuration/companyConfiguration';
import { useBookUpkeep } from '@/accounting/screen/configuration/useBookUpkeep';
import type { AccountingScreenBase } from '@/accounting/screen/shell/accountingScreen';
import { currentYearStart, failureText } from '@/accounting/screen/shell/accountingTexts';
import {
  activateAccounting,
  getDraftChartOfAccounts,
  saveDraftChartOfAccounts,
  setAutomaticPaymentAccount,
} from '@/accounting/services/accountingOperations';
import type { CuentaContable, PaymentAccountCode } from '@/accounting/services/accountingRecords';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';
import {
  type AccountingActivation,
  buildAccountingActivation,
} from '@/accounting/services/companyActivation';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { confirmAction } from '@/core/messages/alertService';

export const PAYMENT_ACCOUNT_NAMES = { 1105: 'Caja', 1110: 'Bancos' };

/** The base chart is the same for every start date. */
const baseChartOf = (companyId: string) =>
  buildAccountingSetup(companyId || 'vista-previa', '2000-01-01').cuentas;

function useChartToInstall({
  companyId,
  capabilities,
  status,
  loadingStatus,
}: AccountingScreenBase) {
  const isWanted =
    capabilities.canManageCatalog && companyId && !loadingStatus && status !== 'ACTIVA';
  const { data, isLoading, change } = useRead(isWanted ? companyId : null, () =>
    getDraftChartOfAccounts(companyId).catch((): CuentaContable[] => []),
  );
  /** As it is stored now: a colleague may have changed it since it was shown. */
  const readChartToInstall = async () => {
    const stored = isWanted ? await getDraftChartOfAccounts(companyId) : [];
    return stored.length > 0 ? stored : baseChartOf(companyId);
  };
  const changeDraftChart = async (toChanged: (accounts: CuentaContable[]) => CuentaContable[]) => {
    const changed = toChanged(await readChartToInstall());
    const stored = await saveDraftChartOfAccounts(companyId, changed);
    change(() => stored ?? []);
  };
  return {
    chartToInstall: data?.length ? data : baseChartOf(companyId),
    readChartToInstall,
    loadingDraftChart: isLoading,
    changeDraftChart,
  };
}

function useActivation(base: AccountingScreenBase, readChart: () => Promise<CuentaContable[]>) {
  const { companyName, nit, props, markActive, setScreenMessage } = base;
  const [startDate, setStartDate] = useState(() => currentYearStart(new Date()));
  const { isBusy, run } = useAction();
  const tell = (error: unknown) =>
    setScreenMessage(failureText(error, 'No fue posible activar la empresa contable.'));

  const activate = async ({ empresa, configuracion }: AccountingActivation) => {
    const cuentas = (await readChart()).map((account) => ({ ...account, companyId: empresa.id }));
    const { estado } = await activateAccounting(empresa, { ...configuracion, cuentas });
    markActive();
    setScreenMessage(
      estado === 'YA_CONFIGURADA'
        ? 'La empresa ya estaba configurada correctamente. No se duplicaron cuentas ni períodos.'
        : 'Contabilidad inicializada. Las nuevas operaciones se convertirán automáticamente en borradores.',
    );
  };

  const initializeAccounting = () => {
    setScreenMessage('');
    try {
      const activation = buildAccountingActivation({
        nombreEmpresa: companyName,
        nit,
        marco: 'GRUPO_3',
        fechaInicio: startDate,
        propietarioId: props.usuarioId,
        revisionContadorConfirmada: true,
      });
      confirmAction(
        `¿Inicializar la contabilidad de ${companyName} desde ${startDate}? No se importarán movimientos anteriores.`,
        () => void run(() => activate(activation), tell),
        undefined,
        'Inicializar contabilidad',
      );
    } catch (error) {
      tell(error);
    }
  };

  return { startDate, setStartDate, initialising: isBusy, initializeAccounting };
}

function usePaymentAccount({
  companyId,
  storedPaymentAccount,
  setConfigurationMessage,
}: AccountingScreenBase) {
  const [chosen, setPaymentAccount] = useState<'' | PaymentAccountCode>('');
  const { isBusy, run } = useAction();
  const paymentAccount = chosen || storedPaymentAccount;

  const save = async () => {
    if (!paymentAccount) return;
    setConfigurationMessage('');
    await setAutomaticPaymentAccount(companyId, paymentAccount);
    setConfigurationMessage(
      `Los gastos y pagos usarán ${PAYMENT_ACCOUNT_NAMES[paymentAccount]}. Reprocesa las incidencias pendientes.`,
    );
  };
  const savePaymentAccount = async () => {
    await run(save, (error) =>
      setConfigurationMessage(failureText(error, 'No fue posible guardar la cuenta de pago.')),
    );
  };

  return { paymentAccount, setPaymentAccount, savingPaymentAccount: isBusy, savePaymentAccount };
}

/** Called by the accounting screen alone. Also links existing expenses and adds the accounts that debts need. */
export function useCompanyConfiguration(base: AccountingScreenBase): CompanyConfigurationState {
  useBookUpkeep(base);
  const { readChartToInstall, ...chart } = useChartToInstall(base);
  const activation = useActivation(base, readChartToInstall);
  const payment = usePaymentAccount(base);
  return { ...chart, ...activation, ...payment };
}
