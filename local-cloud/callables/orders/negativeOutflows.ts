// Units sold below zero wait in `costeo_salidas_negativas` for the cost of a later purchase.
import { toFiniteNumber } from '@/core/formatting/numbers';
import { type Person, textOf } from '../../access/person';
import type { Fields, Transaction } from '../../contract';
import { millisOf } from './fieldReaders';

interface Movement {
  sku: string;
  product: Fields;
  order: { id: string; fields: Fields };
  person: Person;
  /** Stock before and after. */
  stock: number;
  left: number;
}

const COLLECTION = 'costeo_salidas_negativas';

const belowZero = (stock: number) => Math.max(0, -stock);

/** Records the units by which the stock went further below zero. */
export function queueOutflow(tx: Transaction, movement: Movement): void {
  const { sku, product, order, person, stock, left } = movement;
  const units = belowZero(left) - belowZero(stock);
  if (units <= 0) return;
  const unitCost = Math.round(toFiniteNumber(product.costo) * 100) / 100;
  tx.set(`${COLLECTION}/${tx.newId()}`, {
    sku,
    producto: textOf(product.nombre) || sku,
    presentacion: textOf(product.presentacion) || textOf(product.pres),
    pedidoId: order.id,
    facturaNum: textOf(order.fields.facturaNum) || order.id,
    clienteNombre: textOf(order.fields.clienteNombre),
    cantidadOriginal: units,
    cantidadPendiente: units,
    cantidadResuelta: 0,
    costoProvisionalUnitario: unitCost,
    costoProvisionalTotal: Math.round(unitCost * units * 100) / 100,
    estado: 'PENDIENTE',
    origen: 'VENTA',
    usuario: person.name,
    usuarioId: person.userId,
    fecha: tx.now,
    createdAt: tx.now,
    updatedAt: tx.now,
    stockAntes: stock,
    stockDespues: left,
  });
}

/** Goods that come back settle the order's own outflows; what then still lifts the stock settles the oldest others. */
export function settleOutflows(tx: Transaction, { sku, order, stock, left }: Movement): void {
  let returned = left - stock;
  let lifted = belowZero(stock) - belowZero(left);
  const waiting = tx.find(COLLECTION, {
    where: [
      ['sku', '==', sku],
      ['cantidadPendiente', '>', 0],
    ],
  });
  const isOwn = ({ pedidoId }: Fields) => pedidoId === order.id;
  waiting.sort(
    ({ fields: a }, { fields: b }) =>
      Number(isOwn(b)) - Number(isOwn(a)) || millisOf(a.createdAt) - millisOf(b.createdAt),
  );
  for (const { path, fields } of waiting) {
    const pending = toFiniteNumber(fields.cantidadPendiente);
    const settled = Math.min(pending, isOwn(fields) ? returned : Math.min(returned, lifted));
    if (settled <= 0) continue;
    returned -= settled;
    lifted -= settled;
    tx.update(path, {
      cantidadPendiente: pending - settled,
      cantidadResuelta: toFiniteNumber(fields.cantidadResuelta) + settled,
      estado: settled < pending ? 'PARCIAL' : 'RESUELTO',
      updatedAt: tx.now,
    });
  }
}
