/*
 * Turns a failed Gmail call into a sentence to show and tells whether its code points to an
 * expired authorization. Both work from the callable's error code and accept any thrown value.
 */
import { callableErrorCode } from '@/core/documents/callables';

const CODE_TEXTS = new Map([
  ['not-found', 'La función de Gmail no está desplegada todavía.'],
  [
    'permission-denied',
    'Gmail no autorizó la lectura o tu usuario no tiene permiso para ver gastos.',
  ],
  ['unauthenticated', 'Debes iniciar sesión de nuevo antes de sincronizar Gmail.'],
  ['unavailable', 'No fue posible conectar con Gmail en este momento.'],
  [
    'internal',
    'La función de Gmail falló internamente. Revisa que esté desplegada la versión más reciente.',
  ],
]);

/**
 * Either of the two codes is enough; other codes give false.
 */
export const isGmailAuthExpired = (error: unknown): boolean =>
  ['unauthenticated', 'failed-precondition'].includes(callableErrorCode(error));

/**
 * `Object()` turns null, undefined or a primitive into an object, on which `Reflect.get` can't
 * throw for being given a non-object.
 */
function textOf(error: unknown, field: 'details' | 'message'): string {
  const value: unknown = Reflect.get(Object(error), field);
  return typeof value === 'string' ? value : '';
}

/** The failure's own words; where it has none but its code, a sentence for that code. */
export function gmailSyncErrorMessage(error: unknown): string {
  const code = callableErrorCode(error);
  const message = textOf(error, 'message').replace(/^Firebase:\s*/i, '');
  const text = `${textOf(error, 'details')} ${message}`.trim();
  // Case and underscores are evened out just for this comparison: 'Firebase: INTERNAL' is cut to
  // 'INTERNAL', compared as 'internal' and replaced by the sentence for its code. A text that says
  // more is returned with its own spelling.
  const saysNothing = ['', 'internal', 'internal error', code].includes(
    text.toLowerCase().replaceAll('_', '-'),
  );
  return saysNothing ? (CODE_TEXTS.get(code) ?? 'No fue posible sincronizar Gmail.') : text;
}
