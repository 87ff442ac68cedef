import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import { unitsByQtyUnlessZero } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { RutaOptimizada } from '@/routes/services/routeRecords';
import { type ClientIdentity, clientIdentityKeys, orderClientKey } from '../scope/clientKeys';
import { firstLinesOfSku } from '../scope/salesOrders';

export interface ProductBuyer {
  /** As `orderClientKey` gives it. */
  key: string;
  /** Client id as the orders carry it. */
  id: string;
  name: string;
  /** Units. */
  qty: number;
  /** Pesos. */
  total: number;
  /** Date text of the latest order. */
  ultima: string;
  /** Number of orders. */
  pedidos: number;
  zona: string;
  canal: string;
  seg: string;
}

type BuyerDetails = ClientIdentity &
  Pick<Cliente, 'zona' | 'ruta' | 'ciudad' | 'canal' | 'segmento' | 'categoria_cliente'>;

/** Of records with the same key the last. */
const byKey = rememberForList(
  (records: readonly BuyerDetails[]) =>
    new Map(records.flatMap((record) => clientIdentityKeys(record).map((key) => [key, record]))),
);

function newBuyer(key: string, order: Pedido, details: BuyerDetails = {}): ProductBuyer {
  return {
    key,
    id: order.clienteId,
    name: order.clienteNombre ?? '',
    qty: 0,
    total: 0,
    ultima: '',
    pedidos: 0,
    zona: details.zona || details.ruta || details.ciudad || '',
    canal: details.canal ?? '',
    seg: details.segmento || details.categoria_cliente || '',
  };
}

/** Most units first. An order counts with its first line of the SKU; the route tells of buyers that are no client. */
export function buildProductBuyers(
  sku: string,
  validOrders: readonly Pedido[],
  clientes: readonly Cliente[],
  route: RutaOptimizada | null,
): ProductBuyer[] {
  const clients = byKey(clientes);
  const stops = byKey(route?.clientes_ordenados.toReversed() ?? []);
  const buyers = new Map<string, ProductBuyer>();
  for (const [order, line] of firstLinesOfSku(validOrders, sku)) {
    const key = orderClientKey(order);
    if (!key) continue;
    const buyer = buyers.get(key) ?? newBuyer(key, order, clients.get(key) ?? stops.get(key));
    buyers.set(key, buyer);
    const units = unitsByQtyUnlessZero(line);
    buyer.qty += units;
    buyer.total += units * toFiniteNumber(line.precio);
    buyer.pedidos += 1;
    if (order.fecha && order.fecha > buyer.ultima) buyer.ultima = order.fecha;
  }
  return [...buyers.values()].sort((a, b) => b.qty - a.qty);
}
