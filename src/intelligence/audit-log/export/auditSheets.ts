/*
 * Turns the rows that a tab lists into plain sheets for the Excel export. Each builder keeps the
 * order of the rows it gets and maps every row to an object whose keys, in Spanish, become the
 * column heads. The day and time cells and the order columns come from two shared helpers, so that
 * those columns match between sheets. The finished AuditSheet goes to exportAuditExcel, which adds
 * the date to the file name and handles the empty case.
 */
import type { FacturaEditada } from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';
import {
  changeTime,
  type ManualChange,
} from '@/intelligence/audit-log/manual-changes/manualChanges';
import type { MovimientoInventario } from '@/intelligence/audit-log/movements/movementRecords';
import type { StateActionRow } from '@/intelligence/audit-log/state-actions/stateActionRecords';
import { formatAuditDay, formatAuditTime } from '@/products/cost-audit/auditDates';

/** What a tab exports. */
export interface AuditSheet {
  name: string;
  /**
   * Ends in an underscore because the export appends the day and ".xlsx" directly to it.
   */
  filePrefix: string;
  /** Told instead of making a file without rows. */
  whenEmpty: string;
  /** Keyed by the column heads, in their order. */
  rows: object[];
}

/**
 * Both cells come from the same value. Callers spread this first, which puts the two columns at
 * the left, since object keys keep the order in which they were added.
 */
const dayAndTime = (value: unknown) => ({
  Fecha: formatAuditDay(value),
  Hora: formatAuditTime(value),
});

/**
 * Keys that a caller writes after spreading this become the columns to the right of Cliente.
 */
const orderColumns = (row: FacturaEditada | StateActionRow) => ({
  ...dayAndTime(row.timestamp),
  Factura: row.facturaNum,
  PedidoID: row.pedidoId,
  Cliente: row.clienteNombre,
});

/** When any are selected, only those of them that are listed. */
export const manualChangesSheet = (
  listed: readonly ManualChange[],
  selection: ReadonlySet<string>,
): AuditSheet => ({
  name: 'Cambios Manuales',
  filePrefix: 'Auditoria_Manual_',
  whenEmpty: 'No hay registros para exportar.',
  rows: listed
    .filter(({ id }) => selection.size === 0 || selection.has(id))
    .map((row) => ({
      ...dayAndTime(changeTime(row)),
      Usuario: row.usuario,
      Tipo: row.tipoCambio,
      Producto: row.producto,
      SKU: row.sku,
      'Valor Anterior': row.valorAnterior,
      'Valor Nuevo': row.valorNuevo,
    })),
});

/**
 * Gives one line per order, not per edit: Ediciones holds the number of edits, and the entries of
 * editHistory aren't exported.
 */
export const editedInvoicesSheet = (listed: readonly FacturaEditada[]): AuditSheet => ({
  name: 'Ediciones Facturas',
  filePrefix: 'Auditoria_Facturas_Editadas_',
  whenEmpty: 'No hay ediciones de facturas para exportar.',
  rows: listed.map((row) => ({
    ...orderColumns(row),
    'Último Editor': row.usuario,
    Estado: row.estado,
    Ediciones: row.numEdiciones,
    Resumen: row.resumen,
  })),
});

export const stateActionsSheet = (listed: readonly StateActionRow[]): AuditSheet => ({
  name: 'Gestiones Estado',
  filePrefix: 'Auditoria_Gestiones_Estado_',
  whenEmpty: 'No hay gestiones de estado para exportar.',
  rows: listed.map((row) => ({
    ...orderColumns(row),
    Usuario: row.usuario,
    Origen: row.origen,
    Estado: row.estadoDespues,
    Detalle: row.detalle,
  })),
});

/**
 * StockActual and StockDespues read the same field and differ only where it is null or undefined:
 * StockActual then shows 0, while StockDespues passes the gap on.
 */
export const movementsSheet = (listed: readonly MovimientoInventario[]): AuditSheet => ({
  name: 'Movimientos Inventario',
  filePrefix: 'Auditoria_Movimientos_',
  whenEmpty: 'No hay movimientos de inventario para exportar.',
  rows: listed.map((row) => ({
    ...dayAndTime(row.timestamp),
    Origen: row.origen,
    Tipo: row.tipo,
    Direccion: row.direccion,
    Referencia: row.referencia,
    SKU: row.sku,
    Producto: row.producto,
    Presentacion: row.presentacion,
    StockActual: row.stockDespues ?? 0,
    StockAntes: row.stockAntes,
    StockDespues: row.stockDespues,
    Usuario: row.usuario,
    Delta: row.delta,
    Detalle: row.detalle,
  })),
});
