import type { Cliente } from '@/core/records/cliente';
import { distinctTexts, firstFilledText } from '@/core/text/trimmedText';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import { findListClient } from '@/seller/route-panels/routeListRows';
import type { RouteRowLike } from '@/seller/route-panels/routePareto';

export interface ParetoClient {
  code: string;
  name: string;
}

export interface ParetoRoute {
  /** Each client once, however many rows name it. */
  clients: ParetoClient[];
  /** Every id and code of the route's clients, as they are stored. */
  identifiers: string[];
  find(identifier: unknown): ParetoClient | undefined;
}

export function readParetoRoute(
  rows: readonly RouteRowLike[],
  clientes: readonly Cliente[],
): ParetoRoute {
  const byCode = new Map<string, ParetoClient>();
  const byIdentifier = new Map<string, ParetoClient>();
  const identifiers = new Set<string>();

  for (const row of rows) {
    const named = distinctTexts([row.cliente_id, row.clienteId, row.codigo, row.id]);
    const record = named.map((text) => findListClient(clientes, text)).find(Boolean);
    const code = firstFilledText(record?.codigo, record?.id, ...named);
    if (!code) continue;
    const client = byCode.get(normalizeClientKey(code)) ?? {
      code,
      name: firstFilledText(
        ...[record?.nombre_negocio, record?.nombre],
        ...[row.cliente, row.nombre_negocio, row.nombre, code],
      ),
    };
    byCode.set(normalizeClientKey(code), client);
    for (const identifier of distinctTexts([...named, record?.id, record?.codigo])) {
      identifiers.add(identifier);
      byIdentifier.set(normalizeClientKey(identifier), client);
    }
  }
  return {
    clients: [...byCode.values()],
    identifiers: [...identifiers],
    find: (identifier) => byIdentifier.get(normalizeClientKey(identifier)),
  };
}
