import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { downloadWorkbook } from '@/core/files/spreadsheet';

/** The columns that the import reads, with one row to show how they are filled in. */
export function downloadOrderImportTemplate(): Promise<void> {
  const example = {
    numero_pedido: 'PED-1001',
    fecha: todayLocalISODate(),
    hora: '14:30',
    estado: 'PENDIENTE',
    vendedor: 'Ana Torres',
    cliente_codigo: 'CLI-123',
    sku_producto: 'PROD-A',
    cantidad: 10,
    precio_unitario: '',
    observaciones: '',
    forma_pago: 'Efectivo',
  };
  return downloadWorkbook('plantilla_pedidos_completa.xlsx', [
    { name: 'Plantilla Pedidos', rows: [example], header: Object.keys(example) },
  ]);
}
