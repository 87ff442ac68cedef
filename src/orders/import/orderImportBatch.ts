/*
 * Turns the parsed lines into orders and sends them in slices. `processOrderImportBatch` first has
 * `buildImportedOrders` check and group all lines, so that an error found there leaves nothing
 * sent. Sellers, clients and products are indexed once, then each line is added to the order of
 * its number. The sequence of the orders must stay that of their first lines, because a failed
 * import is reported as a count of orders from the start.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Cliente } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import {
  importarPedidosMasivos,
  type NewOrder,
  OrderImportError,
} from '@/core/services/orderServices';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { getUserDisplayName, normalizeIdentifier } from '@/core/users/userNames';
import { indexProductsBySku } from '@/orders/card/productSearch';
import type { OrderImportLine } from '@/orders/import/orderImportRecords';

export interface OrderImportContext {
  catalogo: Producto[];
  currentUser: AdminUser | null;
  adminUsers: AdminUser[];
  clientes: Cliente[];
  formasDePago: MaestroItem[];
}

/**
 * `onProgress` receives a percentage from 0 to 100. An `OrderImportError` counts the orders in the sequence in
 * which their numbers first appear in the lines.
 */
export type ProcessFullBatch = (
  lines: OrderImportLine[],
  onProgress: (percent: number) => void,
) => Promise<void>;

/** Orders after which the progress is told. */
const PROGRESS_STEP = 450;
/** Milliseconds in which the screen draws the progress. */
const STEP_PAUSE = 10;

/** The active users behind every name, id and address that a sheet may hold for a seller. */
function indexSellers(users: readonly AdminUser[]): Map<string, Set<AdminUser>> {
  // A set for each identifier, as two users may share a name. One user whose id and username are
  // equal is still counted once and doesn't become ambiguous.
  const index = new Map<string, Set<AdminUser>>();
  for (const user of users) {
    // Only an explicit `false` excludes a user; one without the field counts as active.
    if (user.activo === false) continue;
    const { id, uid, userId, authUid, username, displayName, name, nombre, email, authEmail } =
      user;
    for (const value of [
      ...[id, uid, userId, authUid, username, displayName, name, nombre, email, authEmail],
    ]) {
      const identifier = normalizeIdentifier(value);
      const named = index.get(identifier) ?? new Set();
      index.set(identifier, named.add(user));
    }
  }
  return index;
}

/**
 * Finds the one active user whom the seller cell names. Two users under the same identifier are an
 * error, not a choice, since the order would otherwise go to whichever came first.
 */
function findSeller(index: Map<string, Set<AdminUser>>, line: OrderImportLine): AdminUser {
  const { numero_pedido: number, vendedor } = line;
  const identifier = normalizeIdentifier(vendedor);
  // Checked before the lookup, because users with empty fields may be indexed under an empty
  // identifier.
  if (!identifier) throw new Error(`El pedido ${number} no tiene vendedor.`);
  // Two entries are enough to tell none, one and several apart.
  const [seller, another] = index.get(identifier) ?? [];
  if (!seller || another) {
    const problem = another ? 'es ambiguo' : 'no existe';
    throw new Error(`El vendedor "${vendedor}" del pedido ${number} ${problem} en Usuarios.`);
  }
  // The id goes into the order and is compared between its lines, so a user without one can't be
  // used.
  if (!seller.id) throw new Error(`El vendedor del pedido ${number} no tiene un ID válido.`);
  return seller;
}

/**
 * A part of the name is enough: '15 d' finds 'CRÉDITO 15 DÍAS'. The first match in the list wins;
 * an empty cell or no match gives the default term.
 */
function findPaymentTerm(terms: readonly MaestroItem[], cell: OrderImportLine['forma_pago']) {
  const wanted = toTrimmedText(cell).toLowerCase();
  const term = wanted && terms.find(({ nombre }) => nombre?.toLowerCase().includes(wanted));
  return term || { id: 'fp-1', nombre: 'Efectivo' };
}

