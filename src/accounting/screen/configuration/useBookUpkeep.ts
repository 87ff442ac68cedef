import { useEffect, useEffectEvent, useRef } from 'react';
import type { AccountingScreenBase } from '@/accounting/screen/shell/accountingScreen';
import {
  ensureLiabilityAccounts,
  linkExistingExpenses,
} from '@/accounting/services/accountingOperations';

/** Does the work once for each key, when `visit` first names a section; after a failure again on the next visit. */
function useOnceOnVisit(visit: string | null, key: string, work: () => Promise<void>) {
  const doneFor = useRef<string>(null);
  const start = useEffectEvent(work);
  useEffect(() => {
    if (visit === null || doneFor.current === key) return;
    doneFor.current = key;
    start().catch(() => {
      doneFor.current = null;
    });
  }, [visit, key]);
}

/** What the screen sets right by itself, and quietly tries again when it fails. */
export function useBookUpkeep(base: AccountingScreenBase): void {
  const { companyId, capabilities, status, activeSection } = base;

  const links = activeSection === 'CONTROL' && capabilities.canReconcileHistory && companyId;
  useOnceOnVisit(links ? activeSection : null, 'expenses', async () => {
    const { actualizados, pendientes } = await linkExistingExpenses(companyId);
    if (pendientes > 0) {
      base.setConfigurationMessage(
        `${actualizados} gastos vinculados. ${pendientes} cuentas requieren revisión manual.`,
      );
    } else if (actualizados > 0) {
      base.setConfigurationMessage(
        `${actualizados} gastos existentes quedaron vinculados con sus cuentas contables reales.`,
      );
    }
    base.raiseChangeCounter();
  });

  const showsAccounts = activeSection === 'CATALOGO' || activeSection === 'CONTROL';
  const ensures = showsAccounts && status === 'ACTIVA' && capabilities.canManageCatalog;
  useOnceOnVisit(ensures ? activeSection : null, companyId, async () => {
    await ensureLiabilityAccounts(companyId);
    await base.reloadAccounts();
  });
}
