// What the App hands to homes and screens, as far as a subject has to know it.

import type { Cliente } from '@/core/records/cliente';

/**
 * Writes the whole value, then shows it everywhere. Rejects after the failure was shown; nothing has changed then.
 * `madeFrom` is the stored value of which it was made, when that isn't what the App shows.
 */
export type SaveShared<T> = (value: T, madeFrom?: unknown) => Promise<void>;

/**
 * Saves a client, shows the outcome and gives whether it worked; never rejects.
 * `silent` leaves out the success notice, `stay` keeps the screen instead of opening the client list.
 */
export type SaveCliente = (
  client: Partial<Cliente>,
  silent?: boolean,
  stay?: boolean,
) => Promise<boolean>;

export type MapMode = 'view' | 'edit';

export type PickedPositionHandler = (latitude: number, longitude: number) => void;

/** Opens the map dialog on a position; in "edit" the user may pick another one. */
export type OpenMap = (
  latitude: number | string,
  longitude: number | string,
  mode: MapMode,
  onPicked?: PickedPositionHandler,
) => void;

/** Opens the map dialog on a client; the event, when there is one, goes no further. */
export type OpenClientMap = (event: { stopPropagation(): void } | null, clientCode: string) => void;

/** Assigns a visit to a merchandiser, with its CRM activity. False after a failure was shown; never rejects. */
export type SaveVisit = (
  merchandiserId: string,
  clientCode: string,
  /** YYYY-MM-DD. */
  fecha: string,
  /** HH:MM. */
  hora: string,
  motivo: string,
  comentario: string,
  photos?: File | readonly File[] | null,
) => Promise<boolean>;
