import type {
  ReconciliationPreview,
  ReconciliationTotals,
} from '@/accounting/services/accountingRecords';
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';

/** Question that the user answers before the reconciliation runs. */
export function buildReconciliationText(preview: ReconciliationPreview): string {
  const sentences = [
    `${preview.pedidosContabilizables} pedidos entregados; se recuperaron ${preview.entregasRecuperadas} registros de entrega históricos.`,
    `${preview.facturasCompra} facturas de compra y ${preview.pagosProveedores} pagos reales a proveedores.`,
    `${preview.gastoIds?.length ?? 0} gastos generales.`,
    `${preview.pagosConciliados} pagos coinciden con sus facturas; ${preview.pagosConDiferencias} quedarán en incidencias, sin crear borradores publicables.`,
    `${preview.costosHistoricosPendientes} entregas no tienen costo histórico exacto: se reconocerán venta y recaudo, dejando el costo pendiente de revisión.`,
    `${preview.comprobantesExistentes} de ${preview.comprobantesEsperados} borradores ya existen; faltan ${preview.comprobantesFaltantes}.`,
    `Caja: ${formatAccountingAmount(preview.recaudoEfectivo)} · Bancos: ${formatAccountingAmount(preview.recaudoTransferencia)}.`,
    'Se crearán o actualizarán únicamente borradores; nada se contabilizará.',
  ];
  if (preview.recaudoSinClasificar > 0) {
    sentences.push(
      `Hay ${formatAccountingAmount(preview.recaudoSinClasificar)} sin método de recaudo; quedará señalado para revisión.`,
    );
  }
  return sentences.join(' ');
}

export const reconciliationResultText = (totals: ReconciliationTotals): string =>
  `Conciliación terminada: ${totals.actualizados} operaciones crearon o actualizaron borradores, ${totals.sinCambios} ya estaban al día y ${totals.incidencias} requieren revisión. Nada fue contabilizado automáticamente.`;
