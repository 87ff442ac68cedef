/*
 * Builds the heading lines for one client from whichever of its fields are filled. A barrio
 * already named in the address and a contact equal to the business name are blanked, so a caller
 * has to drop empty lines itself.
 */
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { MapClient } from '@/maps/clientMapPosition';

/** The lines of the dialog's heading; a line may be ''. */
export interface ClientHeaderLines {
  businessName: string;
  contactLine: string;
  locationLine: string;
}

const spanish = new Intl.Collator('es', { sensitivity: 'base' });
const firstFilled = (...values: unknown[]) => values.map(toTrimmedText).find(Boolean) ?? '';
/**
 * Single-spaced words let the search below pad both sides with a space and match whole words only:
 * "sur" is found in "cra 5 sur" but not in "surtidor 5".
 */
const wordsOf = (text: string) =>
  foldText(text)
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

export function clientHeaderLines(client: MapClient = {}): ClientHeaderLines {
  const businessName = firstFilled(
    client.nombre_negocio,
    client.razon_social,
    client.nombre,
    'Cliente',
  );
  const contact = firstFilled(client.contacto, client.nombre_contacto, client.nombre);
  const address = firstFilled(client.direccion);
  const barrio = firstFilled(client.barrio, client.hood);
  const repeats =
    wordsOf(barrio) !== '' && ` ${wordsOf(address)} `.includes(` ${wordsOf(barrio)} `);
  return {
    businessName,
    contactLine: spanish.compare(contact, businessName) === 0 ? '' : contact,
    locationLine: [address, repeats ? '' : barrio].filter(Boolean).join(' · '),
  };
}
