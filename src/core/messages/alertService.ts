import { resolveMessage } from '@/core/messages/messageCatalog';

// Each function takes a message key with its arguments or a plain text.
// There is one dialog: a new message replaces the one on screen, an open question included.

export type AlertType = 'error' | 'warning' | 'success' | 'info';

export interface AlertModalHandle {
  show(message: string, type?: AlertType): void;
  confirm(
    message: string,
    action: () => void | Promise<void>,
    type?: AlertType,
    title?: string,
  ): void;
}

/** Filled while the dialog is mounted. Only `AlertModal` and the functions below use it. */
export const alertModalRef: { current: AlertModalHandle | null } = { current: null };

/** Milliseconds in which a second success notice is dropped. */
export const SUCCESS_PAUSE = 1000;

let lastSuccessAt = Number.NEGATIVE_INFINITY;

/** Title "Oops!". */
export function showErrorAlert(keyOrText: string, args?: readonly unknown[]): void {
  alertModalRef.current?.show(resolveMessage(keyOrText, args), 'error');
}

/** Title "Atención". */
export function showWarningAlert(keyOrText: string, args?: readonly unknown[]): void {
  alertModalRef.current?.show(resolveMessage(keyOrText, args), 'warning');
}

/** Title "¡Listo!"; dropped when the last success notice is less than 1000 ms old. */
export function showSuccessAlert(keyOrText: string, args?: readonly unknown[]): void {
  const now = performance.now();
  if (!alertModalRef.current || now - lastSuccessAt < SUCCESS_PAUSE) return;
  lastSuccessAt = now;
  alertModalRef.current.show(resolveMessage(keyOrText, args), 'success');
}

/**
 * Asks "¿Seguro?" (or `title`) and runs the action only on "Confirmar", after the dialog has closed.
 * Returns at once; the action isn't awaited, so it must catch its own failures.
 */
export function confirmAction(
  keyOrText: string,
  action: () => void | Promise<void>,
  args?: readonly unknown[],
  title?: string,
): void {
  alertModalRef.current?.confirm(resolveMessage(keyOrText, args), action, 'warning', title);
}
