import { requirePerson, textOf } from '../../access/person';
import { type Callable, CallableError, type Fields } from '../../contract';
import { pick, readRequest, recordsOf } from './fieldReaders';
import { toStoredStock } from './heldStock';
import { requireOrderContent, toStoredState } from './storedOrder';

const MOST_ORDERS = 50;
/** Values that one question compares with. */
const MOST_VALUES = 30;

/** By what an order is known again that was sent twice. */
const identityOf = ({ facturaNum, clienteId, fecha, total }: Fields) =>
  JSON.stringify([facturaNum, clienteId, fecha ?? null, total]);

/** Takes in past orders, all or none. They move no stock. */
export const importarPedidosMasivosSeguro: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    person.requireAny(['cargue:pedidos'], 'importar pedidos');
    const sent = recordsOf(readRequest(data).pedidos);
    if (sent.length > MOST_ORDERS) {
      throw new CallableError('invalid-argument', 'Se importan como máximo 50 pedidos a la vez.');
    }
    const orders = sent.map((order): Fields => {
      const facturaNum = textOf(order.facturaNum).trim();
      if (!facturaNum) {
        throw new CallableError(
          'invalid-argument',
          'La importación contiene un pedido sin número.',
        );
      }
      return {
        ...requireOrderContent(order),
        ...pick(order, ['creado_por']),
        facturaNum,
        estado: toStoredState(order.estado) || 'PENDIENTE',
      };
    });
    const known = new Set<string>();
    for (let start = 0; start < orders.length; start += MOST_VALUES) {
      const numbers = orders
        .slice(start, start + MOST_VALUES)
        .map(({ facturaNum = '' }) => facturaNum);
      const stored = tx.find('pedidos', { where: [['facturaNum', 'in', numbers]] });
      for (const { fields } of stored) known.add(identityOf(fields));
    }
    for (const order of orders) {
      const identity = identityOf(order);
      if (known.has(identity)) continue;
      known.add(identity);
      tx.set(`pedidos/${tx.newId()}`, {
        ...order,
        creadoPorId: person.userId,
        creadoPorNombre: person.name,
        creadoPor: person.name,
        num_ediciones: 0,
        salidaInventario: toStoredStock({ units: new Map(), settledDeliveries: [] }),
        createdAt: tx.now,
        updatedAt: tx.now,
      });
    }
    return null;
  });
