import { createRecordReader, isRecord, listOf } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readScopedJson, writeScopedJson } from '@/core/storage/scopedStorage';
import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';

/** A copy of the product's row at the moment it was added, never refreshed; one line per SKU. */
export interface DraftPurchaseOrderLine extends InventoryMatrixRow {
  /** Units, at least 0. */
  cantidadAPedir: number;
}

/** Kept on the device for the user, never sent. */
export interface ConfirmedPurchaseOrder {
  /** "ORD-" and the milliseconds of its confirmation. */
  id: string;
  /** As the device's locale writes it. */
  date: string;
  items: DraftPurchaseOrderLine[];
  /** Pesos. */
  total: number;
}

const DRAFT_KEY = 'iid_draft_order';
const CONFIRMED_KEY = 'iid_confirmed_orders';

const NO_FIGURES = {
  stock: 0,
  precio: 0,
  costo: 0,
  margenPorcentaje: 0,
  ventasMensualesPromedio: 0,
  unidadesVendidasMesActual: 0,
  ventaRealMesActual: 0,
  proyeccionEsperada: 0,
  facturacionMensualPromedio: 0,
  diarioDineroNecesario: 0,
  diarioUnidadesNecesarias: 0,
  velocidadRealUnidades: 0,
  cierreProyectadoUnidades: 0,
  aceleracionNecesaria: 0,
  dailyRateForCoverage: 0,
  coberturaDias: 0,
  daysSinceLastSale: 0,
  daysLostInCycle: 0,
  lostUnitsInCycle: 0,
  lostMoneyInCycle: 0,
};

const readFigure = (stored: unknown) => (isRecord(stored) ? 0 : toFiniteNumber(stored));

const readLineFields = createRecordReader<DraftPurchaseOrderLine>(
  {
    ...Object.fromEntries(Object.keys(NO_FIGURES).map((figure) => [figure, readFigure])),
    sku: 'text',
    nombre: 'text',
    presentacion: 'text',
    cantidadAPedir: (stored) => Math.max(0, readFigure(stored)),
  },
  { ...NO_FIGURES, sku: '', nombre: 'Sin Nombre', presentacion: '', cantidadAPedir: 0 },
);

const readLines = listOf((stored) => {
  const line = readLineFields(stored);
  return line.sku.trim() ? line : undefined;
});

const readOrderFields = createRecordReader<ConfirmedPurchaseOrder>(
  { id: 'text', date: 'text', items: readLines, total: readFigure },
  { id: '', date: '', items: [], total: 0 },
);

const readOrders = listOf((stored) => {
  const order = readOrderFields(stored);
  return order.id ? order : undefined;
});

/** The draft that inventory health and the rotation assistant share on this device. */
export function readDraftOrder(): DraftPurchaseOrderLine[] {
  return readLines(readScopedJson(DRAFT_KEY));
}

/** Replaces the whole draft. */
export function writeDraftOrder(lines: DraftPurchaseOrderLine[]): void {
  writeScopedJson(DRAFT_KEY, lines);
}

/** Newest first. */
export function readConfirmedOrders(): ConfirmedPurchaseOrder[] {
  return readOrders(readScopedJson(CONFIRMED_KEY));
}

export function writeConfirmedOrders(orders: ConfirmedPurchaseOrder[]): void {
  writeScopedJson(CONFIRMED_KEY, orders);
}

/** Pesos. */
export const draftLineCost = (line: DraftPurchaseOrderLine): number =>
  line.cantidadAPedir * line.costo;

/** Pesos. */
export const draftOrderTotal = (lines: readonly DraftPurchaseOrderLine[]): number =>
  lines.reduce((sum, line) => sum + draftLineCost(line), 0);
