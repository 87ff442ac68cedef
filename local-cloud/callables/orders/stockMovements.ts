import { toFiniteNumber } from '@/core/formatting/numbers';
import { type Person, textOf } from '../../access/person';
import type { Fields, Transaction } from '../../contract';
import { combineUnits, type Units } from './heldStock';
import { queueOutflow, settleOutflows } from './negativeOutflows';

/** A correction is named alike in both directions. */
const correction = (origen: string, detalle: string) => ({
  out: { origen, tipo: 'SALIDA', detalle },
  in: { origen, tipo: 'INGRESO', detalle },
});

const deletion = {
  origen: 'ELIMINACION_PEDIDO',
  tipo: 'BORRADO_TOTAL',
  detalle: 'Pedido eliminado',
};

/** Why stock moves, and how the log of movements names it: goods that leave, goods that come in. */
export const stockCauses = {
  sale: {
    out: { origen: 'VENTA', tipo: 'SALIDA_FACTURA', detalle: 'Venta' },
    in: { origen: 'DEVOLUCION', tipo: 'INGRESO_FACTURA', detalle: 'Devolución' },
  },
  edit: correction('EDICION_FACTURA', 'Ajuste por edición'),
  voided: correction('CAMBIO_ESTADO_PEDIDO', 'Cambio de estado'),
  annulledDelivery: correction('GESTION_NOVEDAD_ANULACION', 'Novedad anulada'),
  partialDelivery: correction('GESTION_NOVEDAD_PARCIAL', 'Entrega parcial aprobada'),
  deletion: { out: deletion, in: deletion },
};

export type StockCause = keyof typeof stockCauses;

/** The order as the traces of a movement name it. */
export interface MovedOrder {
  id: string;
  fields: Fields;
}

/** A few products have another id than their SKU. */
export function findProduct(
  tx: Transaction,
  sku: string,
): { path: string; fields: Fields } | undefined {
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

    const { origen, tipo, detalle } = stockCauses[cause][units > 0 ? 'out' : 'in'];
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
