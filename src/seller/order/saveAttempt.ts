import type { SellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import type { Cliente } from '@/core/records/cliente';
import type { PedidoSaveStatus } from '@/orders/card/orderCardProps';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import type { SignedInSeller } from '@/seller/identity/signedInSeller';
import type { HeldOrder } from '@/seller/order/heldOrder';
import type { OrderHolder } from '@/seller/order/useHeldOrder';

/** One press of the save button. When the answer comes, the card may hold another client's order. */
export interface SaveAttempt {
  /** Order and client as they were at the press. */
  held: HeldOrder;
  client: Cliente;
  seller: SignedInSeller;
  policy: SellerSalesPolicy;
  holder: OrderHolder;
  /** The App's lists and savers as they are now. */
  app(): SellerControllerInput;
  setStatus(status: PedidoSaveStatus): void;
}
