/*
 * Builds the zone records: a client or shop that no written zone lists joins the zone whose name
 * its zona field bears, unless it is inactive, and the zone's composition, projected sales and
 * totals grow with it. Listed ones are passed over, so that they do not count twice.
 */
import type { Cliente } from '@/core/records/cliente';
import { classifyClientSegment, estimateRouteRevenue } from '@/core/rules/clientSegment';
import type { DemoWorld } from './world';

/** The zones with their clients; the written lists know neither the free shops nor a larger company's clients. */
export function layOutZones(
  { files, records, now }: DemoWorld,
  clients: readonly Cliente[],
  freeShops: readonly Cliente[],
  longAgo: Date,
): void {
  const listed = new Set(files.zones.flatMap((zone) => zone.clientes_incluidos));
  const unlisted = [...clients, ...freeShops].filter(({ id }) => !listed.has(id));
  for (const zone of files.zones) {
    const added = unlisted.filter(({ zona, activo }) => zona === zone.nombre && activo !== false);
    // A copy, since the counting below would otherwise change the shared material.
    const composicion = { ...zone.composicion };
    for (const client of added) {
      const segment = classifyClientSegment(client, now);
      // INACTIVO is counted under DISTRIBUCIÓN.
      composicion[segment === 'INACTIVO' ? 'DISTRIBUCIÓN' : segment] += 1;
    }
    const venta_proyectada = zone.venta_proyectada + Math.round(estimateRouteRevenue(added, now));
    records.put('zonas_distribucion', {
      ...zone,
      composicion,
      venta_proyectada,
      cumple_meta: venta_proyectada >= 3_000_000,
      total_clientes: zone.total_clientes + added.length,
      clientes_incluidos: [...zone.clientes_incluidos, ...added.map(({ id }) => id)],
      creado_en: longAgo.toISOString(),
      actualizado_en: now.toISOString(),
    });
  }
}
