import { type Person, textOf } from '../../access/person';
import type { Fields, Transaction } from '../../contract';
import { recordsOf, unitsOnLine } from './fieldReaders';
import type { MovedOrder } from './stockMovements';

/** Adds an entry to the trail that the audit log reads. */
export function writeAuditEntry(
  tx: Transaction,
  person: Person,
  { id, fields: order }: MovedOrder,
  entry: Fields,
): void {
  tx.set(`auditoria_ediciones_factura/${tx.newId()}`, {
    pedidoId: id,
    facturaNum: textOf(order.facturaNum) || id,
    clienteNombre: textOf(order.clienteNombre),
    estadoAntes: textOf(order.estado),
    estadoDespues: textOf(order.estado),
    actorNombre: person.name,
    actorId: person.userId,
    usuarioEditor: person.userId,
    ...entry,
    createdAt: tx.now,
    updatedAt: tx.now,
  });
}

/** What an edit did to the units of each SKU. */
export function itemChanges(before: readonly Fields[], after: readonly Fields[]): Fields[] {
  const products = new Map<string, { line: Fields; old: number; now: number }>();
  const count = (line: Fields, side: 'old' | 'now') => {
    const sku = textOf(line.sku);
    const product = products.get(sku) ?? { line, old: 0, now: 0 };
    product[side] += unitsOnLine(line);
    products.set(sku, product);
  };
  for (const line of before) count(line, 'old');
  for (const line of after) count(line, 'now');
  return [...products.entries()]
    .filter(([, { old, now }]) => old !== now)
    .map(([sku, { line, old, now }]) => ({
      sku,
      nombre: textOf(line.nombre),
      presentacion: textOf(line.presentacion),
      accion: old === 0 ? 'AGREGADO' : now === 0 ? 'ELIMINADO' : 'AJUSTADO',
      qtyAntes: old,
      qtyDespues: now,
      deltaQty: now - old,
    }));
}

/** Ordered and delivered units of each line that the client didn't take whole. */
export function deliveryChanges(delivery: Fields): Fields[] {
  const lines = recordsOf(delivery.items);
  const units = (name: string) => lines.map((line) => ({ ...line, qty: line[name] ?? 0 }));
  return itemChanges(units('cantidadSolicitada'), units('cantidadEntregada')).map((change) => ({
    ...change,
    accion: 'AJUSTADO',
  }));
}
