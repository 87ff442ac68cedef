/*
 * Checks scoped storage through its public functions and compares the result with what the
 * browser's storages really hold. Each test starts from empty storages, and a session or mode is
 * planted under its bare name because key building reads those without a scope. With nobody signed
 * in, keys end up under "production" and "anonymous". The last group replaces browser methods to
 * imitate full or refused storage.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  readScopedItem,
  readScopedJson,
  removeScopedItem,
  scopedStorageKey,
  takeScopedItem,
  writeScopedItem,
  writeScopedJson,
} from '@/core/storage/scopedStorage';

const signIn = (user: string, storage = localStorage) =>
  storage.setItem('app_session_secure_v1', JSON.stringify({ user }));

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

// Without this, the mocked localStorage getter would still throw in the next beforeEach, and the
// character limit would carry over.
afterEach(() => vi.restoreAllMocks());

describe('scopedStorageKey', () => {
  // Runs of other characters become one "_" and those at the ends are cut: "Ana Ruiz" gives
  // "ana_ruiz", while "¿?" shrinks to "_" and then to nothing, which counts as anonymous.
  test.each([
    ['nobody signed in', undefined, 'app_scope:runtime-user:production:anonymous:vista'],
    ['a name with a blank', 'Ana Ruiz', 'app_scope:runtime-user:production:ana_ruiz:vista'],
    ['a name of signs alone', '¿?', 'app_scope:runtime-user:production:anonymous:vista'],
  ])('%s', (_, user, expected) => {
    if (user) signIn(user);
    expect(scopedStorageKey(' vista ')).toBe(expected);
  });

  test('follows the mode and the session of this tab', () => {
    localStorage.setItem('app_runtime_mode_v1', 'demo');
    signIn('u-1');
    signIn('u-2', sessionStorage);
    expect(scopedStorageKey('vista')).toBe('app_scope:runtime-user:demo:u-2:vista');
    expect(scopedStorageKey('vista', 'runtime')).toBe('app_scope:runtime:demo:vista');
    expect(scopedStorageKey('vista', 'global')).toBe('app_scope:global:vista');
    expect(scopedStorageKey('  ')).toBe('');
  });

  test('a damaged session in this tab leaves the remembered one', () => {
    // The parse error is caught for each storage separately, so the lookup goes on to the lasting
    // one.
    sessionStorage.setItem('app_session_secure_v1', '{');
    signIn('u-1');
    expect(scopedStorageKey('vista')).toContain(':u-1:');
  });
});

describe('values', () => {
  test('move from their older names to the scoped key, the first name first', () => {
    localStorage.setItem('antes', 'viejo');
    localStorage.setItem('mucho antes', 'más viejo');
    const options = { legacyKeys: ['antes', 'mucho antes'] };
    expect(readScopedItem('vista', options)).toBe('viejo');
    // The move clears all older names, so the value under "mucho antes" is dropped, not merged.
    expect(Object.keys(localStorage)).toEqual([scopedStorageKey('vista')]);
    expect(readScopedItem('vista')).toBe('viejo');
  });

  test('writing and removing also clear the bare key', () => {
    localStorage.setItem('vista', 'sin dueño');
    writeScopedItem('vista', 'lista');
    expect(localStorage.getItem('vista')).toBeNull();
    localStorage.setItem('vista', 'sin dueño');
    // If the bare key stayed, the next read would find it and move it back under the scoped key.
    removeScopedItem('vista');
    expect(localStorage).toHaveLength(0);
  });

  test('a hand-over is taken once, from the storage that it was put in', () => {
    const options = { storage: 'session' } as const;
    // An empty text is a value: taking tests for null, not for emptiness.
    writeScopedItem('cliente', '', options);
    expect(takeScopedItem('cliente')).toBeNull();
    expect(takeScopedItem('cliente', options)).toBe('');
    expect(takeScopedItem('cliente', options)).toBeNull();
  });

  test('unreadable JSON reads as nothing, and what has no JSON form is not written', () => {
    writeScopedJson('lista', [1, { a: null }]);
    expect(readScopedJson('lista')).toEqual([1, { a: null }]);
    const circular: { self?: unknown } = {};
    circular.self = circular;
    writeScopedJson('lista', circular);
    expect(readScopedJson('lista')).toEqual([1, { a: null }]);
    for (const text of ['', '{']) {
      writeScopedItem('lista', text);
      expect(readScopedJson('lista')).toBeNull();
    }
  });
});

/** A storage that holds so many characters in all. */
function limitStorage(characters: number) {
  // Kept before the spy goes in, since the replacement must reach the real method without calling
  // itself.
  const { setItem } = Storage.prototype;
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    // The entry being overwritten is left out, because its old text makes room for the new one.
    const others = Object.entries({ ...this }).filter(([name]) => name !== key);
    if (others.flat().join('').length + key.length + text.length > characters) {
      throw new DOMException('full', 'QuotaExceededError');
    }
    setItem.call(this, key, text);
  });
}

describe('full storage', () => {
  test('an order draft takes the place of the cached clients and products', () => {
    writeScopedItem('app_cached_clientes_v1', 'c'.repeat(400));
    writeScopedItem('app_cached_catalogo_v1', 'p'.repeat(400));
    writeScopedItem('app_cached_price_lists_v1', 'l');
    // Names count too: the two caches take 466 each and the price lists 70, 1002 in all. The draft
    // needs 367 and fits only after both caches are gone, leaving 437.
    limitStorage(1100);
    writeScopedItem('vendedor_order_draft_v1', 'x'.repeat(300));
    expect(readScopedItem('vendedor_order_draft_v1')).toHaveLength(300);
    expect(readScopedItem('app_cached_clientes_v1')).toBeNull();
    expect(readScopedItem('app_cached_price_lists_v1')).toBe('l');
  });

  test('a cache removes nothing for itself, and an older value that finds no room is not lost', () => {
    writeScopedItem('app_cached_clientes_v1', 'c');
    localStorage.setItem('vista', 'v');
    limitStorage(0);
    writeScopedItem('app_cached_catalogo_v1', 'p');
    // Must be checked before "vista" is read: moving that value fails, and the attempt removes
    // this cache first.
    expect(readScopedItem('app_cached_clientes_v1')).toBe('c');
    expect(readScopedItem('vista')).toBe('v');
    expect(localStorage.getItem('vista')).toBe('v');
  });

  test('refused access reads as nothing stored and raises no error', () => {
    // Both storages are fetched together, so one refusal leaves neither, and the key falls back to
    // its defaults.
    vi.spyOn(window, 'localStorage', 'get').mockImplementation(() => {
      throw new DOMException('refused', 'SecurityError');
    });
    writeScopedItem('vista', 'v');
    expect(takeScopedItem('vista')).toBeNull();
    expect(scopedStorageKey('vista')).toBe('app_scope:runtime-user:production:anonymous:vista');
  });
});
