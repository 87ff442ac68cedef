import { CLIENT_SHEET_COLUMNS, type ClientSheetRow } from '@/clients/bulk/clientWorkbook';
import { PLACEHOLDER_MAP_LINK_PREFIX } from '@/clients/record/clientMapLink';
import { downloadWorkbook } from '@/core/files/spreadsheet';

const EXAMPLE: ClientSheetRow = {
  codigo: 'CL-001',
  nombre: 'María Gómez',
  nit: '900123456',
  nombre_negocio: 'Tienda La Esquina',
  direccion: 'Calle 123 # 45-67',
  celular: '3001234567',
  correo: 'tienda@ejemplo.com',
  ciudad: 'Ibagué',
  departamento: 'Tolima',
  barrio: 'Centro',
  segmento: 'Bronce',
  encargado: 'Carlos Pérez',
  frecuencia_dias: 15,
  ticket_promedio: 50_000,
  ruta: 'Lunes',
  canal: 'TAT',
  vendedor: 'Ana Torres',
  lista_precios: 'General',
  forma_de_pago: 'Contado',
  gps_url: `${PLACEHOLDER_MAP_LINK_PREFIX}...`,
  latitud: 4.444,
  longitud: -75.244,
};

export function downloadClientTemplate(): Promise<void> {
  return downloadWorkbook('plantilla_carga_clientes.xlsx', [
    { name: 'Plantilla Clientes', header: CLIENT_SHEET_COLUMNS, rows: [EXAMPLE] },
  ]);
}
