import type { LatLng } from '@/core/rules/geometry';

/** A position as the library hands it out. */
export const toMapPoint = ({ lat, lng }: LatLng) => ({ toJSON: (): LatLng => ({ lat, lng }) });

export type MapPoint = ReturnType<typeof toMapPoint>;

interface MapEvent {
  latLng?: MapPoint;
  vertex?: number;
}

type Handler = (event: MapEvent) => void;

export class Emitter {
  readonly #handlers = new Set<{ name: string; handler: Handler }>();

  addListener(name: string, handler: Handler) {
    const entry = { name, handler };
    this.#handlers.add(entry);
    return { remove: () => void this.#handlers.delete(entry) };
  }

  emit(name: string, event: MapEvent = {}): void {
    for (const entry of [...this.#handlers]) if (entry.name === name) entry.handler(event);
  }
}

const fields = new WeakMap<object, AbortController>();

/** Ends the listeners that are added with it when the field is forgotten. */
export function signalOf(field: HTMLElement): AbortSignal {
  const life = new AbortController();
  fields.set(field, life);
  return life.signal;
}

export function forgetField(field: object): void {
  fields.get(field)?.abort();
}