/** One order for each order number; throws a text for the user when a client, seller or product is unknown. */
export function buildImportedOrders(
  lines: OrderImportLine[],
  { catalogo, currentUser, adminUsers, clientes, formasDePago }: OrderImportContext,
): NewOrder[] {
  // Whoever imports is recorded in each order, so nothing is built without that user's id.
  const creadoPorId = toTrimmedText(currentUser?.id);
  if (!creadoPorId) {
    throw new Error('No se pudo identificar al usuario responsable de la importación.');
  }
  const creator = getUserDisplayName(currentUser, creadoPorId);
  const sellers = indexSellers(adminUsers);
  const products = indexProductsBySku(catalogo);
  const clients = new Map<string, Cliente>();
  for (const client of clientes) {
    const code = toTrimmedText(client.codigo);
    // The first client with a code wins; later duplicates are ignored.
    if (!clients.has(code)) clients.set(code, client);
  }

  // Fills an order's head from its first line, with no items and totals of 0. Date, hour, state,
  // payment and notes of later lines with the same number aren't used.
  const startOrder = (line: OrderImportLine, seller: AdminUser) => {
    const client = clients.get(line.cliente_codigo);
    if (!client) {
      throw new Error(
        `El cliente ${line.cliente_codigo} del pedido ${line.numero_pedido} no existe en el sistema.`,
      );
    }
    const term = findPaymentTerm(formasDePago, line.forma_pago);
    return {
      facturaNum: line.numero_pedido,
      clienteId: line.cliente_codigo,
      clienteNombre: client.nombre_negocio || client.nombre,
      ciudad: client.city || client.ciudad || 'N/A',
      fecha: line.fecha,
      hora: line.hora,
      estado: line.estado,
      formaDePago: term.id,
      formaDePagoNombre: term.nombre,
      vendedorId: seller.id,
      vendedorNombre: getUserDisplayName(seller, seller.id),
      creadoPorId,
      creadoPorNombre: creator,
      creadoPor: creator,
      creado_por: seller.id,
      notas: toTrimmedText(line.observaciones),
      items: [] as NonNullable<NewOrder['items']>,
      subtotal: 0,
      total: 0,
      descuento: 0,
    };
  };

  // A map keeps the sequence in which numbers first appear, even for numeric ones such as '10'
  // before '9', which a plain object would reorder.
  const orders = new Map<string, ReturnType<typeof startOrder>>();
  for (const line of lines) {
    const { numero_pedido: number, cliente_codigo: clientCode, sku_producto: sku } = line;
    if (!number) throw new Error('La importación contiene una fila sin número de pedido.');
    if (!clientCode) throw new Error(`El pedido ${number} no tiene cliente.`);
    // Looked up for every line, not just the first, so that a later line with an unknown seller
    // also stops the import.
    const seller = findSeller(sellers, line);
    const order = orders.get(number) ?? startOrder(line, seller);
    orders.set(number, order);
    // Ids are compared, not cell texts: one line may say 'ana ruiz' and the next 'u-1' if both
    // lead to the same user.
    if (order.vendedorId !== seller.id) {
      throw new Error(`El pedido ${number} contiene más de un vendedor.`);
    }
    if (order.clienteId !== clientCode) {
      throw new Error(`El pedido ${number} contiene más de un cliente.`);
    }
    const product = products.get(sku);
    // A price of 0 counts as none and is replaced by the product's `precio`.
    const precio = line.precio_unitario || toFiniteNumber(product?.precio);
    const subtotal = line.cantidad * precio;
    order.items.push({
      sku,
      nombre: product?.nombre ?? sku,
      qty: line.cantidad,
      unidades: line.cantidad,
      precio,
      subtotal,
      descuento: 0,
    });
    order.subtotal += subtotal;
    order.total += subtotal;
  }
  return [...orders.values()];
}

/** Builds every order before the first one is sent. The dashboard binds the context and hands the rest to the import screen. */
export async function processOrderImportBatch(
  lines: OrderImportLine[],
  onProgress: (percent: number) => void,
  context: OrderImportContext,
): Promise<void> {
  const orders = buildImportedOrders(lines, context);
  // With 1000 orders the slices hold 450, 450 and 100, and the progress goes 45, 90, 100; the cap
  // holds back the 135 of the last step. Without orders nothing is sent or told.
  for (let sent = 0; sent < orders.length; sent += PROGRESS_STEP) {
    if (sent > 0) await new Promise((resolve) => setTimeout(resolve, STEP_PAUSE));
    try {
      await importarPedidosMasivos(orders.slice(sent, sent + PROGRESS_STEP));
    } catch (error) {
      // Other errors carry no count of sent orders and pass through unchanged.
      if (!(error instanceof OrderImportError)) throw error;
      // The count in the error covers its own slice only. If the second slice stops after 30
      // orders, the caller is told 450 + 30 = 480.
      throw new OrderImportError(error.message, sent + error.sentCount, { cause: error });
    }
    onProgress(Math.min(100, ((sent + PROGRESS_STEP) / orders.length) * 100));
  }
}
