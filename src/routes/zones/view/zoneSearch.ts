import type { Cliente } from '@/core/records/cliente';

/** Whether a client, or the reason why it is left out, holds what was typed. */
export function matchesZoneSearch(search: string, client: Cliente, reason?: string): boolean {
  const wanted = search.trim().toLowerCase();
  if (!wanted) return true;
  const { nombre, nombre_negocio, barrio, direccion, ciudad, codigo, id } = client;
  const texts = [nombre, nombre_negocio, barrio, direccion, ciudad, codigo, id, reason];
  return texts.filter(Boolean).join(' ').toLowerCase().includes(wanted);
}
