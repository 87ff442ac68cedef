// For tests named x.cloud.test.ts(x): services, stores and hooks with the real SDK against a local cloud.
//
//   import { layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';
//
//   test('a seller notes why nothing was sold', async () => {
//     await layOut({ 'clientes/C-1': { codigo: 'C-1', nombre: 'Ana' } });
//     await signInWith(['visitas:crear']);
//     await saveNoSale('C-1', 'Cerrado');
//     expect(await stored('clientes/C-1')).toMatchObject({ ultimoMotivo: 'Cerrado' });
//   });
//
// All tests of a run share one server, and each file has a project of its own, empty at first. Tests of one file see what
// the earlier ones left: give each its own ids, or lay out again. The functions here go past the access rules; what the
// tested code does is checked by them, as the person who is signed in. `fail`, `goAway` and `comeBack` bring the faults of a
// bad connection, `callsOf` tells what was asked of the server, and `openSdk` of sdkClient.ts is one more person's client.
import { signInWithEmailAndPassword, signOut } from 'firebase/auth';
import { buildSettings } from '@/core/cloud/buildSettings';
import { auth, projectId } from '@/core/cloud/cloudClient';
import { toAuthEmail } from '@/core/cloud/loginAddress';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { Moment, type Value } from '../contract';
import type { ControlRequests } from '../server/control';
import { toFields, toWireFields, type WireFields } from '../server/database/wireValues';
import type { Failure, MadeCall } from '../server/failures';

/** A document as a test writes it down and gets it back; a `Date` stands for a timestamp. */
export type Content = Record<string, unknown>;

async function ask<Name extends keyof ControlRequests>(
  operation: Name,
  request: ControlRequests[Name],
): Promise<unknown> {
  const address = `${buildSettings.localCloud?.services}/control/${projectId}/${operation}`;
  const answer = await fetch(address, { method: 'POST', body: JSON.stringify(request) });
  const result = await answer.json();
  if (!answer.ok) throw new Error(`${operation}: ${result.error.message}`);
  return result;
}

/** Puts whole documents into place, by their paths. */
export async function layOut(documents: Record<string, Content>): Promise<void> {
  await ask('layOut', {
    documents: Object.entries(documents).map(([path, content]) => ({
      path,
      fields: toWireFields(content),
    })),
  });
}

export async function removeDocuments(...paths: string[]): Promise<void> {
  await ask('deleteDocuments', { paths });
}

const toContent = (value: Value): unknown => {
  if (value instanceof Moment) return value.toDate();
  if (Array.isArray(value)) return value.map(toContent);
  if (typeof value !== 'object' || value === null || value instanceof Uint8Array) return value;
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, toContent(inner)]));
};

async function read(path: string): Promise<{ path: string; content: Content }[]> {
  const found = (await ask('read', { path })) as { path: string; fields: WireFields }[];
  return found.map(({ path, fields }) => ({
    path,
    content: toContent(toFields(fields)) as Content,
  }));
}

/** The document as the server has it; undefined when there is none. */
export async function stored(path: string): Promise<Content | undefined> {
  return (await read(path))[0]?.content;
}

/** All documents of a collection, each with its `id`. */
export async function storedIn(collection: string): Promise<Content[]> {
  return (await read(collection)).map(({ path, content }) => ({
    ...content,
    id: path.slice(collection.length + 1),
  }));
}

export interface TestPerson {
  /** Id of the profile in usuarios. */
  id: string;
  /** User name, from which the login address is made. */
  username: string;
  email: string;
  password: string;
  uid: string;
}

/** A person with a profile, a role that holds exactly these permissions, and a linked account. */
export async function addPerson(
  permissions: readonly PermissionId[],
  {
    id = `u-${Math.random().toString(36).slice(2, 8)}`,
    username = `Persona ${id}`,
    roleId = `rol-${id}`,
    profile = {},
  }: { id?: string; username?: string; roleId?: string; profile?: Content } = {},
): Promise<TestPerson> {
  const email = toAuthEmail(username);
  const password = 'clave-1234';
  const [uid] = (await ask('layAccounts', { accounts: [{ email, password }] })) as [string];
  await layOut({
    [`roles/${roleId}`]: { nombre: roleId, permissions },
    [`usuarios/${id}`]: { username, nombre: username, roleId, activo: true, ...profile },
    [`usuarios_secretos/${id}`]: { authUid: uid, authEmail: email },
    [`auth_users/${uid}`]: { userId: id, roleId, username, authEmail: email, active: true },
  });
  return { id, username, email, password, uid };
}

export async function signInAs(person: TestPerson): Promise<void> {
  await signInWithEmailAndPassword(auth, person.email, person.password);
}

/** A new person with these permissions uses the application from now on. */
export async function signInWith(
  permissions: readonly PermissionId[],
  more?: Parameters<typeof addPerson>[1],
): Promise<TestPerson> {
  const person = await addPerson(permissions, more);
  await signInAs(person);
  return person;
}

export async function leave(): Promise<void> {
  await signOut(auth);
}

/**
 * The project's time from now on; it runs on by itself. Before the first read or write through the SDK, which takes
 * older news for outdated.
 */
export async function startTimeAt(moment: Date): Promise<void> {
  await ask('startTimeAt', { millis: moment.getTime() });
}

/** The next call of that kind fails. */
export async function fail(failure: Failure): Promise<void> {
  await ask('fail', failure);
}

/** Nobody reaches the server until it comes back. */
export async function goAway(): Promise<void> {
  await ask('goAway', {});
}
export async function comeBack(): Promise<void> {
  await ask('comeBack', {});
  // The SDK tries again at once, where it would wait for seconds.
  window.dispatchEvent(new Event('online'));
}

/** The calls made so far by a callable's name, or "read", "write", "signIn" and "file". */
export async function callsOf(call: string): Promise<MadeCall[]> {
  return ((await ask('calls', {})) as MadeCall[]).filter((made) => made.call === call);
}
export async function forgetCalls(): Promise<void> {
  await ask('forgetCalls', {});
}
