import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';
import { toTrimmedText } from '@/core/text/trimmedText';
import { clientMapPosition } from '@/maps/clientMapPosition';

/** Clients under their trimmed `codigo` and their trimmed `id`. */
export type ClientIndex = ReadonlyMap<string, Cliente>;

/** Of two clients with one key the later is found. */
export function buildClientIndex(clientes: readonly Cliente[]): ClientIndex {
  const index = new Map<string, Cliente>();
  for (const client of clientes) {
    index.set(toTrimmedText(client.codigo), client).set(toTrimmedText(client.id), client);
  }
  index.delete('');
  return index;
}

export const findClient = (index: ClientIndex, key: unknown) => index.get(toTrimmedText(key));

/** What a deliverer needs to reach a client; texts such as 'Sin dirección' stand for missing values. */
export interface ClientDeliveryInfo {
  gps_url: string;
  direccion: string;
  celular: string;
  horarioRecepcion: string;
  /** Both or neither. */
  lat?: number;
  lng?: number;
}

function positionBehindAtSign(link: string): LatLng | null {
  if (!link.includes('http')) return null;
  const [lat = Number.NaN, lng = Number.NaN] = (link.split('@')[1] ?? '')
    .split(',')
    .map(Number.parseFloat);
  return Number.isFinite(lat) && Number.isFinite(lng) ? { lat, lng } : null;
}

export function clientDeliveryInfo(client: Cliente | undefined): ClientDeliveryInfo {
  const link = client?.gps_url || '';
  const position = client && (positionBehindAtSign(link) ?? clientMapPosition(client));
  return {
    gps_url: link,
    direccion: client?.direccion || 'Sin dirección',
    celular: client?.celular || 'Sin celular',
    horarioRecepcion: client?.horario_recepcion || 'No definido',
    lat: position?.lat,
    lng: position?.lng,
  };
}
