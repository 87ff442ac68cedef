import { buildClientMapLink } from '@/clients/record/clientMapLink';
import { findPaymentTermId } from '@/clients/record/paymentTerm';
import { type Cliente, createClientDefaults } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import { classifyClientSegment } from '@/core/rules/clientSegment';
import { toTrimmedText } from '@/core/text/trimmedText';

/** "CONTACT" is the short form for suppliers and beneficiaries. */
export type ClientFormMode = 'FULL' | 'CONTACT';

export interface Seller {
  id: string;
  nombre?: string;
  username?: string;
}

export const sellerName = ({ id, nombre, username }: Seller) => nombre || username || id;

const TEXT_FIELDS = [
  'id',
  'codigo',
  'nombre',
  'nombre_negocio',
  'nit',
  'celular',
  'correo',
  'direccion',
  'ciudad',
  'barrio',
  'segmento',
  'encargado_compras',
  'gps_url',
  'horario_recepcion',
  'ruta',
  'zona',
] as const;

function usualPriceList(city: string | undefined): string {
  const name = toTrimmedText(city).toLowerCase();
  return name.includes('ibague') || name.includes('melgar') ? 'Tolima' : 'Ibague';
}

/** The seller of a client; older records hold the user's id in place of the name. */
function sellerOf({ vendedor, vendedor_id }: Cliente, sellers: readonly Seller[]) {
  const named = vendedor && sellers.find(({ id }) => id === vendedor);
  return named ? { vendedor: sellerName(named), vendedor_id: named.id } : { vendedor, vendedor_id };
}

/** A stored client as the form shows it, every field of the record included. */
export function toClientForm(
  client: Cliente,
  {
    formasDePago,
    vendedores,
  }: { formasDePago: readonly MaestroItem[]; vendedores: readonly Seller[] },
  now: Date,
): Cliente {
  const form: Cliente = { ...createClientDefaults(), ...client };
  for (const field of TEXT_FIELDS) form[field] = client[field] || '';
  return {
    ...form,
    activo: client.activo ?? true,
    exige: client.exige || 'Remision',
    lista_precios: client.lista_precios || usualPriceList(client.ciudad),
    forma_de_pago_id:
      client.forma_de_pago_id ||
      findPaymentTermId(formasDePago, client.forma_de_pago) ||
      formasDePago[0]?.id ||
      'fp-1',
    latitud: client.latitud || client.gps_lat,
    longitud: client.longitud || client.gps_lon,
    canal: toTrimmedText(client.canal) || classifyClientSegment(client, now),
    ...sellerOf(client, vendedores),
    frecuencia_dias: client.frecuencia_dias ?? 15,
    ultimo_visita: client.ultimo_visita || 'N/A',
    ticket_promedio: client.ticket_promedio ?? 0,
  };
}

/** In the order in which a refusal names them. */
const REQUIRED_FIELDS: Readonly<
  Record<ClientFormMode, readonly (readonly [keyof Cliente, string])[]>
> = {
  FULL: [
    ['codigo', 'Código'],
    ['nombre', 'Nombre'],
    ['nombre_negocio', 'Negocio'],
    ['segmento', 'Segmento'],
    ['nit', 'NIT'],
    ['celular', 'Celular'],
    ['direccion', 'Dirección'],
    ['ciudad', 'Ciudad'],
    ['zona', 'Zona'],
    ['lista_precios', 'Lista de Precios'],
    ['vendedor', 'Vendedor'],
    ['barrio', 'Barrio'],
  ],
  CONTACT: [
    ['nit', 'NIT o cédula'],
    ['nombre', 'Nombre o razón social'],
  ],
};

export const isRequired = (field: keyof Cliente, mode: ClientFormMode) =>
  REQUIRED_FIELDS[mode].some(([name]) => name === field);

export const isMissing = (form: Cliente, field: keyof Cliente) => !toTrimmedText(form[field]);

/** Labels of the required fields that are blank. */
export const missingLabels = (form: Cliente, mode: ClientFormMode) =>
  REQUIRED_FIELDS[mode].filter(([field]) => isMissing(form, field)).map(([, label]) => label);

/** Code under which the client is stored; a new contact gets its own from its NIT. */
export function clientCode({ codigo, nit }: Cliente, mode: ClientFormMode): string {
  const code = toTrimmedText(codigo);
  if (code || mode === 'FULL') return code;
  const digits = toTrimmedText(nit)
    .replace(/[^\w-]/g, '')
    .slice(0, 40);
  return `CONTACTO-${digits || Date.now()}`;
}

/** The loaded client that has the code already, in any letter case, or lies where the new one would be stored. */
export function findClientByCode(clients: readonly Cliente[], code: string): Cliente | undefined {
  const key = code.toLowerCase();
  return clients.find(({ codigo, id }) =>
    [codigo, id].some((value) => toTrimmedText(value).toLowerCase() === key),
  );
}

/** A point from the map or the device, under all its names: zones and routes believe `lat` and `lng` first. */
export const positionFields = (lat: number, lng: number): Partial<Cliente> => ({
  lat,
  lng,
  gps_lat: lat,
  gps_lon: lng,
  latitud: String(lat),
  longitud: String(lng),
  gps_url: buildClientMapLink(lat, lng),
});

const channels = new Intl.Collator('es', { sensitivity: 'base' });

/** The form as a record that can be stored. */
export function toStoredClient(
  form: Cliente,
  {
    mode,
    isCreating,
    channelBefore,
  }: {
    mode: ClientFormMode;
    isCreating: boolean;
    /** The channel that the form showed when nobody had touched it. */
    channelBefore: string | undefined;
  },
): Cliente {
  const code = clientCode(form, mode) || toTrimmedText(form.id);
  const channel = toTrimmedText(form.canal);
  const isChannelChosen =
    channel !== '' && (isCreating || channels.compare(channel, toTrimmedText(channelBefore)) !== 0);
  return {
    ...form,
    codigo: code,
    // An older document has another id than its code.
    id: (!isCreating && form.id) || code,
    barrio: form.barrio || 'Sin Barrio',
    ...(isChannelChosen && { canal_origen: 'MANUAL' }),
    ...(mode === 'FULL' && isCreating && { tipo_contacto: 'CLIENTE' }),
    ...(mode === 'CONTACT' && {
      nombre_negocio: form.nombre_negocio || form.nombre,
      tipo_contacto: 'BENEFICIARIO_PROVEEDOR',
      activo: true,
      frecuencia_dias: 0,
      ticket_promedio: 0,
      ultimo_visita: '',
    }),
  };
}
