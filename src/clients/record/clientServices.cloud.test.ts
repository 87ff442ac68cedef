/*
 * Exercises both ways of writing a client, the server call and the direct patch, against the local
 * test project. Each test signs in with the permissions it needs, lays out documents or a failure
 * where required, and then looks at the stored document or at the recorded calls. The expectations
 * cover rules the server enforces as well as the client code's own checks and its single repeat.
 */
import { Timestamp } from 'firebase/firestore';
import { beforeEach, expect, test } from 'vitest';
import { updateClient } from '@/clients/record/clientPatchService';
import { guardarCliente } from '@/clients/record/clientSaveService';
import type { Cliente } from '@/core/records/cliente';
import {
  callsOf,
  fail,
  forgetCalls,
  layOut,
  signInWith,
  stored,
} from '../../../local-cloud/testing/testProject';

// The tests count calls, so those of an earlier test must not remain.
beforeEach(forgetCalls);

const save = 'guardarClienteSeguro';
const shop: Partial<Cliente> = { codigo: 'C-1', nombre: 'Tienda' };

// The lost answer makes guardarCliente send its payload again after the pause. The client holds
// values that must not arrive as given: a padded id, an undefined field and forged server fields.
test('a client is saved once when the first answer is lost, and says who saved it', async () => {
  const laura = await signInWith(['clientes:crear', 'clientes:editar']);
  const since = Timestamp.fromMillis(1_700_000_000_000);
  await fail({ call: save, how: 'loseAnswer' });
  const client = {
    ...shop,
    id: 'C-1',
    gps_lat: null,
    zona: undefined,
    fecha_creacion: since,
    createdAt: 'forged',
    updatedByName: 'forged',
  };
  await guardarCliente(' C-1 ', client);

  const [first, second] = await callsOf(save);
  // Equal content includes the request id, which marks the second call as a repeat of the first.
  expect(second?.content).toEqual(first?.content);
  const saved = await stored('clientes/C-1');
  // null is a value and gets stored, while the undefined `zona` vanishes. The forged fields hold
  // what the server knows: a real date and the name of the signed-in user.
  expect(saved).toMatchObject({
    ...shop,
    gps_lat: null,
    fecha_creacion: since.toDate(),
    createdAt: expect.any(Date),
    updatedById: laura.id,
    updatedByName: laura.username,
    clientSaveWasCreated: true,
  });
  expect(saved).not.toHaveProperty('id');
  expect(saved).not.toHaveProperty('zona');
});

test('what the server refuses is asked once, and tells why', async () => {
  await signInWith(['clientes:editar']);
  await layOut({ 'clientes/C-2': { codigo: 'C-2', nombre: 'Vieja', ciudad: 'Honda' } });
  await expect(guardarCliente('C-3', shop)).rejects.toThrow(
    'No tienes permiso para crear clientes.',
  );
  await expect(guardarCliente(' ', shop)).rejects.toThrow('no tiene un identificador válido');
  await expect(guardarCliente('C-2/x/y', shop)).rejects.toThrow('no es válido');
  // Just the attempt on C-3 reached the server, and its refusal wasn't repeated. The blank id and
  // the one with slashes fail before any call is made.
  expect(await callsOf(save)).toHaveLength(1);

  // A save with some fields merges into the document: `ciudad` stays although it isn't sent.
  await guardarCliente('C-2', { nombre: 'Nueva' });
  expect(await stored('clientes/C-2')).toMatchObject({ nombre: 'Nueva', ciudad: 'Honda' });
});

test('a channel that was worked out leaves the one that a colleague has chosen', async () => {
  await signInWith(['clientes:editar']);
  const chosen = { canal: 'INSTITUCIONAL', canal_origen: 'MANUAL' };
  await layOut({ 'clientes/C-6': { nombre: 'Tienda', ...chosen } });
  // This channel comes without `canal_origen`, so the manual one stays while the phone number is
  // still saved. The next save says MANUAL itself and may replace it.
  await guardarCliente('C-6', { celular: '300', canal: 'POTENCIAL' });
  expect(await stored('clientes/C-6')).toMatchObject({ celular: '300', ...chosen });
  await guardarCliente('C-6', { canal: 'INTERMEDIO', canal_origen: 'MANUAL' });
  expect(await stored('clientes/C-6')).toMatchObject({ canal: 'INTERMEDIO' });
});

// Both saves create a document under the same permission; what lets the first through is its
// `tipo_contacto`.
test('a buyer may create suppliers, not clients', async () => {
  await signInWith(['compras:crear']);
  const supplier = { codigo: 'CONTACTO-9', nombre: 'Uno' };
  await guardarCliente('CONTACTO-9', { ...supplier, tipo_contacto: 'BENEFICIARIO_PROVEEDOR' });
  await expect(guardarCliente('C-9', { nombre: 'Uno' })).rejects.toThrow('No tienes permiso');
});

test('of two shops that are entered under one code in the same moment the first one stays', async () => {
  await signInWith(['clientes:crear', 'clientes:editar']);
  // Ana's save reaches the server twice, and the repeat must not be refused as a taken code even
  // though isNew is set. Beto's save is a request of its own and is refused.
  await fail({ call: save, how: 'loseAnswer' });
  await guardarCliente('C-11', { codigo: 'C-11', nombre: 'Ana' }, { isNew: true });
  const second = guardarCliente('C-11', { codigo: 'C-11', nombre: 'Beto' }, { isNew: true });
  await expect(second).rejects.toThrow('Ya existe un cliente con el código C-11.');
  expect(await stored('clientes/C-11')).toMatchObject({ nombre: 'Ana' });
});

test('figures of a sale make no nameless client where a colleague has deleted the shop', async () => {
  await signInWith(['clientes:crear', 'clientes:editar']);
  const figures = { ticket_promedio: 300_868, last_order_status: 'Recibido' };
  await expect(guardarCliente('C-10', figures)).rejects.toThrow('ya no existe');
  expect(await stored('clientes/C-10')).toBeUndefined();
  // With a name and a code the same id can be created, so the refusal above came from the figures,
  // not from a lack of permission.
  await guardarCliente('C-10', { ...shop, codigo: 'C-10' });
});

test('some fields are written into a client that exists', async () => {
  await signInWith(['clientes:editar']);
  await layOut({ 'clientes/C-4': { nombre: 'Tienda', ruta: 'NORTE' } });
  await updateClient('C-4', { ruta: 'SIN RUTA', zona: undefined });
  // Compares the whole document, which shows that nothing beyond the patch and the time was
  // written.
  expect(await stored('clientes/C-4')).toEqual({
    nombre: 'Tienda',
    ruta: 'SIN RUTA',
    updatedAt: expect.any(Date),
  });
  await expect(updateClient('', {})).rejects.toThrow('ID de cliente requerido');
  // C-5 was never laid out: a patch updates an existing client and doesn't create one.
  await expect(updateClient('C-5', { ruta: '' })).rejects.toThrow();
});
