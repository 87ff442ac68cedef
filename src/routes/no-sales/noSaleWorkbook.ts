import { downloadWorkbook } from '@/core/files/spreadsheet';
import { formatDay, formatMoment } from '@/core/formatting/dateFormats';
import { type NoSaleRecord, sellerOf } from '@/routes/no-sales/noSaleRecords';

const HEADER = ['Fecha', 'Hora', 'Cliente', 'Vendedor', 'Motivo', 'Comentario'];

export function downloadNoSales(records: readonly NoSaleRecord[]): Promise<void> {
  const rows = records.map((record) => ({
    Fecha: formatDay(record.fechaObj, 'device'),
    Hora: formatMoment(record.fechaObj, { timeStyle: 'medium', followsDevice: true }),
    Cliente: record.clienteNombre || 'N/A',
    Vendedor: sellerOf(record),
    Motivo: record.motivo,
    Comentario: record.comentarioReal,
  }));
  return downloadWorkbook('Reporte_No_Ventas.xlsx', [{ name: 'NoVentas', rows, header: HEADER }]);
}
