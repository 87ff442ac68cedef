import { toAuthEmail } from '@/core/cloud/loginAddress';
import { roleHasFullAccess } from '../access/check/fullAccess';
import { type Person, requirePerson, textOf } from '../access/person';
import {
  type Account,
  type Callable,
  CallableError,
  type CallableRequest,
  type Callables,
  type StoredDocument,
  type Transaction,
} from '../contract';

const SHORTEST_PASSWORD = 6;

const readTexts = <Name extends string>(data: unknown, ...names: Name[]): Record<Name, string> => {
  const given: Record<string, unknown> = typeof data === 'object' && data ? { ...data } : {};
  const texts = names.map((name) => {
    const value = given[name];
    return [name, typeof value === 'string' ? value.trim() : ''];
  });
  return Object.fromEntries(texts);
};

function requirePassword(password: string): void {
  if (password.length >= SHORTEST_PASSWORD) return;
  throw new CallableError('invalid-argument', 'La contraseña debe tener al menos 6 caracteres.');
}

/** Profiles to which the account is linked. */
function holdersOf(tx: Transaction, account: Account): StoredDocument[] {
  const ids = [
    textOf(tx.get(`auth_users/${account.uid}`)?.userId),
    ...tx
      .find('usuarios_secretos', { where: [['authUid', '==', account.uid]] })
      .map(({ id }) => id),
  ];
  return [...new Set(ids)].flatMap((id) => {
    const fields = id ? tx.get(`usuarios/${id}`) : null;
    return fields ? [{ id, path: `usuarios/${id}`, fields }] : [];
  });
}

/** An account that belongs to somebody with full access, or would once they sign in, is theirs alone. */
function requireAuthority(
  tx: Transaction,
  person: Person,
  address: string,
  holders: readonly StoredDocument[],
): void {
  if (person.fullAccess) return;
  const addressed = new Set(
    tx
      .find('usuarios_secretos')
      .filter(({ fields }) => textOf(fields.authEmail).trim().toLowerCase() === address)
      .map(({ id }) => id),
  );
  const named = tx
    .find('usuarios')
    .filter(
      ({ id, fields }) => addressed.has(id) || toAuthEmail(textOf(fields.username)) === address,
    );
  const isProtected = [...holders, ...named].some(({ fields }) =>
    roleHasFullAccess(textOf(fields.roleId), (path) => tx.get(path)),
  );
  if (isProtected) {
    throw new CallableError(
      'permission-denied',
      'Solo un usuario con acceso total puede administrar esta cuenta.',
    );
  }
}

/** The account that a request names by uid, address or user name. */
function findAccount({ accounts, data }: CallableRequest): Account | null {
  const { authUid, authEmail, usernameOrEmail } = readTexts(
    data,
    'authUid',
    'authEmail',
    'usernameOrEmail',
  );
  const name = authEmail || usernameOrEmail;
  if (!authUid && !name) {
    throw new CallableError('invalid-argument', 'Falta indicar la cuenta del usuario.');
  }
  const byUid = authUid ? accounts.byUid(authUid) : null;
  const byAddress = name ? accounts.byEmail(toAuthEmail(name)) : null;
  if (byUid && byAddress && byUid.uid !== byAddress.uid) {
    throw new CallableError(
      'invalid-argument',
      'El enlace y el correo interno pertenecen a cuentas distintas.',
    );
  }
  return byUid ?? byAddress;
}

const managedAuthProvisionUser: Callable = ({ data, caller, db, accounts }) => {
  const { usernameOrEmail, password } = readTexts(data, 'usernameOrEmail', 'password');
  return db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    person.requireAny(
      ['usuarios:crear', 'usuarios:editar', 'usuarios:resetear_password'],
      'crear cuentas de usuario',
    );
    if (!usernameOrEmail) {
      throw new CallableError('invalid-argument', 'Falta el nombre de usuario.');
    }
    requirePassword(password);

    const authEmail = toAuthEmail(usernameOrEmail);
    const existing = accounts.byEmail(authEmail);
    const holders = existing ? holdersOf(tx, existing) : [];
    requireAuthority(tx, person, authEmail, holders);
    if (holders.length > 0) {
      throw new CallableError(
        'already-exists',
        'La cuenta Auth ya existe y está enlazada con otro usuario.',
      );
    }
    if (existing) accounts.setPassword(existing.uid, password);
    const { uid } = existing ?? accounts.create(authEmail, password);
    return { uid, authEmail, wasCreated: !existing };
  });
};

const managedAuthUpdatePassword: Callable = (request) => {
  const { newPassword } = readTexts(request.data, 'newPassword');
  return request.db.transaction((tx) => {
    const person = requirePerson(request.caller, tx);
    person.requireAny(
      ['usuarios:editar', 'usuarios:resetear_password'],
      'cambiar contraseñas de otros usuarios',
    );
    requirePassword(newPassword);
    const account = findAccount(request);
    if (!account) {
      throw new CallableError('failed-precondition', 'La cuenta Auth del usuario no existe.');
    }
    requireAuthority(tx, person, account.email, holdersOf(tx, account));
    request.accounts.setPassword(account.uid, newPassword);
    return { uid: account.uid, authEmail: account.email };
  });
};

const managedAuthDeleteUser: Callable = (request) =>
  request.db.transaction((tx) => {
    const person = requirePerson(request.caller, tx);
    const what = 'eliminar cuentas de usuario';
    person.requireAny(['usuarios:eliminar'], what);
    person.requireAny(['usuarios:editar', 'usuarios:resetear_password'], what);
    const account = findAccount(request);
    // One that is gone already is deleted.
    if (!account) return {};
    requireAuthority(tx, person, account.email, holdersOf(tx, account));
    request.accounts.delete(account.uid);
    return {};
  });

export const callables: Callables = {
  managedAuthProvisionUser,
  managedAuthUpdatePassword,
  managedAuthDeleteUser,
};
