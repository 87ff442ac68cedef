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

/** Why the order, or its whole run, has to stay, and what helps when nobody had paid. */
export const describePaidOrder = (name: string, deed: 'quitar' | 'eliminar'): string =>
  `El pedido ${name} ya se entregó y se cobró en este manifiesto: no se puede ${deed}. Si el entregador lo reportó por error, pásalo en Pedidos a "En Tránsito" y luego a "Facturado".`;
