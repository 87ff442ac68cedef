import { callableErrorCode, callFunction } from '@/core/documents/callables';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { newRequestId } from '@/core/documents/requestIds';
import { type Cliente, SERVER_OWNED_FIELDS } from '@/core/records/cliente';

/** After these the call may not have arrived, or its answer was lost. */
const PASSING_FAILURES = new Set([
  'aborted',
  'cancelled',
  'deadline-exceeded',
  'internal',
  'unknown',
  'unavailable',
]);

/** Milliseconds before the second attempt. */
const PAUSE = 250;

const isPassing = (error: unknown) =>
  PASSING_FAILURES.has(callableErrorCode(error)) ||
  (error instanceof Error && error.message.toLowerCase().includes('internal assertion failed'));

/**
 * Saves a client through the server, which validates it. Repeated once with the same request id after a
 * passing failure. Rejects with "El cliente no tiene un identificador válido." for an empty id.
 */
export async function guardarCliente(
  clientId: string,
  client: Partial<Cliente>,
  /** Refused when a colleague has taken the code in the same moment. */
  { isNew = false } = {},
): Promise<void> {
  if (!String(clientId ?? '').trim()) {
    throw new Error('El cliente no tiene un identificador válido.');
  }
  const payload = {
    clienteId: requireDocumentId(clientId),
    cliente: Object.fromEntries(
      Object.entries(stripUndefinedDeep(client)).filter(([name]) => !SERVER_OWNED_FIELDS.has(name)),
    ),
    opciones: { requestId: newRequestId(), ...(isNew && { esNuevo: true }) },
  };
  try {
    await callFunction('guardarClienteSeguro', payload);
  } catch (error) {
    if (!isPassing(error)) throw error;
    await new Promise((resolve) => setTimeout(resolve, PAUSE));
    await callFunction('guardarClienteSeguro', payload);
  }
}
