import { createRecordReader, listOf, recordOf } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { getPriceForList } from '@/core/rules/priceLists';
import { firstFilledText } from '@/core/text/trimmedText';
import type { TimestampLike } from '@/core/time/timestamps';
import { invoicedUnitPrice } from '@/deliverer/checkout/deliveryLines';

/** One returned product. */
export interface ProductoDevolucion {
  sku: string;
  nombre: string;
  cantidadOriginal: number;
  cantidadDevuelta: number;
  /** Pesos. */
  precioUnitario: number;
  motivoProducto: string;
}

/** Document devoluciones/{auto id}: a return registered by hand. */
export interface Devolucion {
  /** Document id, never stored as a field. */
  id: string;
  /** `YYYY-MM-DD`; may be ''. */
  fecha: string;
  /** '' unless an order was found. */
  clienteId: string;
  clienteNombre: string;
  /** Id of the order that was found, else the text typed. */
  pedidoId: string;
  tipoDevolucion: 'PARCIAL' | 'TOTAL';
  /** Code of `returnReasons`. */
  motivoPrincipal: string;
  motivoDetalle: string;
  /** 'PENDIENTE' on every return created here. */
  estado: string;
  accionTomada: string;
  responsable: string;
  productos: ProductoDevolucion[];
  /** Pesos returned, and pesos of the full quantities. */
  montoDevuelto: number;
  montoTotal: number;
  origen: 'MANUAL';
  createdAt: TimestampLike;
  updatedAt: TimestampLike;
}

/** What the form holds of a return. */
export type ReturnDraft = Omit<
  Devolucion,
  'id' | 'montoDevuelto' | 'montoTotal' | 'origen' | 'createdAt' | 'updatedAt'
>;

export const NEW_RETURN_LINE: ProductoDevolucion = {
  sku: '',
  nombre: '',
  cantidadOriginal: 1,
  cantidadDevuelta: 1,
  precioUnitario: 0,
  motivoProducto: '',
};

export const EMPTY_RETURN: ReturnDraft = {
  fecha: '',
  clienteId: '',
  clienteNombre: '',
  pedidoId: '',
  tipoDevolucion: 'PARCIAL',
  motivoPrincipal: '',
  motivoDetalle: '',
  estado: 'PENDIENTE',
  accionTomada: '',
  responsable: '',
  productos: [],
};

/** A document of `devoluciones`, with its id. */
export const readStoredReturn = createRecordReader<Devolucion>(
  {
    fecha: 'day',
    clienteId: 'text',
    clienteNombre: 'text',
    pedidoId: 'text',
    tipoDevolucion: 'text',
    motivoPrincipal: 'text',
    motivoDetalle: 'text',
    estado: 'text',
    accionTomada: 'text',
    responsable: 'text',
    productos: listOf(
      recordOf<ProductoDevolucion>(
        {
          sku: 'text',
          nombre: 'text',
          cantidadOriginal: toFiniteNumber,
          cantidadDevuelta: toFiniteNumber,
          precioUnitario: toFiniteNumber,
          motivoProducto: 'text',
        },
        NEW_RETURN_LINE,
      ),
    ),
    montoDevuelto: toFiniteNumber,
    montoTotal: toFiniteNumber,
  },
  { ...EMPTY_RETURN, montoDevuelto: 0, montoTotal: 0 },
);

/** An exact match first, then an order whose id ends with the text or whose invoice number contains it. */
export function findOrderForReturn(typed: string, orders: readonly Pedido[]): Pedido | undefined {
  const text = typed.trim().toLowerCase();
  if (!text) return undefined;
  const idOf = (order: Pedido) => order.id.trim().toLowerCase();
  const invoiceOf = (order: Pedido) =>
    firstFilledText(order.facturaNum, order.factura, order.numeroFactura).toLowerCase();
  return (
    orders.find((order) => idOf(order) === text || invoiceOf(order) === text) ??
    orders.find((order) => idOf(order).endsWith(text) || invoiceOf(order).includes(text))
  );
}

/** The draft with the whole order as returned, at the prices of its invoice. */
export function withOrder(draft: ReturnDraft, order: Pedido): ReturnDraft {
  const lines = (order.items ?? []).map((line): ProductoDevolucion => {
    const units =
      toFiniteNumber(line.cantidad ?? line.qty ?? line.cantidadSolicitada ?? line.unidades) || 1;
    const listPrice = toFiniteNumber(line.precio ?? line.price ?? line.precioUnitario);
    return {
      sku: line.sku ?? '',
      nombre: line.nombre || line.name || '',
      cantidadOriginal: units,
      cantidadDevuelta: units,
      precioUnitario: invoicedUnitPrice(line, units, listPrice),
      motivoProducto: '',
    };
  });
  return {
    ...draft,
    pedidoId: order.id,
    clienteId: order.clienteId || draft.clienteId,
    clienteNombre: order.clienteNombre || draft.clienteNombre,
    productos: lines.length > 0 ? lines : draft.productos,
  };
}

/** Older products hold their name and one price under other fields. */
export type CatalogEntry = Producto & { name?: unknown; precioVenta?: unknown; price?: unknown };

export const productName = ({ nombre, name }: CatalogEntry) => firstFilledText(nombre, name);

/** What choosing the product puts into a line: without a price of its own, that of its first list that has one. */
export function productFields(product: CatalogEntry): Partial<ProductoDevolucion> {
  const prices = [
    toFiniteNumber(product.precioVenta),
    toFiniteNumber(product.price),
    ...Object.keys(product.precios ?? {}).map((list) => getPriceForList(product, list)),
  ];
  return { nombre: productName(product), precioUnitario: prices.find((price) => price > 0) ?? 0 };
}

export function computeReturnAmounts(
  lines: readonly ProductoDevolucion[],
): Pick<Devolucion, 'montoDevuelto' | 'montoTotal'> {
  return {
    montoDevuelto: lines.reduce(
      (sum, line) => sum + line.cantidadDevuelta * line.precioUnitario,
      0,
    ),
    montoTotal: lines.reduce((sum, line) => sum + line.cantidadOriginal * line.precioUnitario, 0),
  };
}
