/*
 * Turns a manifest's own orders into spreadsheet rows and downloads them as a workbook. The export
 * stops with a warning when there is no manifest or no order to write; otherwise each order is
 * joined with its client, numbered and given the manifest's label.
 */
import { downloadWorkbook } from '@/core/files/spreadsheet';
import { formatMoment } from '@/core/formatting/dateFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { finderOf } from '@/dispatch/control-tower/clientFinder';
import { nameOrderClient } from '@/dispatch/control-tower/orderClientNames';
import { parseAmount } from '@/dispatch/delivery-rules/deliveryValues';
import { getManifestLabel } from '@/dispatch/history/manifestLabel';
import { getManifestOrders } from '@/dispatch/history/manifestOrders';

/**
 * Works without a client record: the fields that come from the client alone then stay undefined.
 * An order without an invoice number is identified by its id.
 */
function describeOrder(order: Pedido, client: Cliente | undefined) {
  const { business, contact } = nameOrderClient(order, client);
  const payment = order.registroEntrega?.recaudo;
  return {
    FACTURA: order.facturaNum || order.id,
    NEGOCIO: business,
    CLIENTE: contact,
    CIUDAD: order.ciudad || client?.ciudad,
    BARRIO: client?.barrio,
    DIRECCION: client?.direccion,
    TELEFONO: client?.celular || client?.telefono,
    ESTADO: order.estado,
    TOTAL: toFiniteNumber(order.total),
    RECAUDO: parseAmount(payment?.monto),
    METODO_PAGO: payment?.metodo,
    FECHA_NOVEDAD: formatMoment(order.entregaInfo?.fechaEntrega, 'medium'),
    COMENTARIO: order.novedadObservacion || order.notas,
  };
}

/** Downloads the manifest as a workbook, one row an order; tells the user when it can't. */
export async function exportManifestExcel(
  manifest: ManifiestoEntrega | null,
  ordersById: ReadonlyMap<string, Pedido>,
  clientes: Cliente[],
): Promise<void> {
  if (!manifest) {
    showWarningAlert('Selecciona un manifiesto');
    return;
  }
  // Takes the own orders, so those that have moved to another run without an incident here are
  // left out, although the timeline still lists them.
  const { own } = getManifestOrders(manifest, ordersById);
  if (!own.length) {
    showWarningAlert('No hay pedidos para exportar');
    return;
  }
  const label = getManifestLabel(manifest);
  const findClient = finderOf(clientes);
  const rows = own.map((order, index) => ({
    ITEM: index + 1,
    MANIFIESTO: label,
    ...describeOrder(order, findClient(order.clienteId)),
  }));
  // Each run of other characters becomes one underscore: a label "A 12 / 3" gives
  // "manifiesto_A_12_3.xlsx".
  const fileName = `manifiesto_${label.replace(/[^A-Za-z0-9_-]+/g, '_')}.xlsx`;
  // A failure ends here with an alert, so the promise still resolves and the caller can't tell it
  // from a finished download.
  await downloadWorkbook(fileName, [{ name: 'Manifiesto', rows }]).catch((error) => {
    console.error('[Manifiesto] Error al generar el Excel:', error);
    showErrorAlert('No se pudo generar el Excel del manifiesto');
  });
}
