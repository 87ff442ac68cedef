import { hasComeBackInPart } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { getInventoryTransition } from '@/core/records/orderStates';
import { readCollected } from '@/dispatch/manifests/manifestOutcome';

/** Whether stock has to move when the order leaves its manifest, which only the server's change of state does. */
export const movesStockOnLeaving = (order: Partial<Pedido>): boolean =>
  hasComeBackInPart(order) || getInventoryTransition(order.estado, 'FACTURADO') !== 'NONE';

/** Whether the run collected money for the order, which would be in no run any more without it. */
export const isPaidOn = ({ registroEntrega }: Partial<Pedido>, manifestId: string): boolean =>
  registroEntrega?.manifiestoId === manifestId && readCollected(registroEntrega).all > 0;
