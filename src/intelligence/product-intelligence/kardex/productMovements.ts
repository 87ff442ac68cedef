import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { unitsByQtyUnlessZero } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import {
  type FacturaCompra,
  isGoodsReceived,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { totalOf } from '@/intelligence/shared/figures';
import { firstLinesOfSku, getMoment } from '../scope/salesOrders';

/** The part of a purchase invoice that the kardex reads. */
export type ProductPurchaseInvoice = Pick<FacturaCompra, 'id'> &
  Partial<
    Pick<
      FacturaCompra,
      'proveedor' | 'fechaCreacion' | 'numeroFactura' | 'lineas' | 'items' | 'mercanciaRecibida'
    >
  > & { estado?: string };

/** A purchase invoice or an order that holds the product. */
export interface KardexMovement {
  /** "C-" and the invoice id, or "V-" and the order id. */
  id: string;
  /** Date text of the record. */
  fecha: string;
  tipo: 'ENTRADA' | 'SALIDA';
  subtipo: 'COMPRA' | 'VENTA';
  /** Supplier or client. */
  entidad: string;
  clienteId?: string;
  cantidad: number;
  /** Pesos a unit. */
  precio: number;
  /** Number of the document. */
  ref: string;
}

export interface KardexRow extends KardexMovement {
  /** Stock after the movement. */
  saldo: number;
}

const VOIDED: ReadonlySet<string> = new Set(['ANULADO', 'ELIMINADO', 'CANCELADO']);

function purchasesOf(sku: string, invoices: readonly ProductPurchaseInvoice[]): KardexMovement[] {
  return invoices.flatMap((invoice): KardexMovement[] => {
    if (VOIDED.has(invoice.estado?.toUpperCase() ?? '') || !isGoodsReceived(invoice)) return [];
    const line = readPurchaseLines(invoice).find((held) => isRecord(held) && held.sku === sku);
    if (!line) return [];
    return [
      {
        id: `C-${invoice.id}`,
        fecha: invoice.fechaCreacion ?? '',
        tipo: 'ENTRADA',
        subtipo: 'COMPRA',
        entidad: invoice.proveedor ?? '',
        cantidad: toFiniteNumber(line.cantidad ?? line.qty ?? line.unidades),
        precio: toFiniteNumber(line.precioUnitario ?? line.precio),
        ref: invoice.numeroFactura ?? '',
      },
    ];
  });
}

function salesOf(sku: string, orders: readonly Pedido[]): KardexMovement[] {
  return firstLinesOfSku(orders, sku)
    .map(
      ([order, line]): KardexMovement => ({
        id: `V-${order.id}`,
        fecha: order.fecha ?? '',
        tipo: 'SALIDA',
        subtipo: 'VENTA',
        entidad: order.clienteNombre ?? '',
        clienteId: order.clienteId,
        cantidad: unitsByQtyUnlessZero(line),
        precio: toFiniteNumber(line.precio),
        ref: order.facturaNum || order.id.slice(-6) || 'N/A',
      }),
    )
    .filter(({ cantidad }) => cantidad > 0);
}

/** A movement without a readable date is the oldest. */
const placeInTime = ({ fecha }: KardexMovement) => getMoment(fecha) ?? Number.MIN_SAFE_INTEGER;

/** Newest first; at equal moments purchases before sales. A document counts with its first line of the SKU. */
export function buildProductMovements(
  sku: string,
  invoices: readonly ProductPurchaseInvoice[],
  validOrders: readonly Pedido[],
): KardexMovement[] {
  return [...purchasesOf(sku, invoices), ...salesOf(sku, validOrders)].sort(
    (a, b) => placeInTime(b) - placeInTime(a),
  );
}

/** Newest first, counted back from the present stock; at equal moments the goods come in before they leave. */
export function buildKardexBalance(
  movements: readonly KardexMovement[],
  stock: number,
): KardexRow[] {
  const rows: KardexRow[] = [];
  let saldo = stock;
  for (const movement of movements.toSorted((a, b) => placeInTime(a) - placeInTime(b)).reverse()) {
    rows.push({ ...movement, saldo });
    saldo += movement.tipo === 'ENTRADA' ? -movement.cantidad : movement.cantidad;
  }
  return rows;
}

export const unitsMoved = (movements: readonly KardexMovement[], tipo: KardexMovement['tipo']) =>
  totalOf(movements, (movement) => (movement.tipo === tipo ? movement.cantidad : 0));
