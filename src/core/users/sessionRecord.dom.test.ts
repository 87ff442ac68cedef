/*
 * Checks which of the two browser storages supplies the session and what counts as a valid record.
 * The tests put raw text under the storage key to imitate older records or other tabs, then read
 * it back through the module.
 */
import { beforeEach, expect, test } from 'vitest';
import { scopedStorageKey } from '@/core/storage/scopedStorage';
import { readStoredSession, takeUpSession, writeStoredSession } from '@/core/users/sessionRecord';

/**
 * Must equal the module's own SESSION_KEY, or the records planted here would never be read.
 */
const KEY = 'app_session_secure_v1';

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

test.each([
  [
    'a record without `role` takes the category of its `roleId`',
    { user: ' u-1 ', roleId: 'asistente' },
    { user: 'u-1', role: 'admin', roleId: 'asistente' },
  ],
  ['no user, no session', { user: '', role: 'vendedor' }, null],
  ['no role, no session', { user: 'u-1' }, null],
  ['a user that is no text', { user: 7, role: 'vendedor' }, null],
  ['a list', ['u-1'], null],
])('%s', (_, stored, expected) => {
  sessionStorage.setItem(KEY, JSON.stringify(stored));
  expect(readStoredSession()).toEqual(expected);
});

test('a text that is no record is no session', () => {
  sessionStorage.setItem(KEY, '{');
  expect(readStoredSession()).toBeNull();
});

test('the remembered session counts first, and goes with the next one that is not remembered', () => {
  writeStoredSession({ user: 'u-1', role: 'vendedor' }, true);
  sessionStorage.setItem(KEY, JSON.stringify({ user: 'u-2', role: 'admin' }));
  expect(readStoredSession()?.user).toBe('u-1');

  // Not remembering also removes the localStorage copy; otherwise u-1 would still be read before
  // u-3.
  writeStoredSession({ user: 'u-3', role: 'admin' }, false);
  expect(localStorage.getItem(KEY)).toBeNull();
  expect(readStoredSession()?.user).toBe('u-3');
});

test("a tab that takes up the browser's session leaves the stored values of its earlier user alone", () => {
  writeStoredSession({ user: 'berta', role: 'vendedor' }, true);
  // Overwrites only the tab's copy, so the two storages now disagree: berta in the browser, ana in
  // the tab.
  sessionStorage.setItem(KEY, JSON.stringify({ user: 'ana', role: 'vendedor' }));
  expect(takeUpSession()?.user).toBe('berta');
  // The scoped key names berta only because taking up the session replaced ana's copy in the tab.
  expect(scopedStorageKey('draft')).toBe('app_scope:runtime-user:production:berta:draft');
});
