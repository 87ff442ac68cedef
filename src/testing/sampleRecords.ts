import type { Cliente } from '@/core/records/cliente';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { VisitaCliente } from '@/core/records/visitRecords';

// Records for tests. Each has only what its type demands, so that a test names all that it depends on.

/** An order of the client "C-1", without lines, state or date. */
export function anOrder(fields: Partial<Pedido> = {}): Pedido {
  return { id: 'p-1', clienteId: 'C-1', items: [], total: 0, ...fields };
}

/** Its subtotal follows from its price and units. */
export function anOrderLine(fields: Partial<ItemPedido> = {}): ItemPedido {
  const { sku = 'A', precio = 0, qty, unidades } = fields;
  const subtotal = precio * (qty ?? unidades ?? 0);
  return { sku, nombre: `Producto ${sku}`, precio, subtotal, ...fields };
}

/** Its id is its code. */
export function aClient(fields: Partial<Cliente> = {}): Cliente {
  const { codigo = 'C-1' } = fields;
  return { id: codigo, codigo, nombre: 'Tienda', ...fields };
}

/** Its id and name follow from its SKU. */
export function aProduct(fields: Partial<Producto> = {}): Producto {
  const { sku = 'A' } = fields;
  return { id: sku, sku, nombre: `Producto ${sku}`, ...fields };
}

/** A visit to the client "C-1", without kind or date. */
export function aVisit(fields: Partial<VisitaCliente> = {}): VisitaCliente {
  return { id: 'v-1', clienteCodigo: 'C-1', fecha: '', ...fields };
}

/** Just assigned, without orders, amounts or date. */
export function aManifest(fields: Partial<ManifiestoEntrega> = {}): ManifiestoEntrega {
  return {
    id: 'm-1',
    entregadorId: 'e-1',
    entregadorNombre: 'Entregador',
    numeroManifiesto: null,
    estado: 'ASIGNADO',
    fecha: null,
    createdAt: null,
    fechaISO: '',
    creadoPorId: '',
    creadoPorNombre: '',
    totalPedidosRuta: 0,
    totalValorDeclarado: 0,
    totalValorOriginal: 0,
    costoMercancia: 0,
    costoAjustesNegativos: 0,
    costoMercanciaFinal: 0,
    tarifaBase: 0,
    ...fields,
  };
}
