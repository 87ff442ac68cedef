import { toFiniteNumber } from '@/core/formatting/numbers';
import { requestedUnits } from '@/core/records/orderReadings';
import type { LineaEntregada } from '@/core/records/orderRecord';
import { normalizeSkuKey } from '@/core/records/skuKey';

// A client has less than was sent when a part wasn't delivered, and less or more when the invoice was changed since.

interface OrderedLine {
  sku?: unknown;
  nombre?: unknown;
  precio?: unknown;
  qty?: unknown;
  unidades?: unknown;
}

/** A line of the order as it is now, with the units of it that the client has. */
export interface KeptLine<Line extends OrderedLine = OrderedLine> {
  line: Line;
  units: number;
}

const comesIn = ({ precio }: Pick<OrderedLine, 'precio'>) => toFiniteNumber(precio) < 0;

const orderedUnits = ({ qty, unidades }: OrderedLine): number => toFiniteNumber(qty ?? unidades);

/** What the client didn't take of the present lines: what an edit has struck off since is gone already. */
export function undeliveredOf<Line extends OrderedLine>(
  lines: readonly Line[],
  delivered: readonly (OrderedLine & {
    cantidadSolicitada?: unknown;
    cantidadEntregada?: unknown;
  })[],
): KeptLine<Line>[] {
  const undelivered: KeptLine<Line>[] = [];
  const open = [...lines];
  for (const report of delivered) {
    const isSame = (line: Line) =>
      normalizeSkuKey(line.sku) === normalizeSkuKey(report.sku) &&
      comesIn(line) === comesIn(report);
    const named = open.findIndex((line) => isSame(line) && line.nombre === report.nombre);
    const index = named < 0 ? open.findIndex(isSame) : named;
    const [line] = index < 0 ? [] : open.splice(index, 1);
    if (!line) continue;
    const taken = Math.max(0, toFiniteNumber(report.cantidadEntregada));
    const short = Math.min(toFiniteNumber(report.cantidadSolicitada), orderedUnits(line)) - taken;
    undelivered.push({ line, units: Math.max(0, short) });
  }
  return undelivered;
}

/**
 * What the goods had cost that went out and that the client has no more, or, below zero, those that were added since;
 * null when the unit cost of one isn't known.
 */
export function costTakenBack(
  sent: readonly LineaEntregada[],
  kept: readonly KeptLine[],
  unitCosts: Readonly<Record<string, number>> | undefined,
): number | null {
  if (!sent.length) return 0;
  const units = new Map<string, number>();
  const add = (line: Pick<OrderedLine, 'sku' | 'precio'>, count: number) => {
    const sku = normalizeSkuKey(line.sku);
    units.set(sku, (units.get(sku) ?? 0) + (comesIn(line) ? -count : count));
  };
  for (const line of sent) add(line, Math.abs(requestedUnits(line)));
  for (const { line, units: count } of kept) add(line, -Math.abs(count));

  let cost = 0;
  for (const [sku, count] of units) {
    const unitCost = unitCosts?.[sku];
    if (count && unitCost === undefined) return null;
    cost += count * (unitCost ?? 0);
  }
  return cost;
}
