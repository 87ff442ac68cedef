/*
 * Reads stored products field by field, with `precios` as a map whose entries come in two forms.
 * The `satisfies` clause at the end keeps the table complete: a field added to `Producto`, even an
 * optional one, does not compile until its kind is listed here. `id` is left out of that demand.
 */
import { createRecordReader, type FieldKind, mapOf, recordOf } from '@/core/documents/fieldKinds';
import type { PriceEntryDetail, Producto } from '@/core/records/producto';

/**
 * Used for entries that are neither number nor text: 12000 and '12000' pass through `priceEntry`
 * unchanged, while { precio: 12000 } is read by this table.
 */
const priceDetail = recordOf<PriceEntryDetail>({
  precio_base: 'number',
  precio: 'number',
  precio_venta: 'number',
  margen: 'number',
  costo: 'number',
});

/** A bare number is a price too. */
const priceEntry = (stored: unknown) =>
  typeof stored === 'number' || typeof stored === 'string' ? stored : priceDetail(stored);

/** A document of `productos`, with its id. */
export const readStoredProduct = createRecordReader<Producto>({
  sku: 'text',
  nombre: 'text',
  activo: 'flag',
  categoria: 'text',
  presentacion: 'text',
  pres: 'text',
  unidad_medida: 'text',
  stock_disponible: 'number',
  validar_stock: 'flag',
  min_pedido: 'number',
  costo: 'number',
  precios: mapOf(priceEntry),
  empaquePredeterminado: 'text',
  empaque: 'text',
  empaque_venta: 'text',
  precio: 'number',
  precio_base: 'number',
  precio_general: 'number',
  stockAgotadoAt: 'moment',
  fechaAgotado: 'moment',
  createdAt: 'moment',
  updatedAt: 'moment',
  costoManualActual: 'number',
  costoManualActualizadoMs: 'number',
  costoManualActualizadoAt: 'moment',
  costoManualOrigenLogId: 'text',
  descripcion: 'text',
  linea: 'text',
  category: 'text',
  unidad: 'text',
  stock: 'number',
} satisfies Record<Exclude<keyof Producto, 'id'>, FieldKind>);
