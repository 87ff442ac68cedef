// What an owner would write down by hand about the days of a trial: plain sums of what was done, by which the
// application's own figures are judged. It knows nothing of how those come about.

/** Pesos for a unit: what it cost, and what it is sold for. */
export const GOODS = {
  CAFE: { cost: 2000, price: 3000 },
  ARROZ: { cost: 1500, price: 2500 },
  PANELA: { cost: 700, price: 1000 },
} as const;

export type Product = keyof typeof GOODS;
export const PRODUCTS = Object.keys(GOODS) as Product[];
/** Units by product. */
export type Units = Partial<Record<Product, number>>;

export const worthOf = (units: Units, of: 'cost' | 'price'): number =>
  PRODUCTS.reduce((sum, product) => sum + (units[product] ?? 0) * GOODS[product][of], 0);

export interface NotedOrder {
  id: string;
  client: string;
  /** What the client was invoiced. */
  units: Units;
  /** "store": invoiced, to be sent out. "back": not delivered, and nobody has decided yet. */
  place: 'store' | 'road' | 'client' | 'back' | 'voided' | 'deleted';
  /** The run on which it is, or was delivered; "" for none. */
  run: string;
  /** Not taken by the client on the delivery that stands. */
  missing: Units;
  /** A delivery that went wrong waits for the office. */
  isOpen: boolean;
  /** Pesos that the delivery which stands brought in. */
  paid: number;
}

export interface NotedRun {
  id: string;
  /** Clients at whose door it stood, by the order that it carried there. */
  stops: Map<string, string>;
  /** Pesos. */
  collected: number;
  isClosed: boolean;
  isDeleted: boolean;
}

export interface NotedPurchase {
  id: string;
  units: Units;
  isReceived: boolean;
  /** Pesos. */
  paid: number;
}

export interface NotedDebt {
  payee: string;
  /** Pesos of capital. */
  owed: number;
}

export class Notebook {
  readonly orders: NotedOrder[] = [];
  readonly runs: NotedRun[] = [];
  readonly purchases: NotedPurchase[] = [];
  readonly debts: NotedDebt[] = [];
  /** Units that were in the store on the first day, of each product. */
  readonly opening = 500;

  /** Units that the client has; before the office decides, also those that the deliverer brought back. */
  gone({ place, units, missing, isOpen }: NotedOrder, product: Product): number {
    if (place === 'voided' || place === 'deleted') return 0;
    const back = place === 'client' && !isOpen ? (missing[product] ?? 0) : 0;
    return (units[product] ?? 0) - back;
  }

  stockOf(product: Product): number {
    const bought = this.purchases.filter(({ isReceived }) => isReceived);
    return (
      this.opening +
      bought.reduce((sum, { units }) => sum + (units[product] ?? 0), 0) -
      this.orders.reduce((sum, order) => sum + this.gone(order, product), 0)
    );
  }

  /** What is sold for good, with what the client took of it. */
  keptBy(order: NotedOrder): Units | null {
    if (order.place !== 'client' || order.isOpen) return null;
    return Object.fromEntries(PRODUCTS.map((product) => [product, this.gone(order, product)]));
  }
}
