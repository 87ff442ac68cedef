import { todayLocalISODate } from '@/core/calendar/calendarDates';
import type { Producto } from '@/core/records/producto';
import {
  type FacturaCompra,
  type PurchaseHead,
  type PurchaseLine,
  readPurchaseHead,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { DEFAULT_VAT, type LineFigures, readLineFigures } from '@/core/rules/purchaseLines';
import { findCatalogProduct } from '@/purchasing/screens/invoice-form/purchaseProductSearch';

/** A line with every field that the form edits. */
export type PurchaseFormLine = PurchaseLine &
  LineFigures &
  Required<Pick<PurchaseLine, 'id' | 'descripcion' | 'observaciones' | 'encontrado'>>;

export interface PurchaseFormState extends PurchaseHead {
  lineas: PurchaseFormLine[];
}

const WEEK = 7 * 86_400_000;

const blankLine = (id: string): PurchaseFormLine => ({
  id,
  sku: '',
  descripcion: '',
  precioUnitario: 0,
  ivaPorcentaje: DEFAULT_VAT,
  descuentoPorcentaje: 0,
  cantidad: 1,
  observaciones: '',
  encontrado: false,
});

function freeLineId(wanted: string, lines: readonly PurchaseFormLine[]): string {
  return lines.some(({ id }) => id === wanted) ? freeLineId(`${wanted}-2`, lines) : wanted;
}

export const withBlankLine = (lines: readonly PurchaseFormLine[]): PurchaseFormLine[] => [
  ...lines,
  blankLine(freeLineId(`line-${lines.length + 1}-${Date.now()}`, lines)),
];

/** Dated `now`, due 7 days later, with one empty line. */
export function blankPurchaseForm(now: Date): PurchaseFormState {
  return {
    proveedorContactoId: '',
    proveedor: '',
    identificacionProveedor: '',
    telefonoProveedor: '',
    fechaCreacion: todayLocalISODate(now),
    fechaVencimiento: todayLocalISODate(new Date(now.getTime() + WEEK)),
    numeroFactura: '',
    tipoPago: 'CONTADO',
    lineas: [blankLine('line-1')],
  };
}

export function loadPurchaseForm(
  invoice: FacturaCompra,
  catalogo: readonly Producto[],
): PurchaseFormState {
  const lineas: PurchaseFormLine[] = [];
  for (const line of readPurchaseLines(invoice)) {
    lineas.push({
      ...line,
      ...readLineFigures(line),
      id: freeLineId(line.id || `line-${lineas.length + 1}`, lineas),
      sku: normalizeSkuKey(line.sku),
      descripcion: line.descripcion || line.nombre || '',
      observaciones: line.observaciones ?? '',
      encontrado: findCatalogProduct(catalogo, line.sku) !== undefined,
    });
  }
  return { ...readPurchaseHead(invoice), lineas };
}

export const isLineComplete = ({ sku, cantidad, precioUnitario }: PurchaseFormLine): boolean =>
  sku !== '' && cantidad > 0 && precioUnitario > 0;

/** Equal texts mean that nothing was changed. */
export function purchaseFormSnapshot({ lineas, ...header }: PurchaseFormState): string {
  const lines = lineas.map((line) => [
    line.sku,
    line.descripcion,
    readLineFigures(line),
    line.observaciones,
  ]);
  return JSON.stringify([header, lines]);
}
