import { requireDocumentId } from '@/core/documents/documentIds';
import { SERVER_OWNED_FIELDS } from '@/core/records/cliente';
import { accessCheck } from '../access/accessCheck';
import { requirePerson, textOf } from '../access/person';
import {
  type Callable,
  CallableError,
  type Callables,
  type Fields,
  Moment,
  type Value,
} from '../contract';
import { isRecord, readRequest, recordOf } from './orders/fieldReaders';

/** A call flattens timestamps to their two numbers. */
function withMoments(value: Value): Value {
  if (Array.isArray(value)) return value.map(withMoments);
  if (!isRecord(value)) return value;
  const { seconds, nanoseconds } = value;
  if (typeof seconds === 'number' && typeof nanoseconds === 'number') {
    return new Moment(seconds * 1e6 + Math.floor(nanoseconds / 1000));
  }
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => [name, withMoments(inner)]),
  );
}

function readClientId(value: Value | undefined): string {
  try {
    return requireDocumentId(textOf(value));
  } catch (error) {
    throw new CallableError('invalid-argument', (error as Error).message);
  }
}

/** Merges a client into its document; a repeated request gets the first answer again. */
const guardarClienteSeguro: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    const request = readRequest(data);
    const clienteId = readClientId(request.clienteId);
    const path = `clientes/${clienteId}`;
    const before = tx.get(path);
    const requestId = textOf(recordOf(request.opciones).requestId).trim();

    const isRepeated =
      requestId !== '' &&
      before?.clientSaveRequestId === requestId &&
      before.clientSaveRequestActorId === person.userId;
    if (isRepeated) return { clienteId, created: before.clientSaveWasCreated === true };

    const created = before === null;
    // Merged, the second of two new shops would take over the first one and its orders.
    if (!created && recordOf(request.opciones).esNuevo === true) {
      throw new CallableError('already-exists', `Ya existe un cliente con el código ${clienteId}.`);
    }
    const fields: Fields = Object.fromEntries(
      Object.entries(recordOf(request.cliente))
        .filter(([name]) => !SERVER_OWNED_FIELDS.has(name))
        .map(([name, value]) => [name, withMoments(value)]),
    );
    // A screen that hasn't heard of the choice yet works the channel out, and stores it with whatever was edited there.
    if (before?.canal_origen === 'MANUAL' && !fields.canal_origen) delete fields.canal;
    const isAllowed = accessCheck.allows({
      action: created ? 'create' : 'change',
      path,
      before,
      after: { ...before, ...fields },
      caller,
      read: (other) => tx.get(other),
    });
    if (!isAllowed) {
      throw new CallableError(
        'permission-denied',
        `No tienes permiso para ${created ? 'crear' : 'editar'} clientes.`,
      );
    }
    // Some fields for somebody whom a colleague has deleted: no list would show that record, yet it would hold the code.
    if (created && !textOf(fields.codigo).trim()) {
      throw new CallableError(
        'failed-precondition',
        'El cliente ya no existe: otro usuario lo eliminó.',
      );
    }

    tx.merge(path, {
      ...fields,
      ...(created && { createdAt: tx.now }),
      updatedAt: tx.now,
      updatedById: person.userId,
      updatedByRole: person.roleId,
      updatedByName: person.name,
      clientSaveRequestId: requestId,
      clientSaveRequestActorId: person.userId,
      clientSaveWasCreated: created,
    });
    return { clienteId, created };
  });

export const callables: Callables = { guardarClienteSeguro };
