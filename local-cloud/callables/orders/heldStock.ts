// What an order holds out of the stock. The order keeps it in `salidaInventario`, and every movement is the difference
// to it: so goods leave once and come back once, whichever way an order is voided and however often a call arrives.
import { toFiniteNumber } from '@/core/formatting/numbers';
import { normalizeOrderState, STOCK_HOLDING_STATES } from '@/core/records/orderStates';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { keptLinesOf, undeliveredOf } from '@/core/rules/deliveredGoods';
import { foldText } from '@/core/text/foldText';
import { textOf } from '../../access/person';
import type { Fields, Value } from '../../contract';
import { isRecord, millisOf, recordOf, recordsOf, textsOf, unitsOnLine } from './fieldReaders';

/** Units by SKU; negative for goods that the order brought in. */
export type Units = ReadonlyMap<string, number>;

export interface HeldStock {
  units: Units;
  /** Delivery records whose undelivered goods are back. */
  settledDeliveries: readonly string[];
}

/** Outcomes of a delivery: the goods are out until the office has settled them. */
const FAILED_DELIVERY_STATES = new Set(['NO ENTREGADO', 'RECHAZADO', 'ENTREGADO PARCIAL']);

/** Whether an order in this state has taken its goods out of the stock. One without a state is an invoice. */
export function holdsGoods(state: Value | undefined): boolean {
  const name = normalizeOrderState(textOf(state)) || 'FACTURADO';
  return STOCK_HOLDING_STATES.has(name) || FAILED_DELIVERY_STATES.has(name);
}

const clamp = (value: number, one: number, other: number) =>
  Math.min(Math.max(value, Math.min(one, other)), Math.max(one, other));

export const isReturn = ({ tag }: Fields): boolean => foldText(tag).includes('devolucion');

function addLine(units: Map<string, number>, line: Fields, quantity: number): void {
  const add = (sku: string, count: number) => {
    if (sku && count) units.set(sku, (units.get(sku) ?? 0) + count);
  };
  const comesIn = isReturn(line);
  // Damaged goods don't come back into the stock.
  if (comesIn && line.reintegrarInventario === false) return;
  const signed = comesIn ? -Math.abs(quantity) : quantity;
  const parts = recordsOf(line.componentes);
  if (parts.length === 0) add(normalizeSkuKey(line.sku), signed);
  for (const { sku, qty, cantidad } of parts) {
    add(normalizeSkuKey(sku), signed * (toFiniteNumber(qty ?? cantidad) || 1));
  }
}

/** What the lines take out of the stock: a combo as its parts, an exchange like a sale, a return as negative units. */
export function unitsOfLines(lines: readonly Fields[]): Units {
  const units = new Map<string, number>();
  for (const line of lines) addLine(units, line, unitsOnLine(line));
  return units;
}

export function combineUnits(
  first: Units,
  second: Units,
  combine: (first: number, second: number, sku: string) => number,
): Units {
  const skus = new Set([...first.keys(), ...second.keys()]);
  const combined = new Map<string, number>();
  for (const sku of skus) {
    const units = combine(first.get(sku) ?? 0, second.get(sku) ?? 0, sku);
    if (units) combined.set(sku, units);
  }
  return combined;
}

const add = (first: Units, second: Units) =>
  combineUnits(first, second, (one, other) => one + other);
const subtract = (first: Units, second: Units) =>
  combineUnits(first, second, (one, other) => one - other);

/** Units that stood on the lines without being held are struck off first and move nothing. */
function heldAfterChange(held: Units, before: Units, after: Units): Units {
  return combineUnits(held, subtract(after, before), (units, change, sku) => {
    const old = before.get(sku) ?? 0;
    const kept = clamp(old + change, 0, old);
    const stays = old > 0 ? Math.min(units, kept) : old < 0 ? Math.max(units, kept) : units;
    return stays + old + change - kept;
  });
}

