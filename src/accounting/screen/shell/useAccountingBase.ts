/*
 * Gathers the state that the accounting sections share: company, open section, messages and ledger
 * lists. Control runs one way: permissions decide which reads are needed, the `nit` gives the
 * company id, the id gives the status, and only the id of an active company reaches the hooks that
 * load the lists. In all other cases they get the id "", for which they read nothing. Failures of
 * the status and the lists are merged into one text and one retry.
 */
import { useState } from 'react';
import type {
  AccountingScreenBase,
  AccountingViewProps,
} from '@/accounting/screen/shell/accountingScreen';
import { ACCOUNTING_SECTIONS } from '@/accounting/screen/shell/accountingSections';
import { useCompanyStatus } from '@/accounting/screen/shell/useCompanyStatus';
import { useIncidents } from '@/accounting/screen/shell/useIncidents';
import { useLedgerList } from '@/accounting/screen/shell/useLedgerList';
import { useLiveVouchers } from '@/accounting/screen/shell/useLiveVouchers';
import {
  listAccountingPeriods,
  listAccountingPeriodsCached,
  listAccounts,
  listAccountsCached,
} from '@/accounting/services/accountingReads';
import { companyIdOrNone } from '@/accounting/services/companyActivation';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import {
  type AccountingCapabilities,
  getAccountingCapabilities,
} from '@/core/permissions/accountingCapabilities';
import { usePermissions } from '@/core/permissions/usePermissions';

/** Only what some open section shows is read. */
function neededReads({ sections }: AccountingCapabilities) {
  // Each need takes in the one before it. With AUXILIARES as the only open section, vouchers,
  // accounts and status are read, but neither periods nor incidents.
  const incidents = sections.RESUMEN || sections.CONTROL;
  const periods = incidents || sections.ESTADOS || sections.MOVIMIENTOS;
  const vouchers = periods || sections.AUXILIARES;
  const accounts = vouchers || sections.CATALOGO;
  return { incidents, periods, vouchers, accounts, status: accounts || sections.CONFIGURACION };
}

/** A text of the settings that can be typed over; a change of the settings replaces it. */
function useEditedText(given: string) {
  // The text is kept along with the setting it started from, because the comparison below must be
  // with that setting: comparing with the typed text would undo every keystroke.
  const [edit, setEdit] = useState({ given, text: given });
  // Setting state while rendering makes React render again at once, so the outdated text is never
  // painted.
  if (edit.given !== given) setEdit({ given, text: given });
  return [edit.text, (text: string) => setEdit({ given, text })] as const;
}

/** The company, the open section and the lists that all sections share. */
export function useAccountingBase(props: AccountingViewProps): AccountingScreenBase {
  const { permissions } = usePermissions();
  const capabilities = getAccountingCapabilities(permissions);
  const [companyName, setCompanyName] = useEditedText(props.nombreEmpresa);
  const [nit, setNit] = useEditedText(props.nit);
  // Worked out on the first render only: the first permitted section in the order of the bar, or
  // RESUMEN when none is permitted.
  const [activeSection, openSection] = useState(
    () => ACCOUNTING_SECTIONS.find(({ id }) => capabilities.sections[id])?.id ?? 'RESUMEN',
  );
  const [changeCounter, setChangeCounter] = useState(0);
  const [screenMessage, setScreenMessage] = useState('');
  const [configurationMessage, setConfigurationMessage] = useState('');

  const companyId = companyIdOrNone(nit);
  // While the settings are on their way, a missing id means "not known yet" rather than "no
  // company", so it counts as loading.
  const awaitsCompany = useIsAwaited('settings') && !companyId;
  const needs = neededReads(capabilities);
  const company = useCompanyStatus(needs.status ? companyId : '');
  // Holds the lists back until the status is ACTIVA. When `markActive` changes the status, the id
  // passes through here and the reads start by themselves.
  const activeId = company.status === 'ACTIVA' ? companyId : '';
  const vouchers = useLiveVouchers(needs.vouchers ? activeId : '');
  const periods = useLedgerList(
    needs.periods ? activeId : '',
    listAccountingPeriodsCached,
    listAccountingPeriods,
  );
  const accounts = useLedgerList(needs.accounts ? activeId : '', listAccountsCached, listAccounts);
  const incidents = useIncidents(needs.incidents ? activeId : '', activeSection);
  // Incidents are left out, since they tell their failure through `incidentsState`. The order
  // counts: `loadFailure` shows the first failure, so that of the company goes before those of the
  // lists.
  const failed = [company, vouchers, periods, accounts].filter(({ failure }) => failure);

  return {
    props,
    companyId,
    companyName,
    setCompanyName,
    nit,
    setNit,
    capabilities,
    status: company.status,
    markActive: company.markActive,
    loadingStatus: company.isLoading || awaitsCompany,
    storedPaymentAccount: company.paymentAccount ?? '',
    comprobantes: vouchers.list,
    loadingVouchers: vouchers.isLoading,
    periodos: periods.list,
    cuentas: accounts.list,
    booksReady: vouchers.isReady && periods.isReady && accounts.isReady,
    loadFailure: failed[0]?.failure ?? '',
    // Asks again only for what failed; what has arrived isn't read a second time.
    retryLoading() {
      for (const { retry } of failed) retry();
    },
    incidencias: incidents.list,
    incidentsState: incidents.state,
    openIncidentCount: incidents.openCount,
    reloadVouchers: vouchers.reload,
    reloadPeriods: periods.reload,
    reloadAccounts: accounts.reload,
    reloadIncidents: incidents.reload,
    activeSection,
    openSection,
    changeCounter,
    // The updater form makes two calls before the next render count as two.
    raiseChangeCounter: () => setChangeCounter((count) => count + 1),
    screenMessage,
    setScreenMessage,
    configurationMessage,
    setConfigurationMessage,
  };
}
