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

/** What else stands on orders: its price, and what it takes out of the store. */
const OFFERS = {
  combo: { price: 3500, holds: { CAFE: 1, PANELA: 2 } },
  gift: { price: 0, holds: { PANELA: 1 } },
  returned: { price: -2500, holds: { ARROZ: -1 } },
  damaged: { price: -1000, holds: {} },
  pair: { price: 3900, holds: { CAFE: 1, ARROZ: 1 } },
} as const;

export type Article = Product | keyof typeof OFFERS;
export const ARTICLES = [...PRODUCTS, ...Object.keys(OFFERS)] as Article[];
/** Units by what stands on a line. */
export type Units = Partial<Record<Article, number>>;

const isProduct = (article: Article): article is Product => article in GOODS;

export const priceOf = (article: Article): number =>
  isProduct(article) ? GOODS[article].price : OFFERS[article].price;

/** Units of the product in one of the article. */
export function holding(article: Article, product: Product): number {
  if (isProduct(article)) return Number(article === product);
  return Number(new Map(Object.entries(OFFERS[article].holds)).get(product) ?? 0);
}

const costOf = (article: Article): number =>
  PRODUCTS.reduce((sum, product) => sum + holding(article, product) * GOODS[product].cost, 0);

export const worthOf = (units: Units, of: 'cost' | 'price'): number =>
  ARTICLES.reduce(
    (sum, article) =>
      sum + (units[article] ?? 0) * (of === 'cost' ? costOf(article) : priceOf(article)),
    0,
  );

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
  /** What the deliverer handed over, and the least that was invoiced since: of that alone something can be missing. */
  report?: { taken: Units; asked: Units };
  /** It was reported and paid by mistake, and is on the road again. */
  isMistaken?: boolean;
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
  /** Units that counting the store has found more or less. */
  readonly counted: Partial<Record<Product, number>> = {};

  /** Units that the client has; before the office decides, also those that the deliverer brought back. */
  gone({ place, units, missing, isOpen }: NotedOrder, article: Article): number {
    if (place === 'voided' || place === 'deleted') return 0;
    const back = place === 'client' && !isOpen ? (missing[article] ?? 0) : 0;
    return (units[article] ?? 0) - back;
  }

  stockOf(product: Product): number {
    const bought = this.purchases.filter(({ isReceived }) => isReceived);
    return (
      this.opening +
      bought.reduce((sum, { units }) => sum + (units[product] ?? 0), 0) +
      (this.counted[product] ?? 0) -
      this.orders.reduce(
        (sum, order) =>
          ARTICLES.reduce(
            (all, article) => all + this.gone(order, article) * holding(article, product),
            sum,
          ),
        0,
      )
    );
  }

  /** What is sold for good, with what the client took of it. */
  keptBy(order: NotedOrder): Units | null {
    if (order.place !== 'client' || order.isOpen) return null;
    return Object.fromEntries(ARTICLES.map((article) => [article, this.gone(order, article)]));
  }
}
