/*
 * Pins how a user is named on screen and how one is found by the loose identifiers that other
 * documents store. Names fall back step by step, from given names down to the bare id, and text
 * that looks machine-made gives way to something readable.
 */
import { describe, expect, test } from 'vitest';
import {
  findUserByIdentifier,
  getUserDisplayName,
  resolveCleanUserName,
  resolveUserDisplayName,
  type UserIdentity,
} from '@/core/users/userNames';

const MACHINE_ID = 'Zx81kQ0aPm2LwT7bNc5eRy3uVd4H';

test.each<[string, UserIdentity | null, string, string]>([
  ['the given name wins', { nombre: ' Ana ', username: 'ana1' }, '', 'Ana'],
  ['a user name is better than an address', { username: 'ana1', email: 'a@x.co' }, '', 'ana1'],
  [
    'a machine-made user name is not',
    { id: MACHINE_ID, username: MACHINE_ID, email: 'ana.ruiz@x.co' },
    '',
    'ana.ruiz',
  ],
  ['a readable fallback', { id: 'user-1234567' }, 'Ana', 'Ana'],
  ['an unreadable fallback', { id: 'u-10' }, '12345678', 'u-10'],
  ['nothing but an id', { id: MACHINE_ID }, '', MACHINE_ID],
  ['nothing at all', null, '', 'Usuario'],
])('%s', (_, user, fallback, expected) => {
  expect(getUserDisplayName(user, fallback)).toBe(expected);
});

// "ANA.RUIZ" fits both users: it is the whole username of luis, but also the part of ana's address
// before the @. The earlier entry, ana, is expected. The empty entries in the list must be
// skipped.
describe('a user found by what other documents store', () => {
  const ana = { id: 'u-1', nombre: 'Ana Ruiz', authEmail: 'ana.ruiz@interno.co' };
  const luis = { id: 'u-2', username: 'ANA.RUIZ', displayName: 'Luis (Vendedor)' };
  const users = [null, ana, luis, undefined];

  test.each([
    [' U-1 ', ana],
    [' ANA.RUIZ ', ana],
    ['luis (vendedor)', luis],
    ['', undefined],
    [null, undefined],
    ['nadie', undefined],
  ])('%j', (identifier, expected) => {
    expect(findUserByIdentifier(users, identifier)).toBe(expected);
  });

  // An unknown identifier gives the trimmed fallback, then itself, and "Usuario" only when both
  // are empty.
  test.each([
    ['u-1', 'Otro', 'Ana Ruiz'],
    ['u-9', ' Otro ', 'Otro'],
    [MACHINE_ID, '', MACHINE_ID],
    ['', '', 'Usuario'],
  ])('name for "%s", else "%s"', (identifier, fallback, expected) => {
    expect(resolveUserDisplayName(users, identifier, fallback)).toBe(expected);
  });

  // A role in closing parentheses is dropped, but "(Bogotá)" is no role and stays. "(admin)"
  // leaves nothing, so the next fallback is tried. With no name at all the result is empty, not
  // "Usuario".
  test.each([
    ['u-2', [], 'Luis'],
    ['u-9', [null, ' ', '(admin)', 'Eva (Supervisor)', 'Otra'], 'Eva'],
    ['u-9 (entregador)', [undefined], 'u-9'],
    ['', [''], ''],
    ['u-9', ['Eva (Bogotá)'], 'Eva (Bogotá)'],
  ])('clean name for "%s", else %j', (identifier, fallbacks, expected) => {
    expect(resolveCleanUserName(users, identifier, ...fallbacks)).toBe(expected);
  });
});
