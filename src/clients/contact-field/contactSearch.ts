import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import { foldText } from '@/core/text/foldText';

const MOST_RESULTS = 6;

const searchKeys = new WeakMap<Cliente, string>();

/** All that a contact is found by; kept with the record, which a live list replaces when it changes. */
function searchKeyOf(contact: Cliente): string {
  let key = searchKeys.get(contact);
  if (key === undefined) {
    const { nombre, nombre_negocio, nit, codigo, celular, telefono, correo } = contact;
    key = foldText(
      [nombre, nombre_negocio, nit, codigo, celular, telefono, correo]
        .map((value) => value ?? '')
        .join(' '),
    );
    searchKeys.set(contact, key);
  }
  return key;
}

/** Gets the search ready ahead of the first letter, which would wait for thousands of contacts. */
export const prepareSearch = (contacts: readonly Cliente[], signal: AbortSignal): Promise<void> =>
  forEachInSlices(contacts, searchKeyOf, signal);

/** The first contacts that hold the text, or the first of all for a blank one. */
export function findContacts(contacts: readonly Cliente[], text: string): Cliente[] {
  const wanted = foldText(text);
  const found: Cliente[] = [];
  for (const contact of contacts) {
    if (!wanted || searchKeyOf(contact).includes(wanted)) found.push(contact);
    if (found.length === MOST_RESULTS) break;
  }
  return found;
}

/** The contact that has the same identification or code already. */
export function findSameContact(
  contacts: readonly Cliente[],
  { nit, codigo }: Cliente,
): Cliente | undefined {
  const isSame = (one: unknown, other: unknown) =>
    foldText(one) !== '' && foldText(one) === foldText(other);
  return contacts.find((contact) => isSame(contact.nit, nit) || isSame(contact.codigo, codigo));
}

export const contactName = ({ nombre_negocio, nombre }: Cliente) =>
  String(nombre_negocio || nombre || '').trim() || 'Contacto sin nombre';

/** Identification and phone, as far as they are known. */
export const contactDetails = ({ nit, celular, telefono }: Cliente) =>
  [nit, celular || telefono].filter(Boolean).join(' · ') || 'Contacto registrado';
