/*
 * Checks how a stored client becomes a form and how a form becomes a record again. Two helpers,
 * `open` and `store`, run the functions on a sample client with a few fields replaced, so each
 * case names just the fields that matter to it. Nothing here touches the network or the screen.
 */
import { expect, test } from 'vitest';
import {
  type ClientFormMode,
  clientCode,
  toClientForm,
  toStoredClient,
} from '@/clients/editor/clientForm';
import type { Cliente } from '@/core/records/cliente';
import { aClient } from '@/testing/sampleRecords';

/**
 * With a channel given, `toClientForm` doesn't classify the client by date, so the moment passed
 * by `open` has no effect on the channel.
 */
const stored = (fields: Partial<Cliente>) => aClient({ canal: 'POTENCIAL', ...fields });
/**
 * The payment term is deliberately not 'fp-1', the last resort in `toClientForm`: getting 'fp-8'
 * proves that the first of the list was taken.
 */
const lists = {
  formasDePago: [{ id: 'fp-8', nombre: 'Crédito' }],
  vendedores: [{ id: 'u-1', nombre: 'Carlos Ruiz' }],
};
const open = (fields: Partial<Cliente>) => toClientForm(stored(fields), lists, new Date());

test.each<[string, Partial<Cliente>, Partial<Cliente>]>([
  [
    'a seller stored by their id gets their name',
    { vendedor: 'u-1' },
    { vendedor: 'Carlos Ruiz', vendedor_id: 'u-1' },
  ],
  ['a city without its accent', { ciudad: 'IBAGUE' }, { lista_precios: 'Tolima' }],
  ['a city with its accent', { ciudad: 'Ibagué' }, { lista_precios: 'Ibague' }],
  ['no payment term', {}, { forma_de_pago_id: 'fp-8', activo: true, frecuencia_dias: 15 }],
  ['a closed shop, never visited', { activo: false }, { activo: false, ultimo_visita: 'N/A' }],
  ['fields of others stay', { last_audit_score: 4 }, { last_audit_score: 4 }],
])('a stored client opens: %s', (_, fields, expected) => {
  // Compares only the fields that a case names; the rest of the form may hold anything.
  expect(open(fields)).toMatchObject(expected);
});

// Dots are dropped and hyphens stay; fifty digits are cut to forty. '...' leaves nothing, so the
// code takes the current time in milliseconds, which has 13 digits.
test.each([
  ['900.123.456-1', 'CONTACTO-900123456-1'],
  ['9'.repeat(50), `CONTACTO-${'9'.repeat(40)}`],
  ['...', expect.stringMatching(/^CONTACTO-\d{13}$/)],
])('a new contact with the identification %s gets a code', (nit, expected) => {
  expect(clientCode({ id: '', codigo: '', nombre: 'x', nit }, 'CONTACT')).toEqual(expected);
});

/**
 * The channel before is 'Distribucion' while the sample holds 'POTENCIAL', so a case that names no
 * channel counts as a change by hand.
 */
const store = (
  form: Partial<Cliente>,
  { mode = 'FULL' as ClientFormMode, isCreating = false, channelBefore = 'Distribucion' } = {},
) => toStoredClient(stored(form), { mode, isCreating, channelBefore });

test('a channel counts as chosen by hand only when it is another one', () => {
  // The collator ignores case and accents, so 'DISTRIBUCIÓN' equals 'Distribucion' and no origin
  // is written.
  expect(store({ canal: 'DISTRIBUCIÓN' })).not.toHaveProperty('canal_origen');
  expect(store({ canal: 'POTENCIAL' })).toHaveProperty('canal_origen', 'MANUAL');
  // The channel is unchanged, yet for a new client any channel that isn't blank counts as chosen.
  expect(store({ canal: 'Distribucion' }, { isCreating: true })).toMatchObject({
    canal_origen: 'MANUAL',
    tipo_contacto: 'CLIENTE',
  });
});

test('a client is stored under its trimmed code, an older one where it lies', () => {
  expect(store({ id: '', codigo: ' C-9 ' }, { isCreating: true })).toMatchObject({
    id: 'C-9',
    codigo: 'C-9',
    barrio: 'Sin Barrio',
  });
  // The id must survive, or saving would create a second record beside the older one.
  expect(store({ id: 'a1b2', codigo: 'C-9' })).toMatchObject({ id: 'a1b2', codigo: 'C-9' });
});

test('a contact is active and never visited, whatever it held', () => {
  // Each value differs from the one expected below, so the test fails if any of them is carried
  // over.
  const held = {
    activo: false,
    frecuencia_dias: 8,
    ticket_promedio: 9,
    ultimo_visita: '2026-01-01',
  };
  expect(store(held, { mode: 'CONTACT' })).toMatchObject({
    nombre_negocio: 'Tienda',
    tipo_contacto: 'BENEFICIARIO_PROVEEDOR',
    activo: true,
    frecuencia_dias: 0,
    ticket_promedio: 0,
    ultimo_visita: '',
  });
});
