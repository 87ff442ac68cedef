import type { Cliente } from '@/clients/record/cliente';
import type { LatLng } from '@/routes/services/geometry';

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
