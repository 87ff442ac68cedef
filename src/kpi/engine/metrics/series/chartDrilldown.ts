/** A sale line behind a point of a chart. */
export interface ChartDrilldownRecord {
  /** YYYY-MM-DD. */
  date: string;
  /** Pesos. */
  amount: number;
  units: number;
  clientName?: string;
  clientId?: string;
  productName?: string;
  sku?: string;
  presentacion?: string;
  salespersonName?: string;
  segment?: string;
  zone?: string;
  city?: string;
  hood?: string;
  orderId?: string;
  category?: string;
}

const KEPT_KEYS = 240;
const KEPT_SERIES = 24;

interface Drilldown {
  resolver: () => ChartDrilldownRecord[];
  records?: ChartDrilldownRecord[];
}

type Registrations = Map<string, { deref(): Drilldown | undefined }>;

const latestKeys: Registrations = new Map();

/** Oldest first. Keys don't tell scopes apart, so the series shown last has the say. */
const latestSeries = new Set<Registrations>();

/** A resolver holds on to its orders. Only they hold on to it, or no replaced list would be freed. */
const drilldownsByOrders = new WeakMap<object, Drilldown[]>();

let seriesAtWork: Registrations | undefined;

function dropOldest<K>(kept: Map<K, unknown> | Set<K>, limit: number): void {
  for (const oldest of kept.keys()) {
    if (kept.size <= limit) return;
    kept.delete(oldest);
  }
}

function keepWith(orders: object, drilldown: Drilldown): WeakRef<Drilldown> {
  const kept = drilldownsByOrders.get(orders);
  if (kept) kept.push(drilldown);
  else drilldownsByOrders.set(orders, [drilldown]);
  return new WeakRef(drilldown);
}

/**
 * Returns the key. 240 keys are kept, the earliest registered go first.
 * With `orders`, the list that the records come from, the key lasts no longer than that list.
 */
export function registerDrilldown(
  key: string,
  resolver: () => ChartDrilldownRecord[],
  orders?: object,
): string {
  const drilldown: Drilldown = { resolver };
  const reference = orders ? keepWith(orders, drilldown) : { deref: () => drilldown };
  seriesAtWork?.set(key, reference);
  latestKeys.set(key, reference);
  dropOldest(latestKeys, KEPT_KEYS);
  return key;
}

function makeNewest(series: Registrations): void {
  if (!series.size) return;
  latestSeries.delete(series);
  latestSeries.add(series);
  dropOldest(latestSeries, KEPT_SERIES);
}

// Apart from the recording, so that what the engine remembers doesn't hold the finished work.
const renewalOf = (series: Registrations) => () => makeNewest(series);

/**
 * Runs sliced work and notes what it registers, also when other work runs between its slices.
 * Call `registerAgain` whenever the result is answered from memory; it holds no order list.
 */
export function* recordDrilldowns<T, Pause>(
  work: Iterator<Pause, T>,
): Generator<Pause, { result: T; registerAgain(): void }> {
  const series: Registrations = new Map();
  for (;;) {
    const outer = seriesAtWork;
    seriesAtWork = series;
    let step: IteratorResult<Pause, T>;
    try {
      step = work.next();
    } finally {
      seriesAtWork = outer;
    }
    if (step.done) {
      makeNewest(series);
      return { result: step.value, registerAgain: renewalOf(series) };
    }
    yield step.value;
  }
}

/** [] for an unknown key; a failing resolver throws. */
export function getChartDrilldown(key: string): ChartDrilldownRecord[] {
  for (const registrations of [...[...latestSeries].reverse(), latestKeys]) {
    const drilldown = registrations.get(key)?.deref();
    if (!drilldown) continue;
    drilldown.records ??= drilldown.resolver();
    return drilldown.records;
  }
  return [];
}
