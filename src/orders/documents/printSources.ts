import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { OrderClientIndex } from '@/orders/list/orderClientIndex';

/** The order's client, or what the order itself says about one that isn't loaded. */
export function printClientOf(order: Pedido, index: OrderClientIndex): Cliente {
  return (
    index.find(order)?.client ?? {
      id: order.clienteId,
      codigo: order.clienteId,
      nombre: order.clienteNombre || 'Cliente Desconocido',
      nit: 'N/A',
      nombre_negocio: order.clienteNombre || 'N/A',
      ciudad: order.ciudad || '',
      vendedor: 'N/A',
      canal: 'N/A',
      lista_precios: 'General',
      frecuencia_dias: 0,
      ticket_promedio: 0,
      direccion: '',
      telefono: '',
      celular: '',
      correo: '',
      ultimo_visita: '',
      barrio: '',
      departamento: '',
    }
  );
}

const presentationsBySku = rememberForList(
  (products: readonly Producto[]) =>
    new Map(
      products.map(({ sku, presentacion }) => [normalizeSkuKey(sku), toTrimmedText(presentacion)]),
    ),
);

interface PresentedLine {
  sku?: string;
  presentacion?: string | null;
  pres?: string;
}

/** The order with the catalogue's presentation on every line, ordered or delivered, that has none. */
export function fillLinePresentations(order: Pedido, catalogo: readonly Producto[]): Pedido {
  const presentations = presentationsBySku(catalogo);
  const fill = <Line extends PresentedLine>(line: Line): Line => {
    const isBlank = !line.presentacion?.trim() && !line.pres?.trim();
    const presentacion = isBlank && presentations.get(normalizeSkuKey(line.sku));
    return presentacion ? { ...line, presentacion } : line;
  };
  const { registroEntrega } = order;
  return {
    ...order,
    items: (order.items ?? []).map(fill),
    ...(registroEntrega && {
      registroEntrega: { ...registroEntrega, items: registroEntrega.items?.map(fill) },
    }),
  };
}
