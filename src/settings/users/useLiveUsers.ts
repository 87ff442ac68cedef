import { useEffect, useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { readStoredUser } from '@/core/users/storedUser';
import { subscribeUsers, subscribeUsersWithSecrets } from '@/core/users/userDirectory';
import type { Usuario } from '@/core/users/userRecords';

export const USERS_FAILED = 'Error de conexión al cargar usuarios.';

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
    return subscribe<Usuario>(readStoredUser, setUsers, onError, { orderByField: 'username' });
  }, [withAccounts]);

  return { users, hasFailed };
}
