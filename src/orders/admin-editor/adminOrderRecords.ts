import type { Numeracion } from '@/core/records/numeracion';
import { getLineUnits } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';

/** Marks of offers and returns, which decide about stock and bonuses: a line has them or hasn't. */
function marksOf(line: ItemPedido): Partial<ItemPedido> {
  const { componentes, oferta_aplicada_id, bloqueado, esBonificacion, reintegrarInventario } = line;
  return {
    ...(componentes && { componentes }),
    ...(oferta_aplicada_id && { oferta_aplicada_id }),
    ...(typeof bloqueado === 'boolean' && { bloqueado }),
    ...(typeof esBonificacion === 'boolean' && { esBonificacion }),
    ...(typeof reintegrarInventario === 'boolean' && { reintegrarInventario }),
  };
}

const plainFields = (line: ItemPedido) => ({
  sku: line.sku,
  nombre: line.nombre,
  precio: line.precio,
  subtotal: line.subtotal,
  descuento: line.descuento ?? 0,
  tag: line.tag ?? '',
  empaque: line.empaque || 'UNIDAD',
  presentacion: line.presentacion || line.pres || '',
});

/** Stored lines as the editor works on them: the quantity in `unidades`, every default filled. */
export function toEditorLines(items: ItemPedido[] | undefined): ItemPedido[] {
  return (items ?? []).map((line) => ({
    ...plainFields(line),
    unidades: getLineUnits(line),
    ...marksOf(line),
  }));
}

/** Editor lines as an order stores them, with all that an offer or a return has put on them. */
export function toStoredLines(lines: ItemPedido[]): ItemPedido[] {
  return lines.map((line) => {
    const units = getLineUnits({ unidades: line.unidades });
    return { ...plainFields(line), qty: units, unidades: units, ...marksOf(line) };
  });
}

/** The number that the next order should get; null without an active numbering. */
export function previewInvoiceNumber(numeraciones: Numeracion[], orders: Pedido[]): string | null {
  const numbering = numeraciones.find(({ activa }) => activa);
  if (!numbering) return null;
  const { prefijo, siguienteNum, numInicial } = numbering;
  let highest = 0;
  for (const { facturaNum } of orders) {
    if (typeof facturaNum !== 'string' || !facturaNum.startsWith(prefijo)) continue;
    const number = Number.parseInt(facturaNum.slice(prefijo.length), 10);
    if (number > highest) highest = number;
  }
  return `${prefijo}${Math.max(siguienteNum || numInicial || 1, highest + 1)}`;
}
