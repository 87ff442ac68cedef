import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { defuseFormula } from '@/core/files/defuseFormula';
import { downloadFile } from '@/core/files/downloadFile';
import { showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';

const COLUMNS = [
  'codigo',
  'nombre',
  'nombre_negocio',
  'nit',
  'encargado_compras',
  'direccion',
  'celular',
  'correo',
  'vendedor',
  'ciudad',
  'segmento',
  'lista_precios',
  'forma_de_pago_id',
  'horario_recepcion',
  'exige',
  'gps_url',
] as const satisfies readonly (keyof Cliente)[];

function toCsvValue(value: string | undefined): string {
  const text = defuseFormula(String(value ?? ''));
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

/** Downloads the clients as a CSV file; warns when there are none. */
export function downloadClientsCsv(clientes: Cliente[]): void {
  if (!clientes.length) {
    showWarningAlert('CLIENTES_DESCARGA_VACIO');
    return;
  }
  const lines = clientes.map((client) =>
    COLUMNS.map((column) => toCsvValue(client[column])).join(','),
  );
  const text = [COLUMNS.join(','), ...lines, ''].join('\n');
  downloadFile(`clientes_${todayLocalISODate()}.csv`, text, 'text/csv;charset=utf-8');
}
