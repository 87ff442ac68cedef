import { createRecordReader, isRecord, listOf } from '@/core/documents/fieldKinds';
import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';

export type ZoneChannel =
  'ESPECIALIZADO' | 'POTENCIAL' | 'RECUPERAR' | 'INTERMEDIO' | 'DISTRIBUCIÓN';

/** Document zonas_distribucion/{auto id}. `id` and `duplicate_ids` are never stored. */
export interface ZonaDistribucion {
  id: string;
  nombre: string;
  color: string;
  /** Vertices of the polygon, not closed. */
  coordenadas: LatLng[];
  total_clientes: number;
  /** Pesos. */
  venta_proyectada: number;
  composicion: Record<ZoneChannel, number>;
  /** Client codes. */
  clientes_incluidos: string[];
  /** Those that were added by hand; older zones lack it. */
  clientes_manuales?: string[];
  /** Stored with every client outside, read with those that were removed by hand. */
  clientes_excluidos: { cliente_id: string; razon: string }[];
  cumple_meta: boolean;
  /** ISO instant. */
  actualizado_en: string;
  /** ISO instant. */
  creado_en?: string;
  /** Ids of the older documents with the same name. */
  duplicate_ids?: string[];
}

export interface ZoneExclusion {
  cliente: Cliente;
  razon: string;
}

/** What a polygon holds right now. */
export interface ZoneInclusion {
  clientesDentro: (Cliente & LatLng & { origen_ubicacion: 'GPS_EXACTO' | 'MANUAL' })[];
  total: number;
  /** Pesos. */
  ventaProyectada: number;
  composicion: Record<ZoneChannel, number>;
  cumpleMeta: boolean;
  clientesExcluidos: ZoneExclusion[];
}

export const DEFAULT_ZONE_COLOR = '#FF0000';

export const REMOVED_BY_HAND = 'Excluido manualmente';

const isCorner = (stored: unknown) =>
  isRecord(stored) && Number.isFinite(stored.lat) && Number.isFinite(stored.lng);

const readZoneFields = createRecordReader<ZonaDistribucion>(
  {
    nombre: 'text',
    color: (stored) =>
      typeof stored === 'string' && /^#[0-9a-f]{6}$/i.test(stored) ? stored : undefined,
    coordenadas: listOf((stored) => (isCorner(stored) ? stored : undefined)),
    clientes_incluidos: listOf('text'),
    clientes_manuales: listOf('text'),
    clientes_excluidos: listOf((stored) =>
      isRecord(stored) && stored.razon === REMOVED_BY_HAND ? stored : undefined,
    ),
    actualizado_en: 'text',
    creado_en: 'text',
  },
  {
    nombre: '',
    color: DEFAULT_ZONE_COLOR,
    coordenadas: [],
    clientes_incluidos: [],
    clientes_excluidos: [],
    actualizado_en: '',
  },
);

/** A document of zonas_distribucion. */
export function readZone(id: string, stored: Record<string, unknown>): ZonaDistribucion {
  return readZoneFields({ ...stored, id });
}
