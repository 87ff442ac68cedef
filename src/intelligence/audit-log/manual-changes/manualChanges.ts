import type { UserNameResolver } from '@/intelligence/audit-log/actors/auditActors';
import { type AuditPeriod, inDateRange } from '@/intelligence/audit-log/auditPeriod';
import { createRowSearch } from '@/intelligence/audit-log/auditValues';
import type { CambioInventario } from '@/products/costing/cambioInventario';

/** A stored entry of the log of catalogue changes. */
export type ManualChange = CambioInventario & { id: string };

export const changeTime = ({ createdAt, fecha }: ManualChange) => createdAt || fecha;

/** In the order of `logs`, `usuario` replaced by the name to show. */
export function listManualChanges(
  logs: readonly ManualChange[],
  period: AuditPeriod,
  resolve: UserNameResolver,
): ManualChange[] {
  const isInPeriod = inDateRange(period);
  return logs
    .filter((change) => isInPeriod(changeTime(change)))
    .map((change) => ({ ...change, usuario: resolve(change.usuario) }));
}

export const searchManualChanges = createRowSearch<ManualChange>([
  'producto',
  'sku',
  'usuario',
  'tipoCambio',
  'detalle',
]);
