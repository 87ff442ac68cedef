import { downloadWorkbook } from '@/core/files/spreadsheet';
import { type NoSaleRecord, sellerOf } from '@/routes/no-sales/noSaleRecords';

const HEADER = ['Fecha', 'Hora', 'Cliente', 'Vendedor', 'Motivo', 'Comentario'];

export function downloadNoSales(records: readonly NoSaleRecord[]): Promise<void> {
  const dates = new Intl.DateTimeFormat();
  const times = new Intl.DateTimeFormat(undefined, {
    hour: 'numeric',
    minute: 'numeric',
    second: 'numeric',
  });
  const rows = records.map((record) => ({
    Fecha: dates.format(record.fechaObj),
    Hora: times.format(record.fechaObj),
    Cliente: record.clienteNombre || 'N/A',
    Vendedor: sellerOf(record),
    Motivo: record.motivo,
    Comentario: record.comentarioReal,
  }));
  return downloadWorkbook('Reporte_No_Ventas.xlsx', [{ name: 'NoVentas', rows, header: HEADER }]);
}
