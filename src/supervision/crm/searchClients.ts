import type { Cliente } from '@/core/records/cliente';

/** The first clients that match, in list order; none for a text of fewer than two characters. */
function firstMatches(
  clientes: Cliente[],
  text: string,
  most: number,
  matches: (cliente: Cliente) => boolean,
): Cliente[] {
  const found: Cliente[] = [];
  if (text.length < 2) return found;
  for (const cliente of clientes) {
    if (matches(cliente) && found.push(cliente) === most) break;
  }
  return found;
}

const anyHolds = (fields: (string | null | undefined)[], text: string) =>
  fields.some((field) => field?.toLowerCase().includes(text.toLowerCase()));

/** For the forms of opportunities and activities: by name, place or phone. */
export const searchClients = (clientes: Cliente[], text: string) =>
  firstMatches(
    clientes,
    text,
    5,
    ({ nombre, nombre_negocio, ciudad, zona, ruta, barrio, celular, telefono }) =>
      anyHolds([nombre, nombre_negocio, ciudad, zona, ruta, barrio, celular, telefono], text),
  );

/** For a campaign's target: by name or code. */
export const searchCampaignClients = (clientes: Cliente[], text: string) =>
  firstMatches(clientes, text, 10, ({ nombre, nombre_negocio, codigo }) =>
    anyHolds([nombre, nombre_negocio, codigo], text),
  );
