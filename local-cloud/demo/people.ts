import { toAuthEmail } from '@/core/cloud/loginAddress';
import type { Rol } from '@/core/records/rol';
import type { Usuario } from '@/core/users/userRecords';
import type { Accounts } from '../contract';
import { readDemoFiles } from './material/demoFiles';
import type { RecordWriter } from './records';

/** Everybody's. */
export const DEMO_PASSWORD = 'quorvel';

/** Role cards of the login screen by role id; every other role signs in as "Administrativo". */
const ROLE_CARDS: Record<string, string> = {
  vendedor: 'Vendedor',
  'vendedor-senior': 'Vendedor',
  mercaderista: 'Mercaderista',
  entregador: 'Entregador',
  supervisor: 'Supervisor',
};

/** Who can sign in, in the order in which the start command names them. */
export function demoUsers(): { username: string; role: string; card: string }[] {
  const { users, roles } = readDemoFiles();
  return users
    .filter((user) => user.authMode && user.activo)
    .map(({ username, roleId }) => ({
      username,
      role: roles.find((role) => role.id === roleId)?.nombre ?? roleId,
      card: ROLE_CARDS[roleId] ?? 'Administrativo',
    }));
}

/** Profiles, credentials, sign-in accounts and roles. */
export function layOutPeople(
  records: RecordWriter,
  accounts: Accounts,
  people: { users: readonly Usuario[]; roles: readonly Rol[] },
  since: Date,
): void {
  for (const role of people.roles) {
    // The role editor stores the id also as a field.
    records.set(`roles/${role.id}`, { expenseAccounts: [], ...role, updatedAt: since });
  }
  for (const user of people.users) {
    const activo = user.activo !== false;
    records.put('usuarios', {
      ...user,
      ...(!activo && { deletedAt: since }),
      createdAt: since,
      updatedAt: since,
    });
    if (!user.authMode) continue;
    const authEmail = toAuthEmail(user.username);
    const account = accounts.byEmail(authEmail) ?? accounts.create(authEmail, DEMO_PASSWORD);
    records.put('usuarios_secretos', { id: user.id, authUid: account.uid, authEmail });
    records.put('auth_users', {
      id: account.uid,
      userId: user.id,
      roleId: user.roleId,
      username: user.username,
      authEmail,
      active: activo,
      updatedAt: since,
    });
  }
}
