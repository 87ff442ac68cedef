import { toAuthEmail } from '@/core/cloud/loginAddress';
import { isRecord } from '../../local-cloud/callables/orders/fieldReaders';
import {
  type Accounts,
  type Database,
  type Fields,
  Moment,
  type Question,
  type Value,
} from '../../local-cloud/contract';
import { DEMO_PASSWORD, layOutDemoCompany } from '../../local-cloud/demo/demoCompany';
import { readDemoFiles } from '../../local-cloud/demo/material/demoFiles';
import { toFields } from '../../local-cloud/demo/records';
import type { Clock } from './clock';
import type { Cloud } from './cloud';

/** A document as a journey writes it down: dates become timestamps. */
export type Content = { [field: string]: unknown };

/** Somebody who can sign in. */
export interface User {
  /** Id of the profile in usuarios. */
  id: string;
  name: string;
  roleId: string;
  /** Login address. */
  address: string;
  password: string;
}

/** The data of the journey's own project, read and written past all access rules, as another program would. */
export class Company {
  private readonly db: Database;
  private readonly accounts: Accounts;

  constructor(
    cloud: Cloud,
    private readonly clock: Clock,
  ) {
    this.db = cloud.data.database;
    this.accounts = cloud.data.accounts;
    const { maestroMensajes = {} } = readDemoFiles().configuration;
    this.store({ 'configuracion/maestroMensajes': maestroMensajes });
  }

  /** Writes whole documents, all at one moment; each gets the server's time as `updatedAt` unless it brings one. */
  store(documents: Record<string, Content>): void {
    this.db.transaction((tx) => {
      for (const [path, content] of Object.entries(documents)) {
        tx.set(path, { updatedAt: tx.now, ...toFields(content) });
      }
    });
  }

  /** Writes single fields of a document, named by dotted paths. */
  change(path: string, content: Content): void {
    this.db.transaction((tx) => {
      tx.update(path, { updatedAt: tx.now, ...toFields(content) });
    });
  }

  remove(path: string): void {
    this.db.transaction((tx) => tx.delete(path));
  }

  /** The stored document, timestamps as dates; undefined when there is none. */
  read(path: string): Content | undefined {
    const fields = this.db.transaction((tx) => tx.get(path));
    return fields ? fromFields(fields) : undefined;
  }

  /** The documents of a collection with their ids. */
  list(collection: string, question?: Question): (Content & { id: string })[] {
    const found = this.db.transaction((tx) => tx.find(collection, question));
    return found.map(({ id, fields }) => ({ ...fromFields(fields), id }));
  }

  role(id: string, permissions: readonly string[], more: Content = {}): void {
    this.store({ [`roles/${id}`]: { nombre: id, permissions, ...more } });
  }

  /** A profile with a sign-in account that knows it. The role is stored apart, by `role`. */
  user(given: { id: string; name: string; roleId: string; password?: string }): User {
    const user: User = { password: 'clave-1234', ...given, address: toAuthEmail(given.name) };
    const { uid } = this.accounts.create(user.address, user.password);
    const { id, name: username, roleId, address: authEmail } = user;
    this.store({
      [`usuarios/${id}`]: {
        username,
        nombre: username,
        roleId,
        activo: true,
        authMode: 'admin-function',
      },
      [`usuarios_secretos/${id}`]: { authUid: uid, authEmail },
      [`auth_users/${uid}`]: { userId: id, roleId, username, authEmail, active: true },
    });
    return user;
  }

  /** The demo company, with its dates counted from the journey's day. */
  layOutDemo(): void {
    layOutDemoCompany({ db: this.db, accounts: this.accounts, now: this.clock.now() });
  }

  /** Somebody of the demo company, by name. */
  demoUser(name: string): User {
    const [found] = this.list('usuarios', { where: [['username', '==', name]] });
    if (!found) throw new Error(`The demo company has nobody called ${name}.`);
    const { id, roleId } = found;
    return {
      id,
      name,
      roleId: String(roleId),
      address: toAuthEmail(name),
      password: DEMO_PASSWORD,
    };
  }
}

function fromFields(fields: Fields): Content {
  return Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, fromValue(value)]),
  );
}

function fromValue(value: Value): unknown {
  if (value instanceof Moment) return value.toDate();
  if (Array.isArray(value)) return value.map(fromValue);
  return isRecord(value) ? fromFields(value) : value;
}
