import { useState } from 'react';
import type { PeriodChanges } from '@/accounting/screen/control/controlState';
import type { AccountingScreenBase } from '@/accounting/screen/shell/accountingScreen';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import { changePeriodStatus } from '@/accounting/services/accountingOperations';
import type { AccountingPeriodStatus } from '@/accounting/services/accountingRecords';
import { useAction } from '@/controls/useAction';
import { confirmAction } from '@/core/messages/alertService';

export const periodStatusText = (status: string): string => status.replace('_', ' ');

/** By the status that is asked for. */
const QUESTIONS: Record<AccountingPeriodStatus, { title: string; ask(id: string): string }> = {
  EN_CIERRE: {
    title: 'Iniciar cierre',
    ask: (id) =>
      `¿Iniciar el cierre del período ${id}? Ya no se crearán nuevos borradores en este período.`,
  },
  ABIERTO: { title: 'Reabrir período', ask: (id) => `¿Volver a abrir el período ${id}?` },
  CERRADO: {
    title: 'Cerrar período',
    ask: (id) => `¿Cerrar definitivamente el período ${id}? No podrá reabrirse desde el sistema.`,
  },
};

export function usePeriodChanges({
  companyId,
  reloadPeriods,
}: AccountingScreenBase): PeriodChanges {
  const { isBusy, run } = useAction();
  const [periodMessage, setMessage] = useState('');

  const requestPeriodStatusChange = (periodId: string, target: AccountingPeriodStatus) => {
    const change = async () => {
      setMessage('Actualizando período...');
      const { periodoId, estado } = await changePeriodStatus(companyId, periodId, target);
      setMessage(`Período ${periodoId}: ${periodStatusText(estado)}.`);
      await reloadPeriods();
    };
    const tell = (error: unknown) =>
      setMessage(failureText(error, 'No fue posible cambiar el período.'));
    const { title, ask } = QUESTIONS[target];
    confirmAction(ask(periodId), () => void run(change, tell), undefined, title);
  };

  return { isPeriodChanging: isBusy, periodMessage, requestPeriodStatusChange };
}
