/** Texts that name a client: its resolved id first, then every other identifier of the record. */
interface ClientReference {
  /** '' when no client matches. */
  clientId: string;
  clientIdentifiers: string[];
}

/** An order as the index holds it. */
export interface IndexedOrder extends ClientReference {
  id: string;
  /** `YYYY-MM-DD` or ''. */
  date: string;
  clientNames: string[];
  /** Pesos. */
  total: number;
  /** Upper case. */
  status: string;
  /** Neither voided, cancelled nor refused. */
  validSale: boolean;
}

/** A visit as the index holds it. */
export interface IndexedVisit extends ClientReference {
  id: string;
  date: string;
  clientNames: string[];
  completed: boolean;
  noSale: boolean;
  reason?: string;
}

/** Valid sales of one client. */
export interface ClientCommercialStats {
  /** Pesos. */
  total: number;
  count: number;
  /** `YYYY-MM-DD` or ''. */
  lastDate: string;
}

/** The last order or no-sale of a client. */
export interface InteraccionCliente {
  /** Milliseconds. */
  timestamp: number;
  date: string;
  /** `HH:mm` or ''. */
  time: string;
  type: 'PEDIDO' | 'NO VENTA';
  reason?: string;
}

/** An order line that names an offer. */
export interface OfferLineUse extends ClientReference {
  orderId: string;
  date: string;
  /** The line's offer id; may be ''. */
  directOfferId: string;
  /** Lower case; may be ''. */
  tag: string;
  quantity: number;
  /** Pesos. */
  subtotal: number;
}

export interface ParetoProductSale {
  sku: string;
  quantity: number;
  /** Pesos. */
  subtotal: number;
  name: string;
  presentation: string;
}

/** The sales to one client on one day. */
export interface ParetoDaySale extends ClientReference {
  clientName: string;
  date: string;
  /** Pesos. */
  total: number;
  orderCount: number;
  products: ParetoProductSale[];
  /** Orders without a usable line. */
  ordersWithoutDetail: number;
}

/** The seller's commercial index, kept on the device for each user. */
export interface VendorDataIndex {
  version: 1;
  userId: string;
  /** Milliseconds. */
  generatedAt: number;
  /** Changes with the records that the index was built from. */
  sourceFingerprint: string;
  sourceCounts: { orders: number; visits: number; clients: number; products: number };
  /** The seller's own orders and visits. */
  vendorOrders: IndexedOrder[];
  vendorVisits: IndexedVisit[];
  /** Every seller's orders. */
  allOrders: IndexedOrder[];
  /** By client id, like the interactions. */
  commercialStatsByClient: Record<string, ClientCommercialStats>;
  latestInteractionsByClient: Record<string, InteraccionCliente>;
  offerLines: OfferLineUse[];
  paretoSales: ParetoDaySale[];
}

/** A record reduced to the fields that the index reads. */
export type ProjectedRecord = Record<string, unknown>;

export type SourceList = 'orders' | 'visits' | 'clients' | 'products';

/** What an index is built from. */
export interface VendorIndexRequest extends Record<SourceList, ProjectedRecord[]> {
  userId: string;
  currentUser: ProjectedRecord;
  /** Of everybody. */
  userIds: readonly string[];
}
