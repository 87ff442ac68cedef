import { requirePerson, textOf } from '../../access/person';
import type { Callable, Fields, Transaction } from '../../contract';
import { readRequest, recordOf, recordsOf } from './fieldReaders';
import { holdsGoods, toStoredStock, unitsOfLines } from './heldStock';
import { readNumberings, takeOrderNumber } from './orderNumbering';
import { moveStock } from './stockMovements';
import {
  requireOrderContent,
  requireTotal,
  requireUnits,
  toStoredState,
  versionOf,
} from './storedOrder';

const answer = (id: string, order: Fields, numeraciones: Fields[]) => ({
  pedidoId: id,
  numeroFactura: textOf(order.facturaNum) || null,
  updatedAtMs: versionOf(order),
  numeraciones,
});

/** The order that an earlier call with the same request id made. */
const findByRequest = (tx: Transaction, requestId: string) =>
  requestId
    ? tx.find('pedidos', { where: [['clientRequestId', '==', requestId]], limit: 1 })[0]
    : undefined;

export const crearPedidoSeguro: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    person.requireAny(['pedidos:crear'], 'crear pedidos');
    const { pedido, opciones } = readRequest(data);
    const sent = recordOf(pedido);
    const options = recordOf(opciones);
    const requestId = textOf(options.requestId).trim();
    const earlier = findByRequest(tx, requestId);
    if (earlier) return answer(earlier.id, earlier.fields, readNumberings(tx));

    const content = requireOrderContent(sent);
    requireUnits(recordsOf(content.items));
    requireTotal(recordsOf(content.items), content.total);
    const estado = toStoredState(sent.estado) || 'FACTURADO';
    if (estado !== 'FACTURADO') {
      person.requireAny(
        ['pedidos:cambiar_estado'],
        'crear pedidos en un estado distinto de FACTURADO',
      );
    }
    const { facturaNum, numeraciones } = takeOrderNumber(tx, sent.facturaNum);
    const id = tx.newId();
    const vendedorId = textOf(options.vendedorId) || textOf(content.vendedorId) || person.userId;
    const order: Fields = {
      ...content,
      vendedorId,
      vendedorNombre:
        textOf(options.vendedorNombre) ||
        textOf(content.vendedorNombre) ||
        (vendedorId === person.userId ? person.name : vendedorId),
      creadoPorId: person.userId,
      creadoPorNombre: person.name,
      ...(requestId && { clientRequestId: requestId }),
      facturaNum,
      estado,
      num_ediciones: 0,
      createdAt: tx.now,
      updatedAt: tx.now,
    };
    const wanted = holdsGoods(order.estado) ? unitsOfLines(recordsOf(order.items)) : new Map();
    const units = moveStock(tx, person, { id, fields: order }, new Map(), wanted, 'sale');
    tx.set(`pedidos/${id}`, {
      ...order,
      salidaInventario: toStoredStock({ units, settledDeliveries: [] }),
    });
    return answer(id, order, numeraciones);
  });
