import { useEffect, useRef, useState } from 'react';
import type { Reconciliation } from '@/accounting/screen/control/controlState';
import {
  buildReconciliationText,
  reconciliationResultText,
} from '@/accounting/screen/control/historicalReconciliation';
import { reloadBooks } from '@/accounting/screen/control/useReprocessing';
import type { AccountingScreenBase } from '@/accounting/screen/shell/accountingScreen';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import {
  previewManifestIncomeReconciliation,
  syncAccountingSources,
} from '@/accounting/services/accountingReconciliation';
import type { ReconciliationPreview } from '@/accounting/services/accountingRecords';
import { useAction } from '@/controls/useAction';
import { confirmAction } from '@/core/messages/alertService';

export function useReconciliation(base: AccountingScreenBase): Reconciliation {
  const { companyId } = base;
  const { isBusy, run } = useAction();
  const [phase, setPhase] = useState<Reconciliation['reconciliationPhase']>('');
  const [reconciliationMessage, setMessage] = useState('');
  const tell = (fallback: string) => (error: unknown) => setMessage(failureText(error, fallback));

  // A preview can take long: its question must not turn up on another screen.
  const isScreenOpen = useRef(false);
  useEffect(() => {
    isScreenOpen.current = true;
    return () => {
      isScreenOpen.current = false;
    };
  }, []);

  const synchronize = ({ pedidoIds, compraIds, pagoIds, gastoIds }: ReconciliationPreview) =>
    void run(async () => {
      setPhase('SINCRONIZAR');
      setMessage('Conciliando entregas, facturas de compra y pagos por lotes seguros...');
      const totals = await syncAccountingSources(
        companyId,
        pedidoIds,
        compraIds,
        pagoIds,
        gastoIds,
      );
      setMessage(reconciliationResultText(totals));
      await reloadBooks(base);
    }, tell('No fue posible completar la conciliación histórica.'));

  const reconcileHistory = () =>
    void run(async () => {
      setPhase('PREVISUALIZAR');
      setMessage('Revisando entregas, compras y pagos históricos...');
      const preview = await previewManifestIncomeReconciliation(companyId);
      if (!isScreenOpen.current) return;
      if (preview.pedidosContabilizables === 0) {
        setMessage(
          `No hay entregas contabilizables entre ${preview.fechaInicio} y ${preview.fechaHasta}.`,
        );
        return;
      }
      setMessage(`Vista previa lista: ${preview.comprobantesFaltantes} comprobantes pendientes.`);
      const question = buildReconciliationText(preview);
      confirmAction(
        question,
        () => synchronize(preview),
        undefined,
        'Conciliar histórico contable',
      );
    }, tell('No fue posible revisar el histórico contable.'));

  return { reconciliationPhase: isBusy ? phase : '', reconciliationMessage, reconcileHistory };
}
