import { auth, projectId } from '@/core/cloud/cloudClient';

export interface SharedSourceOptions<T> {
  /** Names the source; the options of the first subscription hold for everybody who uses the same key. */
  key: string;
  initialData: T;
  /** False: subscribers wait for the first real data instead of getting `initialData` at once. True when not given. */
  emitInitialData?: boolean;
  /** Milliseconds that the listener outlives its last subscriber; 60000 when not given. */
  keepAliveMs?: number;
  /** Opens the listener and gives the function that stops it. */
  start(onData: (data: T) => void, onError: (error: unknown) => void): () => void;
}

interface Subscriber<T> {
  onData(data: T): void;
  onError?(error: unknown): void;
}

class SharedSource<T> {
  private readonly subscribers = new Set<Subscriber<T>>();
  private data: T;
  private hasData: boolean;
  /** A listener that has failed mostly hears nothing more; the next subscriber, such as another try, opens a new one. */
  private hasFailed = false;
  private stop: (() => void) | null = null;
  private release: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly options: SharedSourceOptions<T>,
    private readonly forget: () => void,
  ) {
    this.data = options.initialData;
    this.hasData = options.emitInitialData ?? true;
  }

  subscribe(subscriber: Subscriber<T>): () => void {
    clearTimeout(this.release);
    this.subscribers.add(subscriber);
    if (this.hasData) subscriber.onData(this.data);
    if (!this.stop || this.hasFailed) this.open();
    return () => {
      if (this.subscribers.delete(subscriber) && !this.subscribers.size) this.scheduleRelease();
    };
  }

  private open(): void {
    this.stop?.();
    this.stop = null;
    this.hasFailed = false;
    const report = (error: unknown) => {
      this.hasFailed = true;
      for (const subscriber of [...this.subscribers]) subscriber.onError?.(error);
    };
    try {
      this.stop = this.options.start((data) => {
        this.data = data;
        this.hasData = true;
        this.hasFailed = false;
        for (const subscriber of [...this.subscribers]) subscriber.onData(data);
      }, report);
    } catch (error) {
      report(error);
    }
  }

  private scheduleRelease(): void {
    const close = () => {
      this.stop?.();
      this.forget();
    };
    const { keepAliveMs = 60_000 } = this.options;
    if (keepAliveMs > 0) this.release = setTimeout(close, keepAliveMs);
    else close();
  }
}

const sources = new Map<string, SharedSource<unknown>>();

/** One listener for all subscribers of a key; data already held is delivered before the call returns. */
export function subscribeSharedSource<T>(
  options: SharedSourceOptions<T>,
  onData: (data: T) => void,
  onError?: (error: unknown) => void,
): () => void {
  const key = options.key.trim();
  if (!key) throw new Error('La fuente compartida requiere una llave estable.');
  // A key stands for one kind of data, which the map can't know.
  let source = sources.get(key) as SharedSource<T> | undefined;
  if (!source) {
    source = new SharedSource(options, () => sources.delete(key));
    sources.set(key, source as SharedSource<unknown>);
  }
  return source.subscribe({ onData, onError });
}

/**
 * Key for the data of one project and one signed-in account: put in front of every own key; `suffix` begins with ":".
 */
export function tenantSourceKey(suffix: string): string {
  return `${projectId}:${auth.currentUser?.uid ?? 'sin-sesion'}${suffix}`;
}
