import { toFiniteNumber } from '@/core/formatting/numbers';
import { textOf } from '../../access/person';
import { CallableError, type Fields, type Transaction, type Value } from '../../contract';
import { recordsOf } from './fieldReaders';

/** A device that sells without a connection counts on by itself; no further than this, or one order uses up the rest. */
const MOST_AHEAD = 50;

const PATH = 'configuracion/maestroNumeraciones';

export const readNumberings = (tx: Transaction): Fields[] => recordsOf(tx.get(PATH)?.numeraciones);

/** The number behind the prefix, written without leading zeros; 0 for any other text. */
function numberBehind(prefix: string, proposed: string): number {
  const digits = proposed.startsWith(prefix) ? proposed.slice(prefix.length) : '';
  const number = Number(digits);
  return Number.isSafeInteger(number) && String(number) === digits ? number : 0;
}

/**
 * Takes the next invoice number of the first active numbering, or the proposed one when it is free and not behind the
 * numbering's own.
 */
export function takeOrderNumber(
  tx: Transaction,
  proposed: Value | undefined,
): { facturaNum: string; numeraciones: Fields[] } {
  const numeraciones = readNumberings(tx);
  const entry = numeraciones.find(({ activa }) => activa === true);
  if (!entry) {
    throw new CallableError(
      'failed-precondition',
      'No hay una numeración activa. Actívala en Ajustes.',
    );
  }
  const prefix = textOf(entry.prefijo);
  const isTaken = (number: number) =>
    tx.find('pedidos', { where: [['facturaNum', '==', `${prefix}${number}`]], limit: 1 }).length >
    0;

  const next = toFiniteNumber(entry.siguienteNum) || toFiniteNumber(entry.numInicial) || 1;
  let number = numberBehind(prefix, textOf(proposed).trim());
  if (number < next || number > next + MOST_AHEAD || isTaken(number)) {
    number = next;
    while (isTaken(number)) number += 1;
  }
  const last = toFiniteNumber(entry.numFinal);
  if (last > 0 && number > last) {
    throw new CallableError(
      'failed-precondition',
      `La numeración ${prefix} llegó a su último número (${last}). Amplíala o activa otra en Ajustes.`,
    );
  }
  const changed = numeraciones.map((other) =>
    other === entry ? { ...entry, siguienteNum: number + 1 } : other,
  );
  tx.update(PATH, { numeraciones: changed, updatedAt: tx.now });
  return { facturaNum: `${prefix}${number}`, numeraciones: changed };
}
