import { rememberForList } from '@/core/lists/rememberForList';
import { groupByKey, skuMatchKey, sortByTime } from '@/intelligence/audit-log/auditValues';
import type { MovimientoInventario } from '@/intelligence/audit-log/movements/movementRecords';

const MOST_STEPS = 7;

/** A product's inflows and its outflows are two traces; "" for a row without a SKU. */
function getMovementTraceKey({ sku, direccion }: MovimientoInventario): string {
  const key = skuMatchKey(sku);
  return key && `SKU:${key}|DIR:${direccion}`;
}

const tracesOf = rememberForList((rows: readonly MovimientoInventario[]) =>
  groupByKey(rows, getMovementTraceKey),
);

/** The listed movements of its trace that lead up to the row, oldest first and the row last. */
export function getMovementTimelineForRow(
  row: MovimientoInventario,
  listed: readonly MovimientoInventario[],
): MovimientoInventario[] {
  const trace = tracesOf(listed).get(getMovementTraceKey(row)) ?? [row];
  const steps = sortByTime(trace, ({ timestamp }) => timestamp, 'oldest');
  return steps.slice(0, steps.indexOf(row) + 1).slice(-MOST_STEPS);
}
