/*
 * Builds the rows of the inventory trail from manual changes, stored movements and purchase
 * invoices. Each source has its own conversion to the common shape, with the catalogue filling in
 * product texts that the source lacks. Stored movements must be entered before invoices, because
 * they collect the covered lines that keep a purchase from being told twice. The result is
 * unsorted, and stocks are set only where a source tells them, so the caller has to sort the rows
 * and count the missing stocks.
 */
import { formatCount } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { forEachInSlices } from '@/core/lists/slicedWork';
import {
  type FacturaCompra,
  isGoodsReceived,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import {
  type AuditCatalogMaps,
  findAuditProduct,
  presentationOf,
} from '@/intelligence/audit-log/auditCatalog';
import { type AuditPeriod, inDateRange } from '@/intelligence/audit-log/auditPeriod';
import { upperText } from '@/intelligence/audit-log/auditValues';
import {
  changeTime,
  type ManualChange,
} from '@/intelligence/audit-log/manual-changes/manualChanges';
import type {
  MovementDirection,
  MovimientoInventario,
  StoredMovement,
} from '@/intelligence/audit-log/movements/movementRecords';

export interface MovementSources {
  /** Of the period, like the stored movements. */
  manualChanges: readonly ManualChange[];
  storedMovements: readonly StoredMovement[];
  /** All of them. */
  invoices: readonly FacturaCompra[];
  maps: AuditCatalogMaps;
  period: AuditPeriod;
}

type Named = { sku?: string; producto?: string; presentacion?: string };

/** The source's own words, else the catalogue's. */
function productTexts(source: Named, maps: AuditCatalogMaps, unnamed = 'Producto') {
  // The texts are joined with `||`, so an empty string falls through to the catalogue just like a
  // missing value.
  const product = findAuditProduct(source.sku, maps);
  return {
    producto: source.producto || product?.nombre || unnamed,
    presentacion: source.presentacion || presentationOf(product) || 'N/A',
  };
}

/**
 * The sign stays in `delta`: a change from 10 to 4 gives -6 with `SALIDA`, so readers of the units
 * take the absolute value. Equal values give 0 with `INGRESO`, a row that the merge later leaves
 * out of the list.
 */
function rowOfChange(change: ManualChange, maps: AuditCatalogMaps): MovimientoInventario {
  const before = toFiniteNumber(change.valorAnterior);
  const after = toFiniteNumber(change.valorNuevo);
  return {
    id: `hci_${change.id}`,
    timestamp: changeTime(change),
    origen: 'Ajuste Manual',
    tipo: 'STOCK',
    sku: change.sku,
    usuario: change.usuario,
    usuarioId: change.usuarioId,
    detalle: `${formatCount(before)} ➜ ${formatCount(after)}`,
    delta: after - before,
    direccion: after >= before ? 'INGRESO' : 'SALIDA',
    stockAntes: before,
    stockDespues: after,
    ...productTexts(change, maps),
  };
}

/** By type and quantity, else by the two values; null when nothing moved. */
function readFlow(movement: StoredMovement, rise: number): [MovementDirection, number] | null {
  // The direction comes from the type, so the sign of the quantity is dropped: -3 with `SALIDA` is
  // an outflow of 3.
  const units = Math.abs(toFiniteNumber(movement.cantidad));
  const type = upperText(movement.tipo);
  if (units > 0 && (type === 'INGRESO' || type === 'SALIDA')) return [type, units];
  // The two values may also be those of another kind of change, such as a price. Only for a change
  // of stock can their difference be read as units.
  if (rise === 0 || !upperText(movement.tipoCambio).includes('STOCK')) return null;
  return [rise > 0 ? 'INGRESO' : 'SALIDA', Math.abs(rise)];
}

/** Units may carry decimals. */
const ROUNDING = 1e-6;

/**
 * Returns a list so that the caller can spread it; it is empty when the code is blank or nothing
 * moved.
 */
function rowOfStored(movement: StoredMovement, maps: AuditCatalogMaps): MovimientoInventario[] {
  const sku = normalizeSkuKey(movement.sku);
  const before = toFiniteNumber(movement.valorAnterior);
  const after = toFiniteNumber(movement.valorNuevo);
  const flow = readFlow(movement, after - before);
  if (!sku || !flow) return [];
  // From 10 to 7 with a quantity of 3 the values agree and are kept as stocks. With a quantity of
  // 5 they do not, and both stocks stay undefined, as they do when either value is 0; `walkStock`
  // then counts them from the neighbouring rows where it can.
  const [direccion, delta] = flow;
  // Purchases store the quantity and a 0 in these two, which say nothing of the stock.
  const tellsStock =
    before !== 0 && after !== 0 && Math.abs(Math.abs(after - before) - delta) < ROUNDING;
  // Also kept under `stored`, because the merge later overwrites the row's `origen` with the text
  // to show, while the search for doubles still compares the origin as it was written.
  const origen = movement.origen || 'Inventario';
  const { referencia, facturaNum, pedidoId } = movement;
  const row: MovimientoInventario = {
    id: `inv_${movement.id}`,
    timestamp: movement.createdAt || movement.fecha || null,
    origen,
    tipo: movement.tipo || movement.tipoCambio || 'STOCK',
    referencia: firstFilledText(referencia, facturaNum, pedidoId) || undefined,
    sku,
    usuario: movement.usuario ?? '',
    usuarioId: movement.usuarioId,
    detalle: movement.detalle || 'Movimiento de inventario',
    delta,
    direccion,
    stockAntes: tellsStock ? before : undefined,
    stockDespues: tellsStock ? after : undefined,
    stored: { origen, movementKey: toTrimmedText(movement.movementKey) },
    ...productTexts(movement, maps),
  };
  return [row];
}

/**
 * The first date that is filled; null leaves the invoice undated.
 */
const invoiceTime = ({ createdAt, fechaCreacion, updatedAt }: FacturaCompra) =>
  createdAt || fechaCreacion || updatedAt || null;

/**
 * The code is normalised so that two spellings of it meet. Stored movements pass their `pedidoId`
 * as the document and invoices their `id`, so the two must hold the same value for a line to count
 * as covered.
 */
const lineKey = (documentId: unknown, sku: unknown) => `${documentId}|${normalizeSkuKey(sku)}`;

/** `covered` holds the lines that a stored movement tells already. */
function rowsOfInvoice(
  invoice: FacturaCompra,
  covered: ReadonlySet<string>,
  maps: AuditCatalogMaps,
): MovimientoInventario[] {
  const number = invoice.numeroFactura || invoice.id;
  const { updatedById, updatedBy, creadoPorId, creadoPor } = invoice;
  // `place` keeps the ids apart when a code stands on the invoice twice. It counts covered lines
  // too, so the id of a line does not shift when another one becomes covered.
  return readPurchaseLines(invoice).flatMap((line, place): MovimientoInventario[] => {
    // Goes by code and not by quantity: one stored movement hides every line of this invoice with
    // that code.
    if (covered.has(lineKey(invoice.id, line.sku))) return [];
    // With `??` a quantity of 0 is taken as it stands instead of passing on to the next field.
    const units = line.cantidad ?? line.qty ?? line.unidades ?? line.cantidadRecibida;
    const producto = firstFilledText(line.descripcion, line.nombre, line.producto);
    const row: MovimientoInventario = {
      id: `fc_${invoice.id}_${place}`,
      timestamp: invoiceTime(invoice),
      origen: 'Factura Compra',
      tipo: 'ENTRADA_COMPRA',
      referencia: number,
      sku: line.sku ?? '',
      usuario: firstFilledText(updatedById, updatedBy, creadoPorId, creadoPor),
      detalle: `Factura ${number} | Proveedor: ${invoice.proveedor || 'N/A'}`,
      delta: Math.abs(toFiniteNumber(units)),
      direccion: 'INGRESO',
      ...productTexts({ ...line, producto }, maps, 'Producto compra'),
    };
    return [row];
  });
}

/** One row for each record of the three sources, with their own texts. */
export async function buildMovementRows(
  sources: MovementSources,
  signal: AbortSignal,
): Promise<MovimientoInventario[]> {
  const { manualChanges, storedMovements, invoices, maps, period } = sources;
  const covered = new Set<string>();
  // As far as the other two were read: without an end, up to the present.
  const isLoaded = inDateRange({ start: period.start, end: period.end || '9999-12-31' });
  // Changes of names, prices and the like move no units and stay out.
  const rows = manualChanges
    .filter(({ tipoCambio }) => upperText(tipoCambio) === 'STOCK')
    .map((change) => rowOfChange(change, maps));
  const enterStored = (movement: StoredMovement) => {
    // Marked whether or not the movement yields a row. Without a `pedidoId` the key begins with
    // "undefined|", which matches no invoice that has an id.
    covered.add(lineKey(movement.pedidoId, movement.sku));
    rows.push(...rowOfStored(movement, maps));
  };
  const enterInvoice = (invoice: FacturaCompra) => {
    // The invoices come from all times, the stored movements only from the period. An invoice
    // outside it could have movements that were not loaded, and its lines would wrongly pass as
    // not covered.
    if (!isGoodsReceived(invoice) || !isLoaded(invoiceTime(invoice))) return;
    rows.push(...rowsOfInvoice(invoice, covered, maps));
  };
  await forEachInSlices(storedMovements, enterStored, signal);
  await forEachInSlices(invoices, enterInvoice, signal);
  return rows;
}
