import { requirePerson } from '../../access/person';
import type { Callable } from '../../contract';
import { refused } from '../ledger/requestChecks';
import { readRequest } from '../orders/fieldReaders';
import {
  cancelOpen,
  findScheduled,
  instalmentsAfter,
  isOpen,
  pathOf,
  requireSpendingRight,
} from './programme';

export const cancelarObligacionProgramada: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    person.requireAny(['gastos:eliminar'], 'cancelar pagos programados');
    const first = findScheduled(tx, readRequest(data).cuotaId);
    if (!first) throw refused('El pago programado ya no existe.');
    requireSpendingRight(tx, person, first);
    const open = [first, ...instalmentsAfter(tx, first)].filter(isOpen);
    if (open.length === 0 && first.estado.toUpperCase() === 'PAGADO') {
      throw refused('Este pago ya está pagado y se conserva en el historial.');
    }
    cancelOpen(tx, open);
    if (first.estado === 'ANULADO')
      tx.update(pathOf(first.id), { estado: 'CANCELADO', updatedAt: tx.now });
    return { canceladas: open.length };
  });
