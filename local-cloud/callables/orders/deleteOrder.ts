import { requirePerson } from '../../access/person';
import type { Callable } from '../../contract';
import { readRequest } from './fieldReaders';
import { readHeldStock } from './heldStock';
import { writeAuditEntry } from './orderAudit';
import { moveStock } from './stockMovements';
import { requireOrderId } from './storedOrder';

export const eliminarPedidoSeguro: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    person.requireAny(['pedidos:eliminar'], 'eliminar pedidos');
    const id = requireOrderId(readRequest(data).pedidoId);
    const fields = tx.get(`pedidos/${id}`);
    // One that is gone already is deleted.
    if (!fields) return null;
    const order = { id, fields };
    moveStock(tx, person, order, readHeldStock(fields).units, new Map(), 'deletion');
    tx.delete(`pedidos/${id}`);
    writeAuditEntry(tx, person, order, {
      eventoTipo: 'ELIMINACION_PEDIDO',
      origen: 'ELIMINACION_PEDIDO',
      accion: 'ELIMINACION',
      estadoDespues: 'ELIMINADO',
    });
    return null;
  });