/**
 * What is held after an edit: the change of the lines, of a settled partial delivery that of what the client has. An
 * imported order holds nothing of its lines, but what the client returns of it later comes in.
 */
export function heldAfterEdit(
  held: Units,
  oldLines: readonly Fields[],
  newLines: readonly Fields[],
  settledDelivery: readonly Fields[],
): Units {
  const unitsOf = (lines: readonly Fields[], areReturns: boolean): Units => {
    const units = new Map<string, number>();
    for (const kept of keptLinesOf(lines, settledDelivery))
      if (isReturn(kept.line) === areReturns) addLine(units, kept.line, kept.units);
    return units;
  };
  const [sold, returned] = [unitsOf(oldLines, false), unitsOf(oldLines, true)];
  const heldAsSold = combineUnits(subtract(held, returned), sold, (units, ordered) =>
    Math.min(units, ordered),
  );
  return add(
    heldAfterChange(heldAsSold, sold, unitsOf(newLines, false)),
    heldAfterChange(subtract(held, heldAsSold), returned, unitsOf(newLines, true)),
  );
}

function undeliveredUnits(lines: readonly Fields[], delivery: Fields): Units {
  const units = new Map<string, number>();
  for (const short of undeliveredOf(lines, recordsOf(delivery.items)))
    addLine(units, short.line, short.units);
  return units;
}

/** What is held once the undelivered goods are back: never less than what the client has. */
export function heldAfterDelivery(held: Units, lines: readonly Fields[], delivery: Fields): Units {
  const ordered = unitsOfLines(lines);
  return combineUnits(held, undeliveredUnits(lines, delivery), (units, undelivered, sku) => {
    const delivered = (ordered.get(sku) ?? 0) - undelivered;
    return units - clamp(units - delivered, 0, undelivered);
  });
}

/** Whether the office approved the order's last delivery, which says so on orders from before the record of stock. */
function wasApproved(order: Fields, deliveredAt: number): boolean {
  return order.novedadGestionada === true && millisOf(order.novedadGestionadaAt) >= deliveredAt;
}

/** An order from before the record holds what its lines say, as long as its state is one that holds stock. */
export function readHeldStock(order: Fields): HeldStock {
  const { salidaInventario: stored } = order;
  if (isRecord(stored)) {
    const units = Object.entries(recordOf(stored.unidades)).map(
      ([sku, count]): [string, number] => [sku, toFiniteNumber(count)],
    );
    return { units: new Map(units), settledDeliveries: textsOf(stored.entregasReintegradas) };
  }
  if (!holdsGoods(order.estado)) return { units: new Map(), settledDeliveries: [] };
  const lines = recordsOf(order.items);
  const units = unitsOfLines(lines);
  const delivery = recordOf(order.registroEntrega);
  const deliveredAt =
    millisOf(recordOf(order.entregaInfo).fechaEntrega) || millisOf(delivery.fecha);
  const isPartial = normalizeOrderState(textOf(delivery.estadoFinal)) === 'ENTREGADO PARCIAL';
  return {
    units:
      isPartial && wasApproved(order, deliveredAt)
        ? heldAfterDelivery(units, lines, delivery)
        : units,
    settledDeliveries: [],
  };
}

/** Whether the goods of this delivery record are back already. */
export function isDeliverySettled(order: Fields, recordId: string, delivery: Fields): boolean {
  if (readHeldStock(order).settledDeliveries.includes(recordId)) return true;
  return !isRecord(order.salidaInventario) && wasApproved(order, millisOf(delivery.createdAt));
}

/** Whether the office has taken back a part of the goods from a delivery. */
export function hasGivenBack(order: Fields): boolean {
  return isRecord(order.salidaInventario)
    ? readHeldStock(order).settledDeliveries.length > 0
    : wasApproved(order, 0);
}

export const toStoredStock = ({ units, settledDeliveries }: HeldStock): Fields => ({
  unidades: Object.fromEntries(units),
  entregasReintegradas: [...settledDeliveries],
});
