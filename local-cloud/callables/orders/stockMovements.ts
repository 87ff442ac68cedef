import { toFiniteNumber } from '@/core/formatting/numbers';
import { type Person, textOf } from '../../access/person';
import type { Fields, Transaction } from '../../contract';
import { combineUnits, type Units } from './heldStock';
import { queueOutflow, settleOutflows } from './negativeOutflows';

/** Why stock moves, and how the log of movements names it: goods that leave, goods that come in. */
const causes = {
  sale: {
    out: { origen: 'VENTA', tipo: 'SALIDA_FACTURA', detalle: 'Venta' },
    in: { origen: 'DEVOLUCION', tipo: 'INGRESO_FACTURA', detalle: 'Devolución' },
  },
  edit: {
    out: { origen: 'EDICION_FACTURA', tipo: 'SALIDA', detalle: 'Ajuste por edición' },
    in: { origen: 'EDICION_FACTURA', tipo: 'INGRESO', detalle: 'Ajuste por edición' },
  },
  voided: {
    out: { origen: 'CAMBIO_ESTADO_PEDIDO', tipo: 'SALIDA', detalle: 'Cambio de estado' },
    in: { origen: 'CAMBIO_ESTADO_PEDIDO', tipo: 'INGRESO', detalle: 'Cambio de estado' },
  },
  annulledDelivery: {
    out: { origen: 'GESTION_NOVEDAD_ANULACION', tipo: 'SALIDA', detalle: 'Novedad anulada' },
    in: { origen: 'GESTION_NOVEDAD_ANULACION', tipo: 'INGRESO', detalle: 'Novedad anulada' },
  },
  partialDelivery: {
    out: { origen: 'GESTION_NOVEDAD_PARCIAL', tipo: 'SALIDA', detalle: 'Entrega parcial aprobada' },
    in: { origen: 'GESTION_NOVEDAD_PARCIAL', tipo: 'INGRESO', detalle: 'Entrega parcial aprobada' },
  },
  deletion: {
    out: { origen: 'ELIMINACION_PEDIDO', tipo: 'BORRADO_TOTAL', detalle: 'Pedido eliminado' },
    in: { origen: 'ELIMINACION_PEDIDO', tipo: 'BORRADO_TOTAL', detalle: 'Pedido eliminado' },
  },
};

export type StockCause = keyof typeof causes;

/** The order as the traces of a movement name it. */
export interface MovedOrder {
  id: string;
  fields: Fields;
}

/** A few products have another id than their SKU. */
function findProduct(tx: Transaction, sku: string): { path: string; fields: Fields } | undefined {
  const path = `productos/${sku}`;
  const fields = sku.includes('/') ? null : tx.get(path);
  if (fields) return { path, fields };
  return tx.find('productos', { where: [['sku', '==', sku]], limit: 1 })[0];
}

/**
 * Moves the stock by what the order holds more or less than before. Gives what it holds now: SKUs that the catalogue
 * doesn't know have no stock to hold.
 */
export function moveStock(
  tx: Transaction,
  person: Person,
  order: MovedOrder,
  before: Units,
  after: Units,
  cause: StockCause,
): Units {
  const unknown = new Set<string>();
  const taken = combineUnits(after, before, (now, old) => now - old);
  for (const [sku, units] of taken) {
    const product = findProduct(tx, sku);
    if (!product) {
      unknown.add(sku);
      continue;
    }
    const stock = toFiniteNumber(product.fields.stock_disponible);
    const left = stock - units;
    tx.update(product.path, { stock_disponible: left, updatedAt: tx.now });

    const movement = { sku, product: product.fields, order, person, stock, left };
    if (units > 0) queueOutflow(tx, movement);
    else settleOutflows(tx, movement);

    const { origen, tipo, detalle } = causes[cause][units > 0 ? 'out' : 'in'];
    const facturaNum = textOf(order.fields.facturaNum) || order.id;
    tx.set(`inventoryLogs/${tx.newId()}`, {
      tipo,
      origen,
      sku,
      producto: textOf(product.fields.nombre) || sku,
      presentacion: textOf(product.fields.presentacion) || textOf(product.fields.pres),
      cantidad: Math.abs(units),
      facturaNum,
      pedidoId: order.id,
      clienteNombre: textOf(order.fields.clienteNombre),
      usuario: person.name,
      usuarioId: person.userId,
      usuarioRol: person.roleId || null,
      detalle: `${detalle} · Factura: ${facturaNum}`,
      movementKey: [order.id, cause, sku, tx.now.micros].join('|'),
      tipoCambio: 'STOCK',
      valorAnterior: stock,
      valorNuevo: left,
      referencia: facturaNum,
      fecha: tx.now,
      createdAt: tx.now,
      updatedAt: tx.now,
    });
  }
  return new Map([...after].filter(([sku]) => !unknown.has(sku)));
}
