import type { Cliente } from '@/core/records/cliente';
import type { ListaPrecios } from '@/core/records/maestroItem';
import { findNamedPriceList } from '@/core/rules/priceLists';

const MAX_OPTIONS = 100;

/** The client in one line, as the picker shows the chosen one. */
export const clientLabel = ({ codigo, nombre, nombre_negocio }: Cliente): string =>
  `${codigo} - ${nombre} (${nombre_negocio || 'N/A'})`;

export const clientCity = ({ city, ciudad }: Cliente): string => city || ciudad || '';

/** The first clients that hold the text, in the order of the list; with an empty text simply the first. */
export function findClientOptions(clientes: readonly Cliente[], text: string): Cliente[] {
  const wanted = text.trim().toLowerCase();
  if (!wanted) return clientes.slice(0, MAX_OPTIONS);
  const options: Cliente[] = [];
  for (const client of clientes) {
    const { nombre, nombre_negocio, codigo, barrio, celular, nit } = client;
    const holdsText = [nombre, nombre_negocio, codigo, barrio, clientCity(client), celular, nit]
      .map((value) => String(value ?? '').toLowerCase())
      .some((value) => value.includes(wanted));
    if (holdsText && options.push(client) === MAX_OPTIONS) break;
  }
  return options;
}

/** Name of the client's price list, which records name by id or by name; "" when there is none at all. */
export function clientPriceList(
  client: Cliente | undefined,
  listasDePrecios: readonly ListaPrecios[],
): string {
  const stored = client?.lista_precios;
  if (!stored) return listasDePrecios[0]?.nombre ?? '';
  return findNamedPriceList(listasDePrecios, stored)?.nombre ?? stored;
}
