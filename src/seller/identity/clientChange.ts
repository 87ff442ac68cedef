import type { Cliente } from '@/core/records/cliente';

/**
 * What the App's client save takes for a change of some fields. The rest stays out: the office may have changed it since
 * this device read the client. Without its names the save would make some up.
 */
export function toClientChange(client: Cliente, fields: Partial<Cliente>): Partial<Cliente> {
  const { id, codigo, nombre, nombre_negocio } = client;
  return { id, codigo, nombre, nombre_negocio, ...fields };
}
