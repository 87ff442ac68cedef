import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { showWarningAlert } from '@/core/messages/alertService';
import type { Pedido } from '@/core/records/orderRecord';
import { firstFilledText } from '@/core/text/trimmedText';
import { printReceipt } from '@/orders/documents/printReceipt';
import type { SellerController } from '@/seller/controller/sellerController';

/** Prints the saved order as its card shows it, also before the list of orders has brought it. */
export function printCurrentOrder(controller: SellerController): void {
  const { selected: client, facturaNum, props: home } = controller;
  const key = firstFilledText(controller.editingFacturaId, facturaNum);
  if (!key || !client.codigo) {
    showWarningAlert('Primero guarda o actualiza el pedido para poder imprimirlo.');
    return;
  }
  const stored = home.allPedidos.find((order) => order.id === key || order.facturaNum === key);
  const order: Pedido = {
    ...stored,
    id: stored?.id ?? key,
    clienteId: client.codigo,
    clienteNombre: client.nombre_negocio || client.nombre,
    items: controller.ordenActual.map((line) => ({
      ...line,
      qty: line.unidades,
      empaque: line.empaque || 'UNIDAD',
    })),
    total: controller.totalFinal,
    facturaNum: firstFilledText(facturaNum, stored?.facturaNum, stored?.id, key),
    fecha: controller.fechaFactura || stored?.fecha || todayLocalISODate(),
    hora: firstFilledText(controller.horaFactura, stored?.hora),
    ciudad: firstFilledText(client.ciudad, stored?.ciudad),
    vendedorNombre: stored?.vendedorNombre ?? '',
  };
  printReceipt(
    { order, client, appSettings: home.appSettings, formasDePago: home.formasDePago },
    controller.isMobile ? 'No se pudo preparar la impresión de la factura.' : undefined,
  );
}
