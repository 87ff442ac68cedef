import { callableErrorCode } from '@/core/documents/callables';
import { getErrorText } from '@/core/messages/errorText';
import type { PaymentAnswer } from '@/finance/planning/obligationService';

const NO_RIGHT = 'permission-denied';

const PAYMENT_REFUSALS = {
  CUENTA_CONTABLE_REQUERIDA:
    'Este pago antiguo no tiene una cuenta contable válida. Edítelo, seleccione la cuenta y vuelva a registrar el pago.',
  PAGO_NO_EXISTE: 'El pago programado ya no existe.',
  PAGO_SIN_SALDO: 'El pago ya no tiene saldo pendiente.',
  SALDO_CAMBIO: 'El saldo cambió mientras registraba el pago. Revise el valor e intente de nuevo.',
  [NO_RIGHT]: 'No tiene permiso para registrar el gasto en esta cuenta contable.',
};

const messageOf = (error: unknown) => (error instanceof Error ? error.message.trim() : '');

export function saveFailureText(error: unknown): string {
  if (messageOf(error).includes('NIT')) {
    return 'No se encontró la empresa contable activa. Recargue la vista e intente nuevamente.';
  }
  return messageOf(error) ? getErrorText(error) : 'Error al guardar el pago.';
}

/** Somebody else paid on it, or changed it, meanwhile. */
export const isBalanceChange = (error: unknown): boolean =>
  messageOf(error).includes('SALDO_CAMBIO');

export function paymentFailureText(error: unknown): string {
  const said = `${messageOf(error)} ${callableErrorCode(error)}`;
  const known = Object.entries(PAYMENT_REFUSALS).find(([mark]) => said.includes(mark));
  if (known) return known[1];
  return messageOf(error)
    ? getErrorText(error)
    : 'No se pudo registrar el pago. No se guardó ningún cambio.';
}

export function paymentSuccessText({ estado, borradorContable }: PaymentAnswer): string {
  if (estado !== 'PAGADO') return 'Abono registrado. El saldo pendiente fue actualizado.';
  return borradorContable
    ? 'Pago registrado. El borrador contable quedó listo para revisión.'
    : 'Pago registrado correctamente.';
}
