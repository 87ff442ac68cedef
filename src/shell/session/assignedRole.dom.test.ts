import { expect, test } from 'vitest';
import { clearAppStorage } from '@/core/cloud/runtimeMode';
import { writeStoredSession } from '@/core/users/sessionRecord';
import { readCachedAssignedRole, writeCachedAssignedRole } from '@/shell/session/assignedRole';

const role = { id: 'vendedor', nombre: 'Vendedor', permissions: [] };

test.each([true, false])(
  'a new tab finds the role until signing out; remembered: %s',
  (remember) => {
    writeStoredSession({ user: 'u-1', role: 'vendedor' }, remember);
    writeCachedAssignedRole(role);
    sessionStorage.clear();
    expect(readCachedAssignedRole(role.id)).toEqual(remember ? role : null);
    clearAppStorage();
    expect(localStorage.length).toBe(0);
  },
);
