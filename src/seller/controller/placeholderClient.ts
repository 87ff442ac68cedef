import { todayLocalISODate } from '@/core/calendar/calendarDates';
import type { Cliente } from '@/core/records/cliente';
import { findListClient } from '@/seller/route-panels/routeListRows';

/** Stands in while no client is selected; its `codigo` is ''. */
export const placeholderClient: Readonly<Cliente> = {
  id: '',
  codigo: '',
  nombre: 'Cliente en Carga',
  nombre_negocio: '',
  lista_precios: 'IBAGUE',
  forma_de_pago_id: 'fp-1',
  frecuencia_dias: 10,
  ultimo_visita: todayLocalISODate(),
  exige: 'Remision',
  direccion: '',
  celular: '',
  correo: '',
  nit: '',
  ciudad: '',
  vendedor: '',
  gps_url: '',
  canal: 'SIN CLASIFICAR',
  ticket_promedio: 0,
};

/** By `codigo` or `id`, case and surrounding blanks ignored. */
export const findClientByCode: (
  clientes: readonly Cliente[],
  clientId: string,
) => Cliente | undefined = findListClient;
