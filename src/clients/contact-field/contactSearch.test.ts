import { expect, test } from 'vitest';
import {
  contactDetails,
  contactName,
  findContacts,
  findSameContact,
} from '@/clients/contact-field/contactSearch';
import type { Cliente } from '@/core/records/cliente';
import { aClient } from '@/testing/sampleRecords';

const contact = (codigo: string, fields: Partial<Cliente> = {}) =>
  aClient({ codigo, nombre: '', ...fields });

const contacts = [
  contact('C-1', { nombre_negocio: 'Panadería El Sol', nit: '900.1' }),
  contact('CONTACTO-2', {
    nombre: 'Luz Ñáñez',
    correo: 'ventas@panaderia.co',
    telefono: '2771234',
    tipo_contacto: 'BENEFICIARIO_PROVEEDOR',
  }),
  ...['3', '4', '5', '6', '7'].map((code) => contact(code, { celular: '300555' })),
];
const codes = (found: Cliente[]) => found.map(({ codigo }) => codigo);

test.each([
  ['panaderia', ['C-1', 'CONTACTO-2']],
  [' NANEZ ', ['CONTACTO-2']],
  ['277', ['CONTACTO-2']],
  ['900.1', ['C-1']],
  ['nobody', []],
  ['', ['C-1', 'CONTACTO-2', '3', '4', '5', '6']],
])('"%s" finds the contacts that hold it, six at most', (text, expected) => {
  expect(codes(findContacts(contacts, text))).toEqual(expected);
});

test('a contact is known by its identification or its code, not by two that are missing', () => {
  expect(findSameContact(contacts, contact('new', { nit: ' 900.1' }))?.codigo).toBe('C-1');
  expect(findSameContact(contacts, contact('contacto-2'))?.codigo).toBe('CONTACTO-2');
  expect(findSameContact(contacts, contact('new', { nit: '' }))).toBeUndefined();
});

test('a contact always has something to show', () => {
  expect([contactName(contact('9')), contactDetails(contact('9'))]).toEqual([
    'Contacto sin nombre',
    'Contacto registrado',
  ]);
  expect(contactDetails(contact('9', { nit: '1', telefono: '2' }))).toBe('1 · 2');
});
