import { roundToCents } from '@/core/formatting/roundToCents';
import type { PendingOutflowState } from '@/core/records/purchaseRecords';

/** From the pending and the resolved quantity of a negative outflow. */
export function pendingOutflowState(pendiente: number, resuelta: number): PendingOutflowState {
  const isResolved = roundToCents(resuelta) > 0;
  if (roundToCents(pendiente) > 0) return isResolved ? 'PARCIAL' : 'PENDIENTE';
  return isResolved ? 'RESUELTO' : 'ANULADO';
}
