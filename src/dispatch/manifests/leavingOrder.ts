import type { Pedido } from '@/core/records/orderRecord';
import { getInventoryTransition, normalizeOrderState } from '@/core/records/orderStates';

/** Whether stock has to move when the order leaves its manifest, which only the server's change of state does. */
export function movesStockOnLeaving({
  estado,
  novedadGestionada,
  registroEntrega,
}: Partial<Pedido>): boolean {
  const cameBackInPart =
    normalizeOrderState(estado) === 'ENTREGADO' &&
    novedadGestionada === true &&
    registroEntrega?.estadoFinal === 'ENTREGADO_PARCIAL';
  return cameBackInPart || getInventoryTransition(estado, 'FACTURADO') !== 'NONE';
}
