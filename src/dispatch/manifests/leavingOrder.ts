import { hasComeBackInPart } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { getInventoryTransition } from '@/core/records/orderStates';

/** Whether stock has to move when the order leaves its manifest, which only the server's change of state does. */
export const movesStockOnLeaving = (order: Partial<Pedido>): boolean =>
  hasComeBackInPart(order) || getInventoryTransition(order.estado, 'FACTURADO') !== 'NONE';
