/*
 * Checks how account operations choose between the cloud callable and the client's own legacy
 * route, and which Spanish message a failure ends in. Settings, callables and legacy functions are
 * all mocked, so no account is touched. Each test loads the module through load() and then sets
 * how the callable answers.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import * as legacy from '@/core/cloud/provisioningAccounts';
import { callFunction } from '@/core/documents/callables';

/**
 * Mock factories run before the file's ordinary constants exist, so the object has to be hoisted
 * with them. It is shared and mutable, which lets a test switch the callables off.
 */
const settings = vi.hoisted(() => ({ authAdminEnabled: true, internalLoginDomain: 'x.internal' }));
vi.mock('@/core/cloud/buildSettings', () => ({ buildSettings: settings }));
vi.mock('@/core/cloud/provisioningAccounts', () => ({
  provisionAuthAccountLegacy: vi.fn(),
  updateAuthPasswordLegacy: vi.fn(),
  deleteAuthAccountLegacy: vi.fn(),
}));
vi.mock('@/core/documents/callables', () => ({
  callFunction: vi.fn(),
  // A plain function, not a mock, so resetting the mocks before each test leaves it working.
  callableErrorCode: (error: { code?: string }) => error.code?.replace('functions/', '') ?? '',
}));

const refusal = (code: string, message = '', details?: string) =>
  Object.assign(new Error(message), { code: `functions/${code}`, details });

/** The module remembers that callables are missing, so each test loads it anew. */
async function load() {
  vi.resetModules();
  return import('@/core/users/managedAccounts');
}

beforeEach(() => {
  // Resetting also wipes prepared answers, so the legacy answer has to be set again after it.
  vi.resetAllMocks();
  settings.authAdminEnabled = true;
  vi.mocked(legacy.provisionAuthAccountLegacy).mockResolvedValue({
    uid: 'u',
    authEmail: 'ana@x.internal',
    wasCreated: true,
  });
});

// A message that only repeats the code gives way to a Spanish sentence; details win over the
// message and are trimmed, and an English password complaint is translated.
test.each([
  [
    refusal('permission-denied', 'permission-denied'),
    'No tienes permisos para administrar contraseñas.',
  ],
  [refusal('already-exists'), 'La cuenta Auth ya existe y está enlazada con otro usuario.'],
  [refusal('internal', 'internal'), 'No se pudo completar la operación con Firebase Auth.'],
  [refusal('invalid-argument', 'Otro texto', ' El detalle '), 'El detalle'],
  [
    refusal('internal', 'x', 'password of 6 or more'),
    'La contraseña debe tener al menos 6 caracteres.',
  ],
])('a refusal is told in Spanish: %s', async (error, message) => {
  const { provisionAuthUser } = await load();
  vi.mocked(callFunction).mockRejectedValue(error);
  await expect(provisionAuthUser('Ana', 'secreto')).rejects.toThrow(message);
  // A refusal is a final answer for creating accounts; only a missing callable opens the legacy
  // route.
  expect(legacy.provisionAuthAccountLegacy).not.toHaveBeenCalled();
});

test('once a callable turns out to be missing, the client does all three operations by itself', async () => {
  const { provisionAuthUser, deleteAuthUser, updateAuthUserPassword } = await load();
  // The code alone doesn't decide: "internal" with this message means a missing callable, while
  // "internal" with the message "internal" was a plain refusal above.
  vi.mocked(callFunction).mockRejectedValueOnce(refusal('internal', 'Function Not Found'));
  expect(await provisionAuthUser('Ana', ' secreto ')).toMatchObject({ mode: 'legacy-client' });
  expect(legacy.provisionAuthAccountLegacy).toHaveBeenCalledWith('Ana', 'secreto');
  await expect(deleteAuthUser({ usernameOrEmail: 'Ana' })).rejects.toThrow(
    'Falta la contrasena base para eliminar Auth en modo legacy.',
  );
  await expect(
    updateAuthUserPassword({ usernameOrEmail: 'Ana', newPassword: 'x' }),
  ).rejects.toThrow('Falta la contrasena actual para actualizar Auth en modo legacy.');
  // The one call is the failed first one; the deletion and the password change went straight to
  // the legacy route, which stops without the current password.
  expect(callFunction).toHaveBeenCalledTimes(1);
});

test('a refused password change still tries the current password, a refused deletion nothing more', async () => {
  const { deleteAuthUser, updateAuthUserPassword } = await load();
  vi.mocked(callFunction).mockRejectedValue(refusal('permission-denied'));
  vi.mocked(legacy.updateAuthPasswordLegacy).mockRejectedValue(new Error('No coincide.'));
  const change = {
    authEmail: ' ANA@x.internal',
    currentPassword: ' viejo1 ',
    newPassword: ' nuevo1 ',
  };
  // Both failures are told, the callable's first.
  await expect(updateAuthUserPassword(change)).rejects.toThrow(
    'No tienes permisos para administrar contraseñas. Fallback legacy: No coincide.',
  );
  expect(legacy.updateAuthPasswordLegacy).toHaveBeenCalledWith(
    'ana@x.internal',
    'viejo1',
    'nuevo1',
  );
  // A password is given here, so the legacy deletion isn't skipped for want of one.
  await expect(deleteAuthUser({ authUid: 'u', password: 'secreto' })).rejects.toThrow(
    'No tienes permisos',
  );
  expect(legacy.deleteAuthAccountLegacy).not.toHaveBeenCalled();
});

test('a build without account callables never asks for one', async () => {
  // Set before load(), so the setting already holds when the module is imported.
  settings.authAdminEnabled = false;
  const { provisionAuthUser } = await load();
  expect(await provisionAuthUser('Ana', 'secreto')).toMatchObject({
    uid: 'u',
    mode: 'legacy-client',
  });
  expect(callFunction).not.toHaveBeenCalled();
});
