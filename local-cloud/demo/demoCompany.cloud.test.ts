/*
 * Checks what people of the demo company may do, through the Firebase SDK against a local cloud
 * that is started once and shared by the tests. `browserOf` signs a person in under an app of
 * their own and hands back the database, a way to call functions and a `close` for the end of the
 * test. The refusals come from the cloud's side, so writes and calls travel the same way as those
 * of a real browser.
 */
import { deleteApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithEmailAndPassword } from 'firebase/auth';
import {
  collection,
  connectFirestoreEmulator,
  deleteDoc,
  doc,
  getCountFromServer,
  getDocFromServer,
  getDocsFromServer,
  getFirestore,
  query,
  terminate,
  updateDoc,
  where,
} from 'firebase/firestore';
import { connectFunctionsEmulator, getFunctions, httpsCallable } from 'firebase/functions';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { toAuthEmail } from '@/core/cloud/loginAddress';
import { type LocalCloud, startLocalCloud } from '../server/startLocalCloud';
import { DEMO_PASSWORD, layOutDemoCompany } from './demoCompany';

let cloud: LocalCloud;
beforeAll(async () => {
  cloud = await startLocalCloud();
  const { database: db, accounts } = cloud.project('empresa');
  layOutDemoCompany({ db, accounts, now: new Date('2026-06-10T15:00:00Z') });
  // Sign-in below needs the accounts, so the tests wait until they are settled.
  await accounts.settled();
});
afterAll(() => cloud.stop());

/** The SDK in another browser, signed in as a person of the company. */
async function browserOf(username: string) {
  // The SDK tells apps apart by name. With the username as the name, two people can be signed in
  // at once, as the second test needs.
  const app = initializeApp({ apiKey: 'empresa', projectId: 'empresa' }, username);
  const auth = getAuth(app);
  connectAuthEmulator(auth, cloud.services, { disableWarnings: true });
  const db = getFirestore(app);
  const { hostname, port } = new URL(cloud.firestore);
  connectFirestoreEmulator(db, hostname, Number(port));
  const functions = getFunctions(app);
  const services = new URL(cloud.services);
  connectFunctionsEmulator(functions, services.hostname, Number(services.port));
  await signInWithEmailAndPassword(auth, toAuthEmail(username), DEMO_PASSWORD);
  return {
    db,
    call: (name: string, data: object) => httpsCallable(functions, name)(data),
    close: () => terminate(db).then(() => deleteApp(app)),
  };
}

test("a seller's browser sees today's orders and may not write its own role", async () => {
  const { db, call, close } = await browserOf('Carlos Ruiz');
  const today = query(collection(db, 'pedidos'), where('fecha', '==', '2026-06-10'));
  expect((await getDocsFromServer(today)).size).toBeGreaterThan(3);
  expect((await getCountFromServer(collection(db, 'clientes'))).data().count).toBe(214);

  const profile = doc(db, 'usuarios/carlos-ruiz');
  await expect(updateDoc(profile, { roleId: 'administrador' })).rejects.toThrow(/permission/i);
  // Reads from the server, past the local cache, to show that the stored role is unchanged.
  expect((await getDocFromServer(profile)).data()?.roleId).toBe('vendedor');
  const request = { usernameOrEmail: 'Laura Gómez', newPassword: 'otra-clave' };
  await expect(call('managedAuthUpdatePassword', request)).rejects.toThrow('No tienes permiso');
  await close();
});

test('the invoicing clerk deletes no audit entry, and the assistant changes no state by himself', async () => {
  const clerk = await browserOf('Luz Marina Ospina');
  const [entry] = (await getDocsFromServer(collection(clerk.db, 'auditoria_ediciones_factura')))
    .docs;
  // Without an entry this would expect a rejection from `undefined` and fail, so an empty
  // collection can't pass unnoticed.
  await expect(entry && deleteDoc(entry.ref)).rejects.toThrow(/permission/i);
  const assistant = await browserOf('Andrés Pardo');
  const order = doc(assistant.db, 'pedidos', entry?.get('pedidoId'));
  await expect(updateDoc(order, { estado: 'EN ESPERA' })).rejects.toThrow(/permission/i);
  await Promise.all([clerk.close(), assistant.close()]);
});
