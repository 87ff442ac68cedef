import { clientLatitude, clientLongitude, clientSellerName } from '@/clients/list/clientListRules';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { downloadWorkbook, type SheetCell } from '@/core/files/spreadsheet';
import type { Cliente } from '@/core/records/cliente';
import { classifyClientSegment } from '@/core/rules/clientSegment';
import type { Usuario } from '@/core/users/userRecords';

/** Columns of a sheet of clients with their widths in characters; what is exported can be imported again. */
const COLUMN_WIDTHS = {
  codigo: 10,
  nombre: 25,
  nit: 15,
  nombre_negocio: 25,
  direccion: 30,
  celular: 15,
  correo: 25,
  ciudad: 15,
  departamento: 15,
  barrio: 20,
  segmento: 15,
  encargado: 20,
  frecuencia_dias: 12,
  ticket_promedio: 15,
  ruta: 15,
  canal: 15,
  vendedor: 20,
  lista_precios: 15,
  forma_de_pago: 15,
  gps_url: 60,
  latitud: 12,
  longitud: 12,
};

export type ClientSheetColumn = keyof typeof COLUMN_WIDTHS;

export const CLIENT_SHEET_COLUMNS = Object.keys(COLUMN_WIDTHS) as ClientSheetColumn[];

export type ClientSheetRow = Record<ClientSheetColumn, SheetCell>;

/** Nothing, 0 and false leave the cell empty. */
export function toClientSheetRow(client: Cliente, vendedores: Usuario[]): ClientSheetRow {
  return {
    codigo: client.codigo || '',
    nombre: client.nombre || '',
    nit: client.nit || '',
    nombre_negocio: client.nombre_negocio || '',
    direccion: client.direccion || '',
    celular: client.celular || '',
    correo: client.correo || '',
    ciudad: client.ciudad || '',
    departamento: client.departamento || '',
    barrio: client.barrio || '',
    segmento: client.segmento || '',
    encargado: client.encargado_compras || '',
    frecuencia_dias: client.frecuencia_dias || '',
    ticket_promedio: client.ticket_promedio || '',
    ruta: client.ruta || '',
    canal: classifyClientSegment(client, new Date()),
    vendedor: clientSellerName(client, vendedores),
    lista_precios: client.lista_precios || '',
    forma_de_pago: client.forma_de_pago || client.forma_de_pago_id || '',
    gps_url: client.gps_url || '',
    latitud: client.gps_lat || clientLatitude(client) || '',
    longitud: client.gps_lon || clientLongitude(client) || '',
  };
}

export async function downloadClientWorkbook(
  clients: readonly Cliente[],
  vendedores: Usuario[],
): Promise<void> {
  await downloadWorkbook(`Clientes_Export_${todayLocalISODate()}.xlsx`, [
    {
      name: 'Clientes',
      header: CLIENT_SHEET_COLUMNS,
      widths: Object.values(COLUMN_WIDTHS),
      rows: clients.map((client) => toClientSheetRow(client, vendedores)),
    },
  ]);
}
