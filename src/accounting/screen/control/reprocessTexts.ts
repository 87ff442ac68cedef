import type { OperationKind } from '@/accounting/screen/control/controlState';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import type { ReprocessResult } from '@/accounting/services/accountingOperations';

const friendlyPaymentAccountMessage = (text: string): string =>
  /caja o bancos|cuenta_pago|salen de caja/i.test(text) ? 'Configura Caja o Bancos' : text;

const PAID_OPERATION = {
  processed: 'Borrador listo para contabilizar',
  unchanged: 'El borrador ya está actualizado',
  reword: friendlyPaymentAccountMessage,
};

const TEXTS = {
  COMPRA: PAID_OPERATION,
  GASTO: PAID_OPERATION,
  PEDIDO: {
    processed: 'Borradores actualizados',
    unchanged: 'Sin cambios pendientes',
    reword: (text: string) => text,
  },
};

/** Why the operation is among the incidents; "" when it came out clean. */
export const incidentTextOf = ({ estado, error }: ReprocessResult): string =>
  estado === 'CON_INCIDENCIA' ? error?.message || 'La operación quedó en incidencias.' : '';

export function reprocessResultText(kind: OperationKind, result: ReprocessResult): string {
  const { processed, unchanged, reword } = TEXTS[kind];
  return reword(incidentTextOf(result)) || (result.estado === 'PROCESADO' ? processed : unchanged);
}

export const reprocessFailureText = (kind: OperationKind, error: unknown): string =>
  TEXTS[kind].reword(failureText(error, 'No se pudo sincronizar'));
