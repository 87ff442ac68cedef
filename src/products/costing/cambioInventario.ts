import type { TimestampLike } from '@/core/time/timestamps';

/** Document historial_cambios_inventario/{auto id}: one changed value of a product. */
export interface CambioInventario {
  id?: string;
  sku: string;
  producto: string;
  presentacion: string;
  /** "STOCK", "COSTO", "VALIDA_STOCK", "NOMBRE", "CATEGORIA", "PRESENTACION", "MIN_PEDIDO", "EMPAQUE" or "PRECIO (LIST NAME)". */
  tipoCambio: string;
  valorAnterior: number | string;
  valorNuevo: number | string;
  usuario: string;
  usuarioId: string;
  fecha: TimestampLike;
  createdAt?: TimestampLike;
  detalle?: string;
  origen?: string;
}

/** What callers hand over; the write adds `createdAt` and a missing actor. */
export type NuevoCambioInventario = Omit<
  CambioInventario,
  'id' | 'createdAt' | 'usuario' | 'usuarioId'
> & {
  usuario?: string;
  usuarioId?: string;
};
