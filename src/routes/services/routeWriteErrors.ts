import { toTrimmedText } from '@/core/text/trimmedText';

const TOO_LARGE = /maximum (?:allowed )?size|too large|longer than/;

const lowerCaseField = (error: unknown, field: 'code' | 'message') =>
  toTrimmedText(Reflect.get(Object(error), field)).toLowerCase();

/** Spanish sentence for a failed database write. */
export function describeRouteWriteError(error: unknown): string {
  const code = lowerCaseField(error, 'code');
  if (code.includes('permission-denied')) {
    return 'El usuario actual no tiene permiso para publicar rutas. Revise los permisos de crear/editar visitas.';
  }
  // The database calls a document that is too large an invalid argument: only its message tells.
  if (code.includes('resource-exhausted') || TOO_LARGE.test(lowerCaseField(error, 'message'))) {
    return 'La ruta supera el tamaño permitido por Firestore.';
  }
  if (code.includes('unauthenticated')) {
    return 'La sesión de usuario venció. Inicie sesión nuevamente.';
  }
  if (code.includes('unavailable')) {
    return 'Firestore no está disponible temporalmente. Intente nuevamente.';
  }
  if (code.includes('invalid-argument')) {
    return 'La ruta contiene un dato no válido para Firestore.';
  }
  return code
    ? `Firestore rechazó la operación (${code}).`
    : 'Firestore rechazó la operación sin informar un código.';
}
