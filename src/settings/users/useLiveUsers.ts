import { useEffect, useState } from 'react';
import { createRecordReader } from '@/core/documents/fieldKinds';
import { showErrorAlert } from '@/core/messages/alertService';
import { subscribeUsers, subscribeUsersWithSecrets } from '@/core/users/userDirectory';
import type { Usuario } from '@/core/users/userRecords';

export const USERS_FAILED = 'Error de conexión al cargar usuarios.';

/** Invents no name: a user without one is shown as such. */
const readUser = createRecordReader<Usuario>(
  {
    username: 'text',
    roleId: 'text',
    celular: 'text',
    email: 'text',
    authUid: 'text',
    authEmail: 'text',
    hora_limite_edicion: 'text',
    max_ediciones_factura: 'number',
    cambios_devoluciones_porcentaje_maximo: 'number',
    cambios_devoluciones_unidades_maximas: 'number',
  },
  { username: '', roleId: '' },
);

/** All users by name; null until a list has arrived. */
export function useLiveUsers(withAccounts: boolean) {
  const [users, setUsers] = useState<Usuario[] | null>(null);
  const [hasFailed, setHasFailed] = useState(false);

  useEffect(() => {
    // A failed listener tries again by itself; one alert is enough.
    let isTold = false;
    const onError = () => {
      if (!isTold) showErrorAlert(USERS_FAILED);
      isTold = true;
      setHasFailed(true);
    };
    const subscribe = withAccounts ? subscribeUsersWithSecrets : subscribeUsers;
    return subscribe<Usuario>(readUser, setUsers, onError, { orderByField: 'username' });
  }, [withAccounts]);

  return { users, hasFailed };
}
