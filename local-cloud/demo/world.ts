import type { Cliente } from '@/core/records/cliente';
import type { Producto } from '@/core/records/producto';
import type { Usuario } from '@/core/users/userRecords';
import type { DemoCalendar } from './material/calendar';
import type { DemoFiles } from './material/demoFiles';
import type { RecordWriter } from './records';

/** How much happened in the company. */
export interface CompanySize {
  /** In 13 months. */
  orders: number;
  visits: number;
  /** Of support; the written ones when not given. */
  tickets?: number;
  /** Delivery records, milestones and the like go back so many days. */
  detailedDays: number;
  /** The books begin so many months before the present one. */
  bookedMonths: number;
}

/** What every part of the company is laid out with. */
export interface DemoWorld {
  files: DemoFiles;
  calendar: DemoCalendar;
  /** The present moment; nothing that is done lies after it. */
  now: Date;
  size: CompanySize;
  /** Orders in relation to the 450 for which the material's amounts are written. */
  scale: number;
  records: RecordWriter;
  clients: ReadonlyMap<string, Cliente>;
  products: ReadonlyMap<string, Producto>;
  users: ReadonlyMap<string, Usuario>;
}

export function demoWorld(
  given: Omit<DemoWorld, 'scale' | 'clients' | 'products' | 'users'>,
): DemoWorld {
  const { files, size } = given;
  return {
    ...given,
    scale: size.orders / 450,
    clients: new Map(files.clients.map((client) => [client.codigo, client])),
    products: new Map(files.products.map((product) => [product.sku, product])),
    users: new Map(files.users.map((user) => [user.id, user])),
  };
}

export const personName = (world: DemoWorld, id: string): string =>
  world.users.get(id)?.displayName ?? id;

export const presentStock = (world: DemoWorld, sku: string): number =>
  Math.round((world.products.get(sku)?.stock_disponible ?? 0) * world.scale);

/** Names of a configured list by id. */
export const masterNames = (files: DemoFiles, list: string): Map<string, string> =>
  new Map(
    ((files.configuration[list]?.items ?? []) as { id: string; nombre: string }[]).map(
      ({ id, nombre }) => [id, nombre],
    ),
  );

/** A moment of the past: a time of today that is still to come becomes the present one. */
export const pastMoment = (world: DemoWorld, day: string, time: string): Date => {
  const moment = world.calendar.moment(day, time);
  return new Date(Math.min(moment.getTime(), world.now.getTime()));
};

/** One of the texts, the next one at every call: all are used before one comes again. */
export function takeInTurn<T>(entries: readonly T[]): () => T {
  let next = 0;
  return () => {
    const entry = entries[next % entries.length];
    if (entry === undefined) throw new Error('There is nothing to take.');
    next += 1;
    return entry;
  };
}
