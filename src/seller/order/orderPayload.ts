/*
 * Checks an order's lines against the stock and shapes them for the server. The lines, client and
 * seller of the card pass through one shared builder, which a new order uses as it is and a
 * correction extends with the stored order's date, seller and edit count. The total is summed from
 * the lines as they are sent. Two more steps serve the time around a save: comparing the lines of
 * two orders, and working out the client's new figures from the sale and the client's other
 * orders.
 */
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Cliente } from '@/core/records/cliente';
import type { Numeracion } from '@/core/records/numeracion';
import { unitsByUnidades } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { classifyClientSegment } from '@/core/rules/clientSegment';
import type { OrderPatch } from '@/core/services/orderServices';
import { foldText } from '@/core/text/foldText';
import { sumLineSubtotals } from '@/orders/admin-editor/adminOrderLines';
import { toClientChange } from '@/seller/identity/clientChange';
import { jointShortages, type LineCheck, validateLineStock } from '@/seller/identity/lineStock';
import type { SignedInSeller } from '@/seller/identity/signedInSeller';
import { ordersOfClient } from '@/seller/order/heldOrder';

/** Also fails for an order without lines. */
export function validateOrderStock(
  lines: readonly ItemPedido[],
  catalogo: readonly Producto[],
): LineCheck {
  // Shortages across lines are looked for only when no line fails by itself, so a line's own error
  // is not joined by one for the sum.
  const ofLines = lines.flatMap((line) => validateLineStock(line, catalogo).errores);
  const errores = ofLines.length > 0 ? ofLines : jointShortages(lines, catalogo);
  // For an order without lines `valido` is false while `errores` is empty, so a caller can't count
  // on a message being there.
  return { valido: lines.length > 0 && errores.length === 0, errores };
}

/** An empty list may still be on its way: the server says then whether there is one. */
export const lacksActiveNumbering = (numeraciones: readonly Numeracion[]): boolean =>
  numeraciones.length > 0 && !numeraciones.some(({ activa }) => activa);

/** What a new order and an edit have in common. */
export interface OrderPayloadInput {
  lines: readonly ItemPedido[];
  /**
   * The order names this client by `codigo`, not by the document id.
   */
  client: Cliente;
  comment: string;
  seller: SignedInSeller;
  /** `YYYY-MM-DD` and `HH:mm`. */
  date?: string;
  /**
   * Left out, a new order goes without it and an edit keeps the stored one.
   */
  time?: string;
}

/** A new order says null for what a line lacks, an edit leaves it out. */
export function toSentLine(line: ItemPedido, missing: null | undefined): ItemPedido {
  const units = unitsByUnidades(line);
  // Compared with the unaccented lower-case word, so the tag has to be folded first. On a return,
  // a `reintegrarInventario` that was never set is sent as true, and only an explicit false stays
  // false.
  const isReturn = foldText(line.tag).includes('devolucion');
  return {
    sku: String(line.sku),
    nombre: line.nombre,
    precio: toFiniteNumber(line.precio),
    qty: units,
    unidades: units,
    subtotal: toFiniteNumber(line.subtotal),
    descuento: toFiniteNumber(line.descuento),
    tag: line.tag || missing,
    empaque: line.empaque || 'UNIDAD',
    componentes: line.componentes ?? missing,
    presentacion: line.presentacion || missing,
    oferta_aplicada_id: line.oferta_aplicada_id || missing,
    bloqueado: !!line.bloqueado,
    esBonificacion: !!line.esBonificacion,
    reintegrarInventario: isReturn ? line.reintegrarInventario !== false : missing,
  };
}

function orderContent(input: OrderPayloadInput, missing: null | undefined): Omit<Pedido, 'id'> {
  const { client } = input;
  const items = input.lines.map((line) => toSentLine(line, missing));
  // Fields that are undefined drop out here, while null stays. That is how `missing` decides
  // whether a line names what it lacks.
  return stripUndefinedDeep({
    clienteId: client.codigo,
    clienteNombre: client.nombre_negocio || client.nombre,
    items,
    total: sumLineSubtotals(items),
    canal: client.canal || undefined,
    ciudad: client.ciudad || undefined,
    notas: input.comment,
    vendedorId: input.seller.userId,
    fecha: input.date,
    hora: input.time,
  });
}

export const buildNewOrder = (input: OrderPayloadInput) => orderContent(input, null);

/** A correction leaves a colleague's order the colleague's sale: only the office gives it to somebody else. */
export function buildOrderPatch(input: OrderPayloadInput, stored: Pedido): OrderPatch {
  const { userId, name, profile, roleId } = input.seller;
  // An empty text falls back to the stored moment too, so a correction doesn't move the order to
  // another day.
  const moment = { date: input.date || stored.fecha, time: input.time || stored.hora };
  // An order that names no seller counts as the editor's own and gets the editor's id.
  const isOfColleague = Boolean(stored.vendedorId) && stored.vendedorId !== userId;
  // The spread order matters: `orderContent` puts the editor in `vendedorId`, and the colleague's
  // id must come after it to win.
  return {
    ...orderContent({ ...input, ...moment }, undefined),
    ...(isOfColleague
      ? { vendedorId: stored.vendedorId }
      : { vendedorNombre: name, vendedorCelular: profile?.celular ?? '' }),
    comentario: input.comment,
    num_ediciones: toFiniteNumber(stored.num_ediciones) + 1,
    updatedBy: name,
    usuarioEditor: name,
    updatedById: userId,
    usuarioEditorId: userId,
    updatedByRole: roleId,
    usuarioEditorRol: roleId,
  };
}

/**
 * The order of the lines counts. Subtotals are rounded, so 5999.6 equals 6000, and a missing tag
 * equals an empty one. Names and discounts are not compared.
 */
const linesText = (lines: readonly ItemPedido[] = []) =>
  JSON.stringify(
    lines.map((line) => [
      line.sku,
      unitsByUnidades(line),
      Math.round(line.subtotal),
      line.tag || '',
    ]),
  );

/** The same goods for the same money. */
export const haveSameLines = (one: Pick<Pedido, 'items'>, other: Pick<Pedido, 'items'>) =>
  linesText(one.items) === linesText(other.items);

/** What a sale on `date` changes of its client. The order counts once, whether `orders` has it already or not. */
export function clientAfterSale(
  client: Cliente,
  sale: Pick<Pedido, 'id' | 'total'>,
  orders: readonly Pedido[],
  date: string,
): Partial<Cliente> {
  // The sale is taken out by its id and added again with the total given here. The list therefore
  // has at least one entry, and the average below never divides by zero.
  const sales = [...ordersOfClient(orders, client.codigo).filter(({ id }) => id !== sale.id), sale];
  const sold = sales.reduce((sum, { total }) => sum + toFiniteNumber(total), 0);
  // With earlier orders of 100,000 and 200,000 and a sale of 48,000 this is 348,000 / 3 = 116,000.
  const figures = { ticket_promedio: Math.round(sold / sales.length), ultimo_visita: date };
  return toClientChange(client, {
    ...figures,
    last_order_date: date,
    last_order_status: 'Recibido',
    last_order_total: sale.total,
    canal: classifyClientSegment(
      { ...figures, frecuencia_dias: client.frecuencia_dias || 15 },
      new Date(),
    ),
    canal_origen: 'AUTOMATICO',
  });
}
