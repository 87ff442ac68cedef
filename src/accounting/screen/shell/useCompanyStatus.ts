/*
 * Finds out whether a company's books are active and remembers a yes for the life of the tab. When
 * the tab has that flag, ACTIVA shows at once while the company is read, and the answer then
 * confirms or corrects both the status and the flag. An activation reported through `markActive`
 * takes precedence over whatever was read.
 */
import { useState } from 'react';
import type { CompanyAccountingStatus } from '@/accounting/screen/shell/accountingScreen';
import { getAccountingCompany } from '@/accounting/services/accountingReads';
import type { PaymentAccountCode } from '@/accounting/services/accountingRecords';
import { useRead } from '@/controls/useRead';
import { readTabItem, removeTabItem, writeTabItem } from '@/core/storage/tabStorage';

interface CompanyState {
  status: CompanyAccountingStatus;
  paymentAccount?: PaymentAccountCode;
}

/** Holds "1" in a tab that knows the company's books to be active, so that they open without waiting. */
const activeCompanyFlagKey = (companyId: string) => `contabilidad:empresa-activa:${companyId}`;

async function readCompanyState(
  companyId: string,
  signal: AbortSignal,
  showMeanwhile: (state: CompanyState) => void,
): Promise<CompanyState> {
  const flag = activeCompanyFlagKey(companyId);
  if (readTabItem(flag) === '1') showMeanwhile({ status: 'ACTIVA' });
  const company = await getAccountingCompany(companyId);
  // An aborted read ends here, before it can set or clear the flag.
  signal.throwIfAborted();
  const paymentAccount = company?.automatizacionContable?.cuentaPagoEgresos;
  if (company?.configuracionContable) {
    writeTabItem(flag, '1');
    return { status: 'ACTIVA', paymentAccount };
  }
  // Otherwise the next visit would again begin by showing the books as active.
  removeTabItem(flag);
  // A company without `configuracionContable` is PENDIENTE_PLAN; no company at all is
  // SIN_CONFIGURAR.
  return { status: company ? 'PENDIENTE_PLAN' : 'SIN_CONFIGURAR', paymentAccount };
}

/** Whether the company keeps books; reads nothing for the id "". */
export function useCompanyStatus(companyId: string) {
  // Kept as an id and not as a boolean, so that it lapses when another company is shown. It starts
  // as null because "" would match the empty id and make it active.
  const [activatedId, setActivatedId] = useState<string | null>(null);
  const { data, isLoading, failure, retry } = useRead<CompanyState>(
    companyId || null,
    (signal, showMeanwhile) => readCompanyState(companyId, signal, showMeanwhile),
  );
  const status: CompanyAccountingStatus =
    activatedId === companyId ? 'ACTIVA' : (data?.status ?? 'DESCONOCIDA');
  // Loading and failure are told only while the status is unknown; once there is one, neither may
  // hide it.
  return {
    status,
    isLoading: isLoading && status === 'DESCONOCIDA',
    paymentAccount: data?.paymentAccount,
    failure: status === 'DESCONOCIDA' ? failure : '',
    retry,
    markActive: () => setActivatedId(companyId),
  };
}
